/*
 * Animates a panel with a phrase: its appearance, its disappearance and the change from one text
 * to the next. Two sequences work independently, one for the text and one for the whole panel, and
 * starting either again first finishes or stops its predecessor. The sign for the next page also
 * switches the shared CutscenesController::IsSkipAvailable. The bubble variant uses the same
 * motions at half the duration.
 */
#include "game/meta/story/dialogues/PhrasePanel.h"
#include "core/audio/AudioController.h"
#include "core/logging/Debug.h"
#include "game/meta/story/CutscenesController.h"
#include "game/meta/story/IStoryGame.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Ui::DOFadeDbg;
using Ui::DOScaleDbg;

namespace {

constexpr float TEXT_FADE = 0.15f;
constexpr float CLICK_VOLUME = 0.42f;

} // namespace

DECLARE_COMPONENT(PhrasePanel, Component) {
    type.Field("txtBgTransform", &PhrasePanel::_txtBgTransform)
        .Field("canvasGroup", &PhrasePanel::_canvasGroup)
        .Field("textGroup", &PhrasePanel::_textGroup)
        .Field("phraseText", &PhrasePanel::_phraseText)
        .Field("btnNextPageIcon", &PhrasePanel::_btnNextPageIcon);
}

DECLARE_COMPONENT(BubbleDialoguePhrasePanel, PhrasePanel) {
    type.Field("image", &BubbleDialoguePhrasePanel::_image).Field("name", &BubbleDialoguePhrasePanel::_name);
}

void PhrasePanel::SetPhraseText(const std::string& text) {
    // A change that still runs is completed first, so two of them never fade the same label. The
    // new one takes 0.15 s out and 0.15 s in, and the words are swapped between the two, while the
    // label is invisible.
    CheckPhraseTextEnd();
    _textSequence = Sequence::Create();
    _textSequence.Append(DOFadeDbg(*_phraseText, "DialoguePhrasePanel::SetPhraseText1", 0, TEXT_FADE))
        .AppendCallback(Bind(this, [this, text] { _phraseText->SetText(text); }))
        .Append(DOFadeDbg(*_phraseText, "DialoguePhrasePanel::SetPhraseText2", 1, TEXT_FADE))
        .AppendCallback(Bind(this, [this] { _textSequence = {}; }))
        .OnComplete([] { IStoryGame::Get().TellDialogueWaits(); });
}

bool PhrasePanel::CheckPhraseTextEnd() {
    if (!_textSequence) return false;
    // Works on a copy of the handle, because the last callback of the sequence empties
    // _textSequence while Complete is still running.
    Sequence(_textSequence).Complete();
    return true;
}

// The member is emptied as well, so CheckPhraseTextEnd reports no running change afterwards.
void PhrasePanel::KillTextChange() { std::exchange(_textSequence, {}).Kill(); }

void PhrasePanel::ShowNextPageBtn() {
    // Without an icon IsSkipAvailable is left as it was.
    if (!_btnNextPageIcon) return Core::Debug::LogError("DialoguePhrasePanel: _btnNextPageIcon is null");
    _btnNextPageIcon->SetEnabled(true);
    CutscenesController::IsSkipAvailable = true;
}

void PhrasePanel::HideNextPageBtn() {
    if (_btnNextPageIcon) _btnNextPageIcon->SetEnabled(false);
    CutscenesController::IsSkipAvailable = false;
}

void PhrasePanel::Clear() {
    _phraseText->SetText("");
    KillTextChange();
    _animationSequence.Kill();
}

void PhrasePanel::AnimateShow(float pace, Done onDone) {
    Owner().SetActive(true);
    Core::AudioController::PlayClip(*this, "default_click_v2", CLICK_VOLUME);
    // An unfinished hide has to stop before the start values are set, or it would go on shrinking
    // the panel and switch it off at its end.
    _animationSequence.Kill();
    _txtBgTransform->SetLocalScale({0, 0, 1});
    _canvasGroup->alpha = _textGroup->alpha = 0;
    _animationSequence = Sequence::Create();
    _animationSequence
        .Insert(0, DOScaleDbg(*_txtBgTransform, "DialoguePhrasePanel::Show", 1, 0.5f * pace).SetEase(EEase::OutBack))
        .Insert(0.1f * pace, DOFadeDbg(*_canvasGroup, "DialoguePhrasePanel::Show1", 1, 0.4f * pace))
        .Insert(0.25f * pace, DOFadeDbg(*_textGroup, "DialoguePhrasePanel::Show2", 1, 0.35f * pace));
    if (_btnNextPageIcon) {
        // Only the alpha is animated; whether the icon is enabled remains with ShowNextPageBtn and
        // HideNextPageBtn.
        _btnNextPageIcon->SetColor(_btnNextPageIcon->GetColor().WithAlpha(0));
        _animationSequence.Insert(0.45f * pace,
                                  DOFadeDbg(*_btnNextPageIcon, "DialoguePhrasePanel::Show3", 1, 0.2f * pace));
    }
    _animationSequence.AppendCallback(std::move(onDone));
}

// The fade starts late and ends together with the scaling: 0.2 + 0.15 = 0.35 s at a pace of 1.
void PhrasePanel::AnimateHide(float pace, Done onDone) {
    _animationSequence.Kill();
    _animationSequence = Sequence::Create();
    _animationSequence
        .Insert(0, DOScaleDbg(*_txtBgTransform, "DialoguePhrasePanel::Hide", 0, 0.35f * pace).SetEase(EEase::InSine))
        .Insert(0.2f * pace, DOFadeDbg(*_canvasGroup, "DialoguePhrasePanel::Hide", 0, 0.15f * pace))
        .AppendCallback(Bind(this, [this, onDone = std::move(onDone)] {
            // Switched off before onDone, so that a callback that shows the panel again is not
            // undone.
            Owner().SetActive(false);
            onDone();
        }));
    KillTextChange();
}

void BubbleDialoguePhrasePanel::SetCharacter(const std::string& name, std::shared_ptr<const Sprite> sprite) {
    _name->SetText(name);
    if (_image && sprite) _image->SetSprite(std::move(sprite));
}

} // namespace Quillmont::Game

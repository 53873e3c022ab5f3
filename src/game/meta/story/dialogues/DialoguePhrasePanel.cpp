/*
 * Moves the phrase box, the two name plates and the tap hint in and out. Init must come first,
 * since it measures where the plates rest and where they hide. Show puts both plates back into the
 * box, and ShowName then slides out the speaker's plate while the other one leaves. The speaker is
 * remembered, so that a change of the screen can choose plate and margins anew, until Clear
 * forgets them.
 */
#include "game/meta/story/dialogues/DialoguePhrasePanel.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Ui::DOScaleDbg;

namespace {

constexpr float CHARACTER_TRANSITION_TIME = 0.3f;
constexpr float TRANSITION_DELAY = 0.1f;

} // namespace

DECLARE_COMPONENT(DialoguePhrasePanel, PhrasePanel) {
    type.Field("leftNamePanel", &DialoguePhrasePanel::_leftNamePanel)
        .Field("rightNamePanel", &DialoguePhrasePanel::_rightNamePanel)
        .Field("description", &DialoguePhrasePanel::_description)
        .Field("characterSideOffset", &DialoguePhrasePanel::_characterSideOffset)
        .Field("otherSideOffset", &DialoguePhrasePanel::_otherSideOffset);
}

// ---- plates

void DialoguePhrasePanel::NamePanel::Fields(RecordFields& f) {
    f("nameLabel", _nameLabel)("rectTransform", _rectTransform);
}

// The plate must still lie where the layout put it, as its visible height is read from there. At
// 90 with a size of 40, it hides at 50.
void DialoguePhrasePanel::NamePanel::Init(float transitionTime) {
    _transitionTime = transitionTime;
    _visibleY = _rectTransform->LocalPosition().y;
    _hiddenY = _visibleY - _rectTransform->Size().y;
    _rectTransform->Owner().SetActive(false);
}

// Takes 0.2 of the 0.3 given. The new tween is only returned; Show and Hide store it in
// _nameTween, so that the next move can kill it.
Tween DialoguePhrasePanel::NamePanel::MoveTo(float y, std::string_view debugInfo) {
    _nameTween.Kill();
    return Ui::DOLocalMoveYDbg(*_rectTransform, debugInfo, y, _transitionTime - TRANSITION_DELAY)
        .SetEase(EEase::InOutSine);
}

void DialoguePhrasePanel::NamePanel::Show() {
    _rectTransform->Owner().SetActive(true);
    // The delay lets the other plate go first: it leaves from 0 to 0.2, and this one comes from
    // 0.1 to 0.3.
    _nameTween = MoveTo(_visibleY, "DialoguePhrasePanel::Show").SetDelay(TRANSITION_DELAY);
}

void DialoguePhrasePanel::NamePanel::Hide() {
    // The callback holds the plate itself and checks it, because the plate may have been destroyed
    // by the time the slide ends.
    _nameTween = MoveTo(_hiddenY, "DialoguePhrasePanel::Hide").OnComplete([plate = _rectTransform] {
        if (plate) plate->Owner().SetActive(false);
    });
}

void DialoguePhrasePanel::NamePanel::ResetPosition() {
    _rectTransform->SetLocalPosition({_rectTransform->LocalPosition().x, _hiddenY, 0});
}

// ---- the panel

void DialoguePhrasePanel::Init() {
    Owner().SetActive(false);
    for (NamePanel* plate : {&_leftNamePanel, &_rightNamePanel}) plate->Init(CHARACTER_TRANSITION_TIME);
    _description->SetText(LocaleLibrary::Text("overlays.tap.tapSkip"));
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &DialoguePhrasePanel::OnScreenChanged));
}

// The plate and the margins depend on the orientation. Before the first speaker, there is nothing
// to move.
void DialoguePhrasePanel::OnScreenChanged() {
    if (_speaker) ShowName(*_speaker);
}

void DialoguePhrasePanel::Show(Done onDone) {
    // The hint stays at zero size until ShowDescriptionPanel, even while the box comes in.
    _description->GetTransform().SetLocalScale({0, 0, 1});
    for (NamePanel* plate : {&_leftNamePanel, &_rightNamePanel}) plate->ResetPosition();
    AnimateShow(1, Bind(this, [this, onDone] {
                    OnShowAnimationComplete();
                    onDone();
                }));
}

// Plates, box and hint leave at the same time, but OnHide and the callback wait only for the box.
void DialoguePhrasePanel::Hide(Done onDone) {
    for (NamePanel* plate : {&_leftNamePanel, &_rightNamePanel}) plate->Hide();
    AnimateHide(1, Bind(this, [this, onDone] {
                    OnHideAnimationComplete();
                    onDone();
                }));
    HideDescriptionPanel();
}

DialoguePhrasePanel::NamePanel& DialoguePhrasePanel::PanelOf(bool isLeft) {
    // On wide screens the left speaker gets the right plate, as true differs from false; in
    // portrait both are true, which gives the left plate. For the right speaker it is the other
    // way round.
    return isLeft != Screen::IsPortrait() ? _rightNamePanel : _leftNamePanel;
}

void DialoguePhrasePanel::ShowName(bool isLeft) {
    _speaker = isLeft;
    // The flag serves as the index: 1 for the left speaker, 0 for the right one. SetName has to
    // come before this, as the label is filled only here.
    PanelOf(isLeft).SetName(_names[isLeft]);
    PanelOf(isLeft).Show();
    PanelOf(!isLeft).Hide();
    SetOffsets(isLeft);
}

// With side offsets of 200 and 40 and the left one speaking on a wide screen, the box starts 200
// from the left and ends 40 before the right edge. The right offset is negated because it counts
// inwards. In portrait the box takes the full width.
void DialoguePhrasePanel::SetOffsets(bool isLeft) {
    const bool isPortrait = Screen::IsPortrait();
    const float left = isPortrait ? 0 : isLeft ? _characterSideOffset : _otherSideOffset;
    const float right = isPortrait ? 0 : isLeft ? _otherSideOffset : _characterSideOffset;
    UiRect& rect = Owner().GetRect();
    rect.SetOffsetMin({left, 0});
    rect.SetOffsetMax({-right, 0});
}

void DialoguePhrasePanel::ShowDescriptionPanel() {
    _descriptionTween.Kill();
    Transform& hint = _description->GetTransform();
    hint.SetLocalScale({0, 0, 1});
    _descriptionTween = DOScaleDbg(hint, "DialoguePhrasePanel::ShowDescriptionPanel", 1, 0.5f).SetEase(EEase::OutBack);
}

// Shrinks from whatever size the hint has, so it may be called while the hint is still growing.
void DialoguePhrasePanel::HideDescriptionPanel() {
    _descriptionTween.Kill();
    _descriptionTween = DOScaleDbg(_description->GetTransform(), "DialoguePhrasePanel::HideDescriptionPanel", 0, 0.2f);
}

void DialoguePhrasePanel::Clear() {
    PhrasePanel::Clear();
    _descriptionTween.Kill();
    // Otherwise a turn of the screen would bring back the plate of the last speaker. The names are
    // kept.
    _speaker.reset();
}

} // namespace Quillmont::Game

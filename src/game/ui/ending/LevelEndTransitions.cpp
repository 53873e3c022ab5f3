/*
 * Plays the coming and going of the two level-end screens. LevelEndTransition passes its show and
 * hide states on to a second transition. LevelDoneAdTransition brings its parts in by timed
 * sequences, one for each button and one for the fade at the end; Show and Hide each kill what the
 * other left running.
 */
#include "game/ui/ending/LevelEndTransitions.h"
#include "game/player/library/ControlLibrary.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(LevelEndTransition, Ui::UiTransition) {
    type.Field("charTransition", &LevelEndTransition::_charTransition);
}

void LevelEndTransition::RegisterListeners() {
    OnEnterShowState.Add(Bind(this, [this] {
        if (_charTransition) _charTransition->Show("on");
    }));
    OnEnterHideState.Add(Bind(this, [this] {
        if (_charTransition) _charTransition->Hide("off");
    }));
}

DECLARE_COMPONENT(LevelDoneAdTransition, Ui::OverlayTransition) {
    type.Field("goldTransition", &LevelDoneAdTransition::_goldTransition)
        .Field("boxTransition", &LevelDoneAdTransition::_boxTransition)
        .Field("adButtonTransition", &LevelDoneAdTransition::_adButtonTransition)
        .Field("closeButtonTransition", &LevelDoneAdTransition::_closeButtonTransition)
        .Field("boxRenderers", &LevelDoneAdTransition::_boxRenderers);
}

void LevelDoneAdTransition::Show() {
    // A fade still running would go on dimming the box and then report the hide as complete,
    // although the overlay is shown again.
    _hide.Kill();
    _goldTransition->Show("on");
    // An earlier Hide has left these at alpha 0.
    for (const auto& image : _boxRenderers) image->SetColor(image->GetColor().WithAlpha(1));
    _boxTransition->Show("on");
    // With a delay the button is switched on later by its sequence, so until then it has to be
    // off.
    _closeButtonTransition->Owner().SetActive(false);
    ShowButton(_closeButtonTransition, _closeWait, static_cast<float>(ControlLibrary::Client()->delayOfCloseLevelAd));
    ShowButton(_adButtonTransition, _adWait, 0);
}

/// It pops up, and then goes on to move by itself.
void LevelDoneAdTransition::ShowButton(const ButtonRef& button, Sequence& wait, float delay) {
    constexpr float POP_TIME = 1;
    const auto pop = [button] {
        button->Owner().SetActive(true);
        button->GetAnimator()->SetBool("TransitionOn", false);
        button->Show("on");
    };
    wait.Kill();
    wait = Sequence::Create();
    if (delay > 0) wait.InsertCallback(delay, Bind(button.TryGet(), pop));
    else pop();
    // With a delay of 3 the button pops up at 3 and begins to move by itself at 4; with none it
    // pops up now and moves at 1.
    wait.InsertCallback(delay + POP_TIME,
                        Bind(button.TryGet(), [button] { button->GetAnimator()->SetBool("TransitionOn", true); }));
}

void LevelDoneAdTransition::HideButton(const ButtonRef& button) {
    // A button whose wait was not over has never appeared, so there is nothing to play.
    if (!button->Owner().IsActive()) return;
    button->GetAnimator()->SetBool("TransitionOn", false);
    button->Hide("off");
}

void LevelDoneAdTransition::Hide() {
    constexpr float FADE_TIME = 0.5f;
    if (!Owner().IsActiveInHierarchy()) return;
    // Without this a waiting button could still pop up during the fade.
    _adWait.Kill();
    _closeWait.Kill();
    _goldTransition->Hide("off");
    HideButton(_adButtonTransition);
    HideButton(_closeButtonTransition);
    _hide = Sequence::Create();
    for (const auto& image : _boxRenderers)
        _hide.Insert(0, Ui::DOFadeDbg(*image, "LevelDoneAdTransition::Hide", 0, FADE_TIME));
    // The callback has its own place on the timeline, so the hide completes even with no images to
    // fade.
    _hide.InsertCallback(FADE_TIME, Bind(this, [this] { OnCompleteHide(); }));
}

void LevelDoneAdTransition::RemoveListeners() {
    for (Sequence* sequence : {&_adWait, &_closeWait, &_hide}) sequence->Kill();
}

} // namespace Quillmont::Game

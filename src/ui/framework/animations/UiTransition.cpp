/*
 * Turns Show, Hide and Prepare into animator states and raises the matching event after each.
 * Without an animator the events are still raised, but no clip plays that could report completion.
 */
#include "ui/framework/animations/UiTransition.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(UiTransition, Component) {
    type.Field("animator", &UiTransition::_animator);
    type.Operation("OnStartShow", &UiTransition::OnStartShow)
        .Operation("OnCompleteShow", &UiTransition::OnCompleteShow)
        .Operation("OnCompleteHide", &UiTransition::OnCompleteHide)
        .Operation("ZeroFrame", &UiTransition::ZeroFrame)
        .Operation("FirstFrame", &UiTransition::FirstFrame);
}
DECLARE_COMPONENT(UiOrientableTransition, UiTransition) {}

void UiTransition::Show(std::string_view stateName) {
    if (_animator) {
        // Prepare stops the animator with speed 0, so the speed must be restored or the state
        // would stand still.
        _animator->SetSpeed(1);
        _animator->Play(stateName, 0);
    }
    OnEnterShowState.Raise();
}

void UiTransition::Hide(std::string_view stateName) {
    if (_animator) {
        _animator->SetSpeed(1);
        _animator->Play(stateName);
    }
    OnEnterHideState.Raise();
}

void UiTransition::Prepare(std::string_view stateName) {
    if (_animator) {
        _animator->SetSpeed(0);
        _animator->Play(stateName, 0);
    }
    OnEnterPreparedState.Raise();
}

void UiTransition::OnCompleteHide() {
    // A listener may destroy this transition; the second event is raised only if it is still
    // there.
    const Ref<UiTransition> self = this;
    OnCompleteHiding.Raise();
    if (self) OnCompleteHidingWithTransition.Raise(*this);
}

std::string UiOrientableTransition::Oriented(std::string_view stateName) {
    // The screen is asked at each call, so a hide after a turn uses the other suffix than the show
    // before it.
    return std::string(stateName) + (Screen::IsPortrait() ? "_ver" : "_hor");
}

} // namespace Quillmont::Ui

#include "core/scene/AnimatorStateEvent.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Core {

DECLARE_COMPONENT(AnimatorStateEvent, Component) { type.Field("animator", &AnimatorStateEvent::animator); }

void AnimatorStateEvent::OnStart() {
    if (animator) _lastState = animator->CurrentState();
}

void AnimatorStateEvent::OnFrame() {
    if (!animator || animator->CurrentState() == _lastState) return;
    _lastState = animator->CurrentState();
    const auto found = statesEnterActions.find(_lastState);
    if (found == statesEnterActions.end()) return;
    const Base::Action<> action = found->second;
    action();
}

} // namespace Quillmont::Core

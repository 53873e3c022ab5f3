/*
 * Polls the animator each frame and, when its state differs from the remembered one, runs the
 * actions stored under the full or short name.
 */
#include "core/scene/AnimatorStateEvent.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Core {

DECLARE_COMPONENT(AnimatorStateEvent, Component) { type.Field("animator", &AnimatorStateEvent::animator); }

void AnimatorStateEvent::OnStart() {
    // The state at the start counts as already seen, so its action waits until it is entered
    // again.
    if (animator) _lastState = animator->CurrentState();
}

void AnimatorStateEvent::OnFrame() {
    if (!animator || animator->CurrentState() == _lastState) return;
    _lastState = animator->CurrentState();
    for (const auto& [state, action] : std::map(statesEnterActions)) // one of them may change the list
        if (state == _lastState || state == animator->CurrentShortName()) action();
}

} // namespace Quillmont::Core

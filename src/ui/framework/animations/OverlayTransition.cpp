/*
 * Makes both components known to templates by name, lets clips call their methods, and prepares an
 * overlay's transition when it wakes.
 */
#include "ui/framework/animations/OverlayTransition.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(OverlayTransition, Component) {
    type.Operation("OnCompleteShow", &OverlayTransition::OnCompleteShow)
        .Operation("OnCompleteHide", &OverlayTransition::OnCompleteHide);
}

void OverlayTransition::OnAwake() {
    // Comes first, so that a subclass can register listeners on what it has prepared.
    Prepare();
    RegisterListeners();
}

DECLARE_COMPONENT(AnimationEventController, Component) {
    type.Operation("OnAnimationStart", &AnimationEventController::OnAnimationStart)
        .Operation("OnAnimationEnd", &AnimationEventController::OnAnimationEnd);
}

} // namespace Quillmont::Ui

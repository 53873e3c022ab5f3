/*
 * Joins a control's own switch with the locks of the groups around it.
 */
#include "platform/ui/Control.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(Control, Component) { type.Field("interactable", &Control::_interactable); }

void Control::SetInteractable(bool interactable) {
    _interactable = interactable;
    // Called even when the value stays the same, so overrides must bear being repeated.
    OnInteractableSet();
}

bool Control::IsTouchable() const {
    const CanvasGroup::Touches touches = CanvasGroup::Around(Owner());
    return IsActiveAndEnabled() && _interactable && touches.interactable && touches.blocksTouches;
}

} // namespace Quillmont::Platform

/*
 * Keeps a stored on/off state, the two optional objects that picture it and its listeners in step;
 * taps and callers both pass through SetOn.
 */
#include "platform/ui/Toggle.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(Toggle, Control) {
    type.Field("on", &Toggle::_on).Field("onLook", &Toggle::_onLook).Field("offLook", &Toggle::_offLook);
}

void Toggle::SetOn(bool on) {
    if (on == _on) return;
    _on = on;
    Show();
    // Raised last, so a listener that asks IsOn already gets the new value.
    changed.Raise(on);
}

void Toggle::Show() {
    if (_onLook) _onLook->SetActive(_on);
    if (_offLook) _offLook->SetActive(!_on);
}

void Toggle::OnPointerClick(const PointerEvent&) {
    if (IsInteractable()) SetOn(!_on);
}

} // namespace Quillmont::Platform

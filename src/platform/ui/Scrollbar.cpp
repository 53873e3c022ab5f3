/*
 * Turns a value and a visible share into the anchors of a handle, and a finger's place along the
 * handle's parent back into a value. Show raises no event, only a finger does, so a listener may
 * answer with Show without starting a circle.
 */
#include "platform/ui/Scrollbar.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Slider.h"
#include <algorithm>

namespace Quillmont::Platform {

DECLARE_COMPONENT(Scrollbar, Component) {
    type.Field("handle", &Scrollbar::_handle)
        .Field("vertical", &Scrollbar::_vertical)
        .Field("value", &Scrollbar::_value)
        .Field("share", &Scrollbar::_share);
}

void Scrollbar::Show(float value, float share) {
    constexpr float SHORTEST = 0.08f;
    _value = value;
    _share = std::clamp(share, SHORTEST, 1.f);
    if (!_handle) return;
    // The handle's beginning travels over the room it leaves free: value 0.5 with share 0.2 gives
    // 0.4 to 0.6.
    const float from = std::clamp(value, 0.f, 1.f) * (1 - _share), to = from + _share;
    const Vec2 low = _vertical ? Vec2{0, from} : Vec2{from, 0}, high = _vertical ? Vec2{1, to} : Vec2{to, 1};
    if (low != _handle->AnchorMin() || high != _handle->AnchorMax()) _handle->SetAnchors(low, high);
}

float Scrollbar::At(const PointerEvent& event) const {
    return _handle && _handle->Parent() ? ShareAt(_handle->Parent()->Owner().GetRect(), event.world, _vertical) : 0;
}

/// The handle is taken where it was touched; beside it, it comes with its middle.
void Scrollbar::OnPointerDown(const PointerEvent& event) {
    _grip = At(event) - _value * (1 - _share);
    if (_grip >= 0 && _grip <= _share) return;
    _grip = _share / 2;
    OnDrag(event);
}

void Scrollbar::OnDrag(const PointerEvent& event) {
    // A full handle has no way to go, and the division would be by zero.
    if (_share >= 1) return;
    Show(std::clamp((At(event) - _grip) / (1 - _share), 0.f, 1.f), _share);
    changed.Raise(_value);
}

} // namespace Quillmont::Platform

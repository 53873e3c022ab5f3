/*
 * Keeps a number within limits and shows it through the anchors of a handle and a fill. A touch
 * becomes a share of the handle's parent, then a value between the limits, and passes through
 * SetValue like any other change.
 */
#include "platform/ui/Slider.h"
#include "platform/scene/FieldCodecs.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Platform {

DECLARE_COMPONENT(Slider, Control) {
    type.Field("handle", &Slider::_handle)
        .Field("fill", &Slider::_fill)
        .Field("vertical", &Slider::_vertical)
        .Field("whole", &Slider::_whole)
        .Field("min", &Slider::_min)
        .Field("max", &Slider::_max)
        .Field("value", &Slider::_value);
}

float ShareAt(const UiRect& rect, Vec3 world, bool vertical) {
    const Vec3 at = rect.ToLocalPoint(world);
    const Rect area = rect.LocalRect();
    const float length = vertical ? area.height : area.width;
    // Not cut to 0 and 1, so points outside give values beyond them; an empty rectangle gives 0.
    return length > 0 ? (vertical ? at.y - area.y : at.x - area.x) / length : 0;
}

float Slider::Fit(float value) const {
    if (_whole) value = std::round(value);
    // Clamping needs ordered bounds, so an upper limit below the lower one counts as equal to it.
    return std::clamp(value, _min, std::max(_min, _max));
}

void Slider::SetValue(float value) {
    value = Fit(value);
    if (value == _value) return;
    _value = value;
    Show();
    changed.Raise(_value);
}

void Slider::SetLimits(float min, float max) {
    _min = min;
    _max = max;
    SetValue(_value);
    // The share changes with the limits even when the value does not, and SetValue returns early
    // then.
    Show();
}

void Slider::OnPointerDown(const PointerEvent& event) {
    if (!IsTouchable() || !_handle || !_handle->Parent()) return;
    const float share = ShareAt(_handle->Parent()->Owner().GetRect(), event.world, _vertical);
    SetValue(std::lerp(_min, _max, std::clamp(share, 0.f, 1.f)));
}

void Slider::Show() {
    // From 10 to 30, a value of 15 lies at 0.25.
    const float share = _max > _min ? (_value - _min) / (_max - _min) : 0;
    const auto stretch = [&](UiRect& rect, float from) {
        rect.SetAnchors(_vertical ? Vec2{rect.AnchorMin().x, from} : Vec2{from, rect.AnchorMin().y},
                        _vertical ? Vec2{rect.AnchorMax().x, share} : Vec2{share, rect.AnchorMax().y});
    };
    if (_handle) stretch(*_handle, share);
    if (_fill) stretch(*_fill, 0);
}

} // namespace Quillmont::Platform

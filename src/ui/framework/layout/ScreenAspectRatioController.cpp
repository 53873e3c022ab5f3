/*
 * Confines registered cameras to a centred viewport of the reference proportions and fits four
 * bars around it. Adding a camera or a change of the rectangle leads to UpdateDrawRect, which
 * hands one computed viewport to the cameras and to ClipBorders. While the static switch is off,
 * cameras are not taken in and nothing is updated.
 */
#include "ui/framework/layout/ScreenAspectRatioController.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include <algorithm>

namespace Quillmont::Ui {

DECLARE_COMPONENT(ClipBorders, Component) {
    type.Field("bottom", &ClipBorders::_bottom)
        .Field("top", &ClipBorders::_top)
        .Field("left", &ClipBorders::_left)
        .Field("right", &ClipBorders::_right)
        .Field("defaultColor", &ClipBorders::_defaultColor);
}

void ClipBorders::OnAwake() {
    for (const Ref<Image>& bar : {_bottom, _top, _left, _right}) bar->SetColor(_defaultColor);
}

void ClipBorders::SetDrawRect(Rect rect) {
    // Moves just the edge that faces the picture; the bar's other anchors are read back and kept.
    // A width of 0.75 ends the left bar at 0.125 and starts the right one at 0.875.
    const auto inner = [](const Ref<Image>& bar, Vec2 min, Vec2 max) { bar->Owner().GetRect().SetAnchors(min, max); };
    const auto min = [](const Ref<Image>& bar) { return bar->Owner().GetRect().AnchorMin(); };
    const auto max = [](const Ref<Image>& bar) { return bar->Owner().GetRect().AnchorMax(); };
    inner(_bottom, min(_bottom), {max(_bottom).x, 0.5f - rect.height / 2});
    inner(_top, {min(_top).x, 0.5f + rect.height / 2}, max(_top));
    inner(_left, min(_left), {0.5f - rect.width / 2, max(_left).y});
    inner(_right, {0.5f + rect.width / 2, min(_right).y}, max(_right));
}

DECLARE_COMPONENT(ScreenAspectRatioController, Component) {
    type.Field("aspectRatioProvider", &ScreenAspectRatioController::_aspectRatioProvider)
        .Field("clipBorders", &ScreenAspectRatioController::_clipBorders);
}

float ScreenAspectRatioController::AspectRatio() const {
    const Vec2 reference = _aspectRatioProvider->Reference();
    return reference.x / reference.y;
}

void ScreenAspectRatioController::AddCamera(Camera& camera) {
    if (!_isOn || std::ranges::count(_cameras, Ref<Camera>(camera)) > 0) return;
    _cameras.emplace_back(camera);
    UpdateDrawRect();
}

void ScreenAspectRatioController::RemoveCamera(Camera& camera) {
    // Only a camera that was registered is reset, also while the switch is off.
    if (std::erase(_cameras, Ref<Camera>(camera)) > 0) camera.settings.viewport = {0, 0, 1, 1};
}

void ScreenAspectRatioController::UpdateDrawRect() {
    // Empty references go first, since the loop below dereferences each one.
    std::erase_if(_cameras, [](const Ref<Camera>& camera) { return !camera; });
    if (!_isOn || _cameras.empty()) return;
    const Rect rect = CalculateDrawRect();
    for (const Ref<Camera>& camera : _cameras) camera->settings.viewport = rect;
    _clipBorders->SetDrawRect(rect);
}

Rect ScreenAspectRatioController::CalculateDrawRect() const {
    const Vec2 screen = Screen::Size();
    const float wanted = AspectRatio(), given = screen.x / screen.y;
    // At most one side shrinks: wanted 0.5625 on a 0.75 screen gives width 0.75 and height 1, so x
    // is 0.125.
    const float width = std::min(1.0f, wanted / given), height = std::min(1.0f, given / wanted);
    return {(1 - width) / 2, (1 - height) / 2, width, height};
}

} // namespace Quillmont::Ui

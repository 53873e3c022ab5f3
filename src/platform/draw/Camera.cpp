/*
 * Keeps the active cameras in drawing order and converts points between world, viewport and
 * screen. `WorldToScreen` goes by way of `WorldToViewport` and `ScreenToWorld` by way of
 * `ViewportToWorld`; both pairs rest on `HalfHeight`, which holds the difference between flat and
 * perspective views. `ToClip` puts the same projection into one matrix. The size of the target, or
 * of the screen without one, enters through `PixelRect`.
 */
#include "platform/draw/Camera.h"
#include "platform/device/Screen.h"
#include "platform/draw/DrawPass.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {
namespace {

// A static inside a function is made at its first use, so the list exists whenever the first
// camera is enabled.
std::vector<Camera*>& ActiveCameras() {
    static std::vector<Camera*> cameras;
    return cameras;
}

// For 60 degrees this is the tangent of 30, about 0.577.
float HalfAngleTangent(float degrees) { return std::tan(degrees * 0.5f * 3.14159265f / 180); }

} // namespace

DECLARE_COMPONENT(Camera, Component) {
    type.Field("settings", &Camera::settings).Field("aspect", &Camera::_aspect).Field("target", &Camera::_target);
}

void Camera::Settings::Fields(RecordFields& fields) {
    fields("size", size)("fieldOfView", fieldOfView)("near", near)("far", far)("viewport", viewport)("depth", depth)(
        "layers", layers)("clears", clears)("clearColor", clearColor)("samples", samples);
}

// The list holds plain pointers, so a camera has to be disabled before it is destroyed.
void Camera::OnEnabled() { ActiveCameras().push_back(this); }
void Camera::OnDisabled() { std::erase(ActiveCameras(), this); }

// Depth is a public setting that can change at any time, so the order is checked at each call and
// sorted only when it is broken. Cameras of equal depth keep their present order. The result is
// the live list: enabling or disabling a camera while going through it invalidates the iteration.
const std::vector<Camera*>& Camera::All() {
    auto& cameras = ActiveCameras();
    const auto isLower = [](const Camera* a, const Camera* b) { return a->settings.depth < b->settings.depth; };
    if (!std::is_sorted(cameras.begin(), cameras.end(), isLower))
        std::stable_sort(cameras.begin(), cameras.end(), isLower);
    return cameras;
}

// The first is the one with the lowest depth. The name wins even when that camera draws into a
// texture.
Camera* Camera::Main() {
    const auto& all = All();
    const auto named =
        std::find_if(all.begin(), all.end(), [](const Camera* c) { return c->Owner().Name() == "MainCamera"; });
    if (named != all.end()) return *named;
    const auto onScreen = std::find_if(all.begin(), all.end(), [](const Camera* c) { return !c->_target; });
    return onScreen == all.end() ? nullptr : *onScreen;
}

// The target stays its own, so without a set aspect the two may still differ in shape.
void Camera::CopyFrom(const Camera& other) {
    settings = other.settings;
    _aspect = other._aspect;
    GetTransform().SetPosition(other.GetTransform().Position());
    GetTransform().SetAngles(other.GetTransform().Angles());
}

// The viewport {0.5, 0, 0.5, 1} on a target of 800 by 600 gives {400, 0, 400, 600}.
Rect Camera::PixelRect() const {
    const Vec2 size = _target ? _target->Size() : Screen::Size();
    const Rect& part = settings.viewport;
    return {part.x * size.x, part.y * size.y, part.width * size.x, part.height * size.y};
}

float Camera::Aspect() const {
    if (_aspect) return *_aspect;
    const Rect pixels = PixelRect();
    return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

/// World to (x, y, distance) with x and y in units at that distance.
Vec3 Camera::ToView(Vec3 world) const {
    return Matrix::FromAngles(GetTransform().Angles()).DirectionBack(world - GetTransform().Position());
}

/// Half the height of the view at a distance.
float Camera::HalfHeight(float distance) const {
    // With perspective the view widens with distance: 60 degrees at distance 10 give about 5.77. A
    // flat one has the same height everywhere.
    return settings.fieldOfView > 0 ? distance * HalfAngleTangent(settings.fieldOfView) : settings.size;
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
    const Vec3 view = ToView(point);
    const float half = HalfHeight(view.z);
    // With perspective this is a point level with the camera, which has no place in the view; the
    // middle stands in for a division by zero.
    if (half == 0) return {0.5f, 0.5f, view.z};
    // With size 5 and aspect 2, a point 5 to the right and 2.5 up lands at (0.75, 0.75). Behind a
    // camera with perspective `half` is negative and the result is mirrored, so callers should
    // look at z.
    return {0.5f + view.x / (2 * half * Aspect()), 0.5f + view.y / (2 * half), view.z};
}

Vec3 Camera::ViewportToWorld(Vec3 point) const {
    const float half = HalfHeight(point.z);
    const Vec3 view{(point.x - 0.5f) * 2 * half * Aspect(), (point.y - 0.5f) * 2 * half, point.z};
    return GetTransform().Position() + Matrix::FromAngles(GetTransform().Angles()).Direction(view);
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
    const Rect pixels = PixelRect();
    const Vec3 at = WorldToViewport(point);
    return {pixels.x + at.x * pixels.width, pixels.y + at.y * pixels.height, at.z};
}

Vec3 Camera::ScreenToWorld(Vec3 point) const {
    const Rect pixels = PixelRect();
    // Undoes `WorldToScreen`, and needs a viewport that is neither without width nor without
    // height.
    return ViewportToWorld({(point.x - pixels.x) / pixels.width, (point.y - pixels.y) / pixels.height, point.z});
}

// The ray starts on the near plane, so distances along it count from there and not from the
// camera. Flat views have parallel rays. With perspective, the same pixel is taken at two
// distances one apart, and the way between them gives the direction.
Ray Camera::ScreenRay(Vec2 point) const {
    const Vec3 forward = Matrix::FromAngles(GetTransform().Angles()).z;
    const Vec3 origin = ScreenToWorld({point, settings.near});
    if (settings.fieldOfView <= 0) return {origin, forward};
    const Vec3 way = ScreenToWorld({point, settings.near + 1}) - origin;
    return {origin, way / way.Length()};
}

Matrix Camera::ToClip() const {
    const Matrix turn = Matrix::FromAngles(GetTransform().Angles());
    // The camera's position along its own axes. Subtracting it in the last column moves the camera
    // to the origin after the turn.
    const Vec3 place = turn.DirectionBack(GetTransform().Position());
    const bool isFlat = settings.fieldOfView <= 0;
    const float half = isFlat ? settings.size : HalfAngleTangent(settings.fieldOfView);
    const float up = half == 0 ? 0 : 1 / half, across = up / Aspect();
    // Scales x and y so that the edges of the view land on -1 and 1. With perspective z remains
    // the distance, which is the divisor.
    const auto column = [&](float x, float y, float z) { return Vec3{x * across, y * up, isFlat ? 0 : z}; };
    Matrix clip{column(turn.x.x, turn.y.x, turn.z.x), column(turn.x.y, turn.y.y, turn.z.y),
                column(turn.x.z, turn.y.z, turn.z.z), column(-place.x, -place.y, -place.z)};
    // A flat view divides by 1 at every distance; its columns have left z at 0.
    if (isFlat) clip.origin.z = 1;
    return clip;
}

void Camera::DrawNow() {
    Loop::RunLayout();
    DrawPass::DrawOne(*this);
}

} // namespace Quillmont::Platform

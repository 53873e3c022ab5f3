/*
 * Keeps a camera's view within four sides given by scene objects. LargestSize says how large a
 * view may be, Correction and Clamp push an existing camera back, and Inside and Rest work out
 * places without moving one. Fit settles the size and then the place; BoundedCamera runs it in its
 * late frames and once more when disabled.
 */
#include "game/meta/home/CameraBounds.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr float CLAMP_THRESHOLD = 0.001f;

const Transform& Side(const Ref<Transform>& side, const char* name) {
    if (side) return *side;
    throw Base::Error(Base::Format("_cameraBounds.{0} is null!", name));
}

} // namespace

DECLARE_COMPONENT(CameraBounds, Component) {
    type.Field("left", &CameraBounds::Left)
        .Field("right", &CameraBounds::Right)
        .Field("top", &CameraBounds::Top)
        .Field("bottom", &CameraBounds::Bottom)
        .Field("rests", &CameraBounds::rests);
}

DECLARE_COMPONENT(BoundedCamera, Component) { type.Field("bounds", &BoundedCamera::_bounds); }

void BoundedCamera::Fit() {
    if (_bounds && !_bounds->Owner().IsDestroyed()) _bounds->Fit(Owner().Get<Camera>());
}

void CameraBounds::OnAwake() {
    const auto find = [](Ref<Transform>& side, const char* name) {
        if (side) return;
        if (SceneObject* found = Scenes::FindObject(name)) side = found->GetTransform();
    };
    find(Left, "Left");
    find(Right, "Right");
    find(Top, "Top");
    find(Bottom, "Bottom");
}

float CameraBounds::LargestSize(const Camera& camera) const {
    const float width = Side(Right, "Right").Position().x - Side(Left, "Left").Position().x;
    const float height = Side(Top, "Top").Position().y - Side(Bottom, "Bottom").Position().y;
    // Size is half the height, so the width is turned into a height first: sides 30 apart, 20 high
    // and an aspect of 2 give min(20, 15) / 2 = 7.5.
    return std::min(height, width / camera.Aspect()) / 2;
}

Vec2 CameraBounds::Correction(const Camera& camera) const {
    const auto seen = [&](const Ref<Transform>& side, const char* name) {
        return camera.WorldToViewport(Side(side, name).Position());
    };
    // A side seen within the view gives the shift: Left at 0.1 moves the camera right by 0.1 of
    // the view, Right at 0.9 gives -0.1.
    const auto beyond = [](float far) { return far <= 1 ? far - 1 : 0; };
    float x = seen(Left, "Left").x, y = seen(Bottom, "Bottom").y;
    if (x < 0) x = beyond(seen(Right, "Right").x);
    if (y < 0) y = beyond(seen(Top, "Top").y);
    return {x, y};
}

bool CameraBounds::Clamp(Camera& camera) const {
    const Vec2 by = Correction(camera);
    if (std::abs(by.x) <= CLAMP_THRESHOLD && std::abs(by.y) <= CLAMP_THRESHOLD) return false;
    Vec3 place = camera.ViewportToWorld({0.5f + by.x, 0.5f + by.y, 0});
    place.z = camera.GetTransform().Position().z;
    camera.GetTransform().SetPosition(place);
    return true;
}

void CameraBounds::Fit(Camera& camera) const {
    // Size comes first: a view that is too large cannot be rid of both opposite sides by moving.
    camera.SetSize(std::min(camera.Size(), LargestSize(camera)));
    Clamp(camera);
}

Vec3 CameraBounds::Inside(Vec3 position, float size, float aspect) const {
    const auto inside = [](float value, float low, float high, float half) {
        // The outer max lets the low side win: between 0 and 10 with half 6, a value of 9 becomes
        // min(9, 4) = 4 and then 6.
        return std::max(low + half, std::min(value, high - half));
    };
    position.x = inside(position.x, Side(Left, "Left").Position().x, Side(Right, "Right").Position().x, size * aspect);
    position.y = inside(position.y, Side(Bottom, "Bottom").Position().y, Side(Top, "Top").Position().y, size);
    return position;
}

Vec3 CameraBounds::Rest(float x) const {
    Vec3 place = GetTransform().Position();
    const auto farther = [x](float a, float b) { return std::abs(a - x) < std::abs(b - x); };
    // Of two rests equally near, min_element keeps the one listed first.
    if (!rests.empty()) place.x = *std::min_element(rests.begin(), rests.end(), farther);
    return place;
}

} // namespace Quillmont::Game

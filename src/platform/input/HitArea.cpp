/*
 * Finds which shape in the scene a ray or a screen point meets first. Active shapes keep
 * themselves in one shared list, and Front asks those that a camera sees, going through the
 * cameras from the last to the first. DistanceOn carries the ray into the shape's own space, where
 * the box or the polygon solves it in Meet with plain axis-aligned arithmetic. The distance found
 * there holds in the world too, because the carried direction is not normalised.
 */
#include "platform/input/HitArea.h"
#include "platform/scene/FieldCodecs.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

std::vector<HitArea*>& Active() {
    // Made once and never freed, so a shape that is disabled while the program shuts down still
    // finds the list.
    static auto* active = new std::vector<HitArea*>;
    return *active;
}

Vec3 Low(Vec3 a, Vec3 b) { return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)}; }
Vec3 High(Vec3 a, Vec3 b) { return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)}; }

/// Whether the scene is touched through this camera.
bool TakesTouches(const Camera& camera) {
    const auto* touches = camera.Owner().Find<SceneTouches>();
    return touches && touches->IsEnabled() && !camera.Target();
}

bool Sees(const Camera& camera, const HitArea& area) {
    // The shift binds tighter than the mask: the layer's bit moves to the lowest place and is
    // tested there.
    return camera.settings.layers >> area.Owner().RenderLayer() & 1;
}

/// Narrows the part of a line that lies between two planes; false when nothing is left.
bool Narrow(float origin, float direction, float low, float high, float& from, float& to) {
    // A line parallel to the planes never crosses them, and the division below would be by zero.
    // Its origin alone decides, borders included, and the part stays as it was.
    if (direction == 0) return origin >= low && origin <= high;
    const float a = (low - origin) / direction, b = (high - origin) / direction;
    // A negative direction meets the high plane first, hence the sorting. From origin 5 with
    // direction -1, planes 0 and 2 give a = 5 and b = 3, so the part is 3 to 5.
    from = std::max(from, std::min(a, b));
    to = std::min(to, std::max(a, b));
    return from <= to;
}

} // namespace

DECLARE_COMPONENT(HitArea, Component) {}
DECLARE_COMPONENT(BoxArea, HitArea) { type.Field("center", &BoxArea::_center).Field("size", &BoxArea::_size); }
DECLARE_COMPONENT(PolygonArea, HitArea) { type.Field("points", &PolygonArea::_points); }
DECLARE_COMPONENT(SceneTouches, Component) {}

void HitArea::OnEnabled() { Active().push_back(this); }
void HitArea::OnDisabled() { std::erase(Active(), this); }
const std::vector<HitArea*>& HitArea::All() { return Active(); }

std::optional<float> HitArea::DistanceOn(const Ray& ray) const {
    const Transform& place = GetTransform();
    const Vec3 origin = place.ToLocalPoint(ray.origin);
    // The difference of two carried points turns and scales but does not shift. On an object
    // scaled by 2, a direction of length 1 becomes 0.5, so a plane 3 local units ahead is met at
    // 6, as in the world.
    return Meet({origin, place.ToLocalPoint(ray.origin + ray.direction) - origin});
}

bool HitArea::IsHitBy(const Ray& ray, float longest) const {
    const auto distance = DistanceOn(ray);
    return distance && *distance <= longest;
}

bool HitArea::IsTouchable() const {
    return IsActiveAndEnabled() && std::ranges::any_of(Camera::All(), [this](const Camera* camera) {
               return TakesTouches(*camera) && Sees(*camera, *this);
           });
}

Vec3 HitArea::Center() const {
    const auto [low, high] = LocalBounds();
    return GetTransform().ToWorldPoint((low + high) / 2);
}

Vec3 HitArea::Size() const {
    const auto [low, high] = LocalBounds();
    Vec3 least = GetTransform().ToWorldPoint(low), most = least;
    // The three bits choose high or low for x, y and z; corner 5 takes high x, low y and high z.
    // All eight count, since a turned object can have its extremes at any of them.
    for (int corner = 1; corner < 8; ++corner) {
        const Vec3 at = GetTransform().ToWorldPoint(
            {corner & 1 ? high.x : low.x, corner & 2 ? high.y : low.y, corner & 4 ? high.z : low.z});
        least = Low(least, at);
        most = High(most, at);
    }
    return most - least;
}

void BoxArea::SetBox(Vec3 center, Vec3 size) {
    _center = center;
    _size = size;
}

std::optional<float> BoxArea::Meet(const Ray& local) const {
    const auto [low, high] = LocalBounds();
    // Starting at 0 cuts off what lies behind the origin; a ray that begins inside the box meets
    // it at 0.
    float from = 0, to = std::numeric_limits<float>::max();
    const bool meets = Narrow(local.origin.x, local.direction.x, low.x, high.x, from, to) &&
                       Narrow(local.origin.y, local.direction.y, low.y, high.y, from, to) &&
                       Narrow(local.origin.z, local.direction.z, low.z, high.z, from, to);
    return meets ? std::optional(from) : std::nullopt;
}

std::optional<float> PolygonArea::Meet(const Ray& local) const {
    if (local.direction.z == 0) return std::nullopt;
    // The outline lies in the local plane z = 0, and this is where the ray crosses it. A negative
    // value means the plane is behind the origin.
    const float distance = -local.origin.z / local.direction.z;
    if (distance < 0) return std::nullopt;
    const Vec2 at = local.At(distance).XY();
    bool isInside = false;
    // The edge from the last point to the first is taken first, which closes the outline. Without
    // points the body never runs, so the wrapped index is not used.
    for (std::size_t i = 0, last = _points.size() - 1; i < _points.size(); last = i++) {
        const Vec2 a = _points[i], b = _points[last];
        // Each edge crossed to the right of the point flips the answer. The first test leaves out
        // level edges, so the division is never by zero. In a square from 0 to 2, the point (1, 1)
        // crosses only the edge at x = 2 and is inside.
        if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + (b.x - a.x) * (at.y - a.y) / (b.y - a.y)) isInside = !isInside;
    }
    return isInside ? std::optional(distance) : std::nullopt;
}

std::pair<Vec3, Vec3> PolygonArea::LocalBounds() const {
    if (_points.empty()) return {};
    Vec3 low = _points[0], high = low;
    for (const Vec2 point : _points) {
        low = Low(low, point);
        high = High(high, point);
    }
    return {low, high};
}

std::optional<SceneTouches::Hit> SceneTouches::Front(Vec2 point) {
    const auto& cameras = Camera::All();
    for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
        if (!TakesTouches(**camera) || !(*camera)->PixelRect().Contains(point)) continue;
        const Ray ray = (*camera)->ScreenRay(point);
        // The reach starts as the depth between the clip planes and shrinks with each hit. Of two
        // areas at the same distance, the later one in the list wins.
        float nearest = (*camera)->settings.far - (*camera)->settings.near;
        std::optional<Hit> hit;
        for (HitArea* area : Active()) {
            if (!Sees(**camera, *area)) continue;
            const auto distance = area->DistanceOn(ray);
            if (!distance || *distance > nearest) continue;
            nearest = *distance;
            hit = {area, ray.At(*distance), *camera};
        }
        // The first camera with a hit ends the search, even if another one would meet something
        // nearer.
        if (hit) return hit;
    }
    return std::nullopt;
}

} // namespace Quillmont::Platform

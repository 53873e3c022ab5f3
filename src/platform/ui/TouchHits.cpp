/*
 * Finds the graphics under a point of the screen by walking the draw tree instead of keeping a
 * list of its own. ForHits refills the tree, sorts it for each camera that can see the point, and
 * passes on the entries that Look accepts. Hits arrive in drawing order, so Front keeps the last
 * one it is given and All turns the list round. One tree serves all calls, and each call fills it
 * anew.
 */
#include "platform/ui/TouchHits.h"
#include "platform/draw/DrawTree.h"
#include "platform/ui/Graphic.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

/// Where a ray meets the plane of an object, in local units; none for a flattened object or one seen from its edge.
std::optional<Vec2> MeetPlane(const Ray& ray, const Matrix& place) {
    const Vec3 normal = Cross(place.x, place.y);
    const float toward = Dot(normal, ray.direction);
    if (toward == 0) return std::nullopt;
    const Vec3 at = ray.At(Dot(normal, place.origin - ray.origin) / toward) - place.origin;
    const float area = Dot(normal, normal);
    // Splits the point into shares of the two axes: a cross product with one axis removes that
    // axis, and the squared normal takes out the scale. With x = (2,0,0), y = (0,2,0) and at =
    // (2,4,0) the normal is (0,0,4) and the area 16, which gives 16/16 = 1 and 32/16 = 2.
    return Vec2{Dot(Cross(at, place.y), normal), Dot(Cross(place.x, at), normal)} / area;
}

/// A point of the screen as one camera sees it.
struct Look {
    const Camera& camera;
    Vec2 point;
    // Members are set in the order they are declared, so camera and point must stay above what is
    // worked out from them.
    Ray ray = camera.ScreenRay(point);
    Vec3 forward = camera.GetTransform().Forward();
    float depth = Dot(forward, camera.GetTransform().Position());

    bool Meets(const SceneObject& object, Vec3& world) const {
        const UiRect* rect = object.TryRect();
        if (!rect) return false;
        const auto at = MeetPlane(ray, rect->ToWorld());
        if (!at || !rect->LocalRect().Contains(*at)) return false;
        world = rect->ToWorldPoint(*at);
        return true;
    }

    bool IsCut(const DrawTree& tree, int mask) const {
        // A separate point, so that testing the masks does not overwrite where the graphic itself
        // was met.
        Vec3 world;
        // Climbs from the entry's own mask through its parents; a negative index ends the chain.
        // The point must lie within each of them, though an owner without a rectangle cuts
        // nothing.
        for (; mask >= 0; mask = tree.Masks()[static_cast<std::size_t>(mask)].parent) {
            const SceneObject& owner = tree.Masks()[static_cast<std::size_t>(mask)].mask->Owner();
            if (owner.TryRect() && !Meets(owner, world)) return true;
        }
        return false;
    }

    bool Accepts(const DrawTree& tree, const DrawEntry& entry, Vec3& world) const {
        const auto* graphic = entry.canvas ? dynamic_cast<const Graphic*>(entry.renderer) : nullptr;
        if (!graphic || !graphic->CatchesTouches() || !entry.IsBefore(camera, forward, depth)) return false;
        const SceneObject& object = graphic->Owner();
        if (!Meets(object, world) || IsCut(tree, entry.mask) || !CanvasGroup::Around(object).blocksTouches)
            return false;
        // Each enabled filter on the object has to agree; an object without filters passes.
        return std::ranges::all_of(object.Components(), [this](const auto& component) {
            auto* filter = component->IsEnabled() ? dynamic_cast<ITouchFilter*>(component.get()) : nullptr;
            return !filter || filter->AcceptsTouch(point, camera);
        });
    }
};

/// In the order in which they were drawn: the last one lies in front.
template<class Visit>
void ForHits(Vec2 point, Visit visit) {
    static auto* tree = new DrawTree;
    tree->Collect();
    for (Camera* camera : Camera::All()) {
        if (camera->Target() || !camera->PixelRect().Contains(point)) continue;
        const Look look{*camera, point};
        // The order depends on where the camera looks, so it is made anew before each walk.
        tree->Sort(look.forward);
        tree->Walk([&](const DrawEntry& entry) {
            Vec3 world;
            if (look.Accepts(*tree, entry, world)) visit(TouchHit{&entry.renderer->Owner(), world, camera});
        });
    }
}

} // namespace

std::vector<TouchHit> TouchHits::All(Vec2 point) {
    std::vector<TouchHit> hits;
    ForHits(point, [&hits](const TouchHit& hit) { hits.push_back(hit); });
    std::ranges::reverse(hits);
    return hits;
}

std::optional<TouchHit> TouchHits::Front(Vec2 point) {
    std::optional<TouchHit> front;
    ForHits(point, [&front](const TouchHit& hit) { front = hit; });
    return front;
}

} // namespace Quillmont::Platform

/*
 * Works out which objects show on the screen, and where, and writes them as text. RectOf projects
 * the corners from CornersOf through the camera from CameraOf and takes the rectangle around them.
 * IsVisible adds opacity and the screen's bounds to that. List walks the active objects of the
 * scenes and puts these answers together, one line per object.
 */
#include "platform/driver/ScreenView.h"
#include "base/Text.h"
#include "platform/device/Screen.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/input/HitArea.h"
#include "platform/scene/Scene.h"
#include "platform/ui/Label.h"
#include <algorithm>

namespace Quillmont::Platform {

/// That of its canvas, else the last one drawn that sees its layer.
const Camera* ScreenView::CameraOf(const SceneObject& object) {
    // The nearest canvas with a camera wins; one without a camera is passed over and the search
    // goes on upwards.
    for (const Transform* at = &object.GetTransform(); at; at = at->Parent())
        if (const auto* canvas = at->Owner().Find<Canvas>(); canvas && canvas->GetCamera()) return canvas->GetCamera();
    const auto& cameras = Camera::All();
    const auto found = std::find_if(cameras.rbegin(), cameras.rend(), [&object](const Camera* camera) {
        // Cameras that draw into a target are left out. The shift brings the layer's bit to the
        // lowest place: for layer 2, a mask of 4 gives 1.
        return !camera->Target() && (camera->settings.layers >> object.RenderLayer() & 1);
    });
    return found == cameras.rend() ? nullptr : *found;
}

std::vector<Vec3> ScreenView::CornersOf(const SceneObject& object) {
    // The first source that exists decides: the interface rectangle, then the touch area, then the
    // sprite. Without one of them the list is empty, and RectOf returns an empty rectangle.
    if (const UiRect* rect = object.TryRect()) {
        const auto corners = rect->WorldCorners();
        return {corners.begin(), corners.end()};
    }
    if (const auto* area = object.Find<HitArea>()) {
        const Vec3 center = area->Center(), corner = area->Size() / 2;
        return {center - corner, center + corner};
    }
    const auto* renderer = object.Find<SpriteRenderer>();
    if (!renderer || !renderer->GetSprite()) return {};
    // The pivot is a share of the size: a sprite of 2 by 4 with its pivot at (0.5, 0) reaches from
    // (-1, 0) to (1, 4).
    const Vec2 size = renderer->Size(), low = -(size * renderer->GetSprite()->Pivot()), high = low + size;
    const Matrix& world = object.GetTransform().ToWorld();
    // All four corners are transformed, since those of a turned sprite do not follow from two.
    return {world.Point(low), world.Point({low.x, high.y}), world.Point(high), world.Point({high.x, low.y})};
}

Rect ScreenView::RectOf(const SceneObject& object) {
    const Camera* camera = CameraOf(object);
    const std::vector<Vec3> corners = CornersOf(object);
    if (!camera || corners.empty()) return {};
    // Starts from a real corner; starting from zero would stretch the rectangle to the screen's
    // origin.
    Vec2 low = camera->WorldToScreen(corners[0]).XY(), high = low;
    for (const Vec3& corner : corners) {
        const Vec3 point = camera->WorldToScreen(corner);
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

/// A renderer of its own with any opacity left, and on the screen.
bool ScreenView::IsVisible(const SceneObject& object) {
    const auto* renderer = object.Find<Renderer>();
    if (!renderer || !renderer->IsEnabled()) return false;
    float alpha = renderer->GetColor().a;
    for (const Transform* at = &object.GetTransform(); at; at = at->Parent()) {
        const auto* group = at->Owner().Find<CanvasGroup>();
        if (!group || !group->IsEnabled()) continue;
        // Opacities multiply: two groups of 0.5 leave a quarter, and a single 0 hides the object.
        alpha *= group->alpha;
        if (group->ignoresParents) break;
    }
    const Rect rect = RectOf(object);
    const Vec2 screen = Screen::Size();
    // An overlap with the screen is enough; the object may stick out.
    return alpha > 0 && rect.width > 0 && rect.height > 0 && rect.x < screen.x && rect.XMax() > 0 &&
           rect.y < screen.y && rect.YMax() > 0;
}

/// What it says, on one line, and whether that finds no room.
std::string ScreenView::WordsOf(const SceneObject& object) {
    auto* label = object.Find<Label>();
    if (!label || label->Text().empty()) return {};
    return " \"" + Base::Replace(label->Text(), "\n", " ") + (label->Overflows() ? "\" [cut]" : "\"");
}

std::string ScreenView::List() {
    std::string text;
    const auto write = [&text](const SceneObject& object, int depth) {
        const auto* touchable = object.Find<ITouchable>();
        const bool canTouch = touchable && touchable->IsTouchable();
        // Leaves out only this object's line; its children are still visited and keep their depth.
        if (!canTouch && !IsVisible(object)) return;
        const Rect rect = RectOf(object);
        std::string kinds;
        for (const auto& component : object.Components()) kinds += " " + component->Type().Name();
        text += Base::Format("{0}{1} {2:0} {3:0} {4:0}x{5:0}{6}{7}{8}\n",
                             std::string(static_cast<std::size_t>(depth) * 2, ' '), object.Name(), rect.x,
                             Screen::Size().y - rect.YMax(), rect.width, rect.height, kinds, canTouch ? " [touch]" : "",
                             WordsOf(object));
    };
    // A lambda has no name for itself, so it is handed in as self. An inactive object ends the
    // walk for all that lies below it.
    const auto walk = [&write](const auto& self, const SceneObject& object, int depth) -> void {
        if (!object.IsActiveInHierarchy()) return;
        write(object, depth);
        for (const Transform* child : object.GetTransform().Children()) self(self, child->Owner(), depth + 1);
    };
    for (const auto& scene : Scenes::All())
        for (const SceneObject* root : scene->Roots()) walk(walk, *root, 0);
    return text;
}

} // namespace Quillmont::Platform

/*
 * Answers what depends on the objects around a canvas or group: the outermost canvas, its size and
 * scale in pixels, and whether touches get through. Each answer is found afresh by climbing the
 * parents.
 */
#include "platform/draw/Canvas.h"
#include "platform/device/Screen.h"
#include "platform/loop/Phases.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

Base::Event<>& Canvas::WillDraw() {
    // Never deleted, so it can still be reached while other statics are being destroyed.
    static auto* event = new Base::Event<>;
    return *event;
}

bool Phases::FinishLayout() {
    if (Canvas::WillDraw().IsEmpty()) return false;
    Canvas::WillDraw().Raise();
    return true;
}

// Goes on past the first canvas up to the top, so the last one found is the outermost.
Canvas* Canvas::RootOf(const SceneObject& object) {
    Canvas* root = nullptr;
    for (const Transform* at = &object.GetTransform(); at; at = at->Parent())
        if (auto* canvas = at->Owner().Find<Canvas>()) root = canvas;
    return root;
}

Rect Canvas::PixelRect() const {
    const Canvas& root = *RootOf(Owner());
    const Camera* camera = root.GetCamera() ? root.GetCamera() : Camera::Main();
    return camera ? camera->PixelRect() : Rect{0, 0, Screen::Size().x, Screen::Size().y};
}

float Canvas::ScaleFactor() const {
    const Canvas& root = *RootOf(Owner());
    const Camera* camera = root.GetCamera() ? root.GetCamera() : Camera::Main();
    if (!camera || camera->Size() <= 0) return 1;
    // A view 1000 pixels high with size 5 has 100 pixels to a world unit; a root scaled to 0.01
    // makes that 1.
    return camera->PixelRect().height / (2 * camera->Size()) * root.GetTransform().WorldScale().y;
}

CanvasGroup::Touches CanvasGroup::Around(const SceneObject& object) {
    Touches touches;
    bool goesOn = true;
    for (const Transform* at = &object.GetTransform(); at && goesOn; at = at->Parent())
        for (const auto& component : at->Owner().Components()) {
            const auto* group = dynamic_cast<const CanvasGroup*>(component.get());
            if (!group || !group->IsEnabled()) continue;
            touches.interactable = touches.interactable && group->interactable;
            touches.blocksTouches = touches.blocksTouches && group->blocksTouches;
            // Ends the climb only after this object's remaining components. A disabled group is
            // passed over, so it does not stop it either.
            goesOn = goesOn && !group->ignoresParents;
        }
    return touches;
}

} // namespace Quillmont::Platform

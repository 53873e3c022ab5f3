#pragma once
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

class Camera;

/// What a finger or the mouse does to an object. Points are in pixels from the lower left of the screen.
struct PointerEvent {
    int finger = 0;
    Vec2 position, start;
    Vec2 movement; ///< since the last event of this finger
    /// The point that was hit. Where the camera of the press sees nothing to hit, it moves on at the same distance.
    Vec3 world;
    /// What lies under the pointer now: the graphic itself, whoever answers for it.
    Ref<SceneObject> over;
    Ref<Camera> camera; ///< that shows what was pressed
};

/// Components that implement one of these hear what happens to their object, and to those below it that do not answer
/// themselves. Who is gone, switched off or disabled in between hears nothing more.
class IPressHandler {
public:
    virtual ~IPressHandler() = default;
    virtual void OnPointerDown(const PointerEvent&) {}
    /// Always follows, wherever the finger went; as soon as something else is dragged by it.
    virtual void OnPointerUp(const PointerEvent&) {}
};

/// Down and up on the same object without a drag; never below a group that is not interactable.
class IClickHandler {
public:
    virtual ~IClickHandler() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};

/// The finger moved further than a tap does.
class IDragHandler {
public:
    virtual ~IDragHandler() = default;
    /// It went down, and may come to drag.
    virtual void OnBeforeDrag(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}
};

class IWheelHandler {
public:
    virtual ~IWheelHandler() = default;
    /// In steps away from the user.
    virtual void OnWheel(const PointerEvent& event, float steps) = 0;
};

} // namespace Quillmont::Platform

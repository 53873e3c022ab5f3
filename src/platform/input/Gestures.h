#pragma once
#include "base/Event.h"
#include "platform/input/Input.h"

namespace Quillmont::Platform {

class Camera;

/// What fingers do on the whole screen, whatever lies below them. A finger that goes down is told before its object
/// hears of it.
class Gestures {
public:
    using FingerEvent = Base::Event<const Finger&>;
    static FingerEvent& WentDown();
    static FingerEvent& WentUp();
    /// Up again soon, and near where it went down.
    static FingerEvent& Tapped();
    /// Went far in a short time; told once, as soon as it is clear. From `start` to `position` is its way.
    static FingerEvent& Swiped();
    /// All fingers, each frame in which there are any.
    static Base::Event<std::span<const Finger>>& Moved();

    /// The fingers that did not begin over the user interface; none unless there are exactly so many.
    static std::vector<Finger> BesideUi(int count);
    /// How far they moved on average, in the world at that distance from the camera.
    static Vec3 WorldMovement(std::span<const Finger> fingers, const Camera& camera, float distance);
    /// How much less the view should show: below 1 when fingers move apart or the wheel is turned away from the user.
    static float Pinch(std::span<const Finger> fingers, float wheelSensitivity = 0);

private:
    friend class EventSystem;
    static void Tell(const InputEvent& event);
    static void TellFrame();
};

} // namespace Quillmont::Platform

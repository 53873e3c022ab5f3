/*
 * Turns input events into finger events for the whole screen and works out movement and zoom from
 * the fingers on it. Tell takes one input event at a time and raises down, swiped, tapped or up;
 * TellFrame passes on all present fingers together. The listeners and the list of fingers that may
 * still swipe are shared state, filled when a finger goes down and cleared when it swipes, takes
 * too long or leaves. BesideUi, WorldMovement and Pinch keep no state and use the positions of the
 * current frame.
 */
#include "platform/input/Gestures.h"
#include "platform/device/Screen.h"
#include "platform/draw/Camera.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Platform {
namespace {

constexpr double TAP_TIME = 0.3, SWIPE_TIME = 0.3;
constexpr float SWIPE_WAY = 0.06f; ///< as a part of the screen's shorter side

struct Events {
    Gestures::FingerEvent down, up, tapped, swiped;
    Base::Event<std::span<const Finger>> moved;
    std::vector<int> swiping; ///< fingers that may still swipe
};

Events& Shared() {
    static auto* events = new Events;
    return *events;
}

float ShorterSide() { return std::min(Screen::Size().x, Screen::Size().y); }

void Raise(const Gestures::FingerEvent& event, const Finger& finger) {
    Loop::Guard("finger", [&] { event.Raise(finger); });
}

/// The finger as it was at that moment: it may have moved on within the frame. None for one that does not count.
std::optional<Finger> FingerOf(const InputEvent& event) {
    if (event.touch < 0) return std::nullopt;
    // A copy, so that setting the position of this event does not change the finger that others
    // see.
    Finger finger = Input::Fingers()[static_cast<std::size_t>(event.touch)];
    finger.position = event.position;
    return finger;
}

// Decides once for each finger. Far and in time raises the swipe; too late drops the finger
// without an event, however far it goes afterwards; neither leaves it in the list for the next
// event.
void CheckSwipe(const Finger& finger) {
    auto& swiping = Shared().swiping;
    const auto found = std::ranges::find(swiping, finger.id);
    if (found == swiping.end()) return;
    // With a shorter side of 1000 the finger must go more than 60, measured straight from its
    // start and not along its path.
    const bool isFar = (finger.position - finger.start).Length() > SWIPE_WAY * ShorterSide();
    const bool isLate = Time::UnscaledNow() - finger.downAt > SWIPE_TIME;
    if (!isFar && !isLate) return;
    // Removed before the event is raised, so the same touch cannot swipe twice.
    swiping.erase(found);
    if (isFar && !isLate) Raise(Shared().swiped, finger);
}

/// The mean distance of the fingers from their middle.
float Spread(std::span<const Finger> fingers, bool before) {
    const auto at = [before](const Finger& f) { return before ? f.position - f.movement : f.position; };
    // For fingers at 0 and 200 on one line the middle is 100 and the result 100. The list must not
    // be empty, as its size is the divisor.
    Vec2 middle;
    for (const Finger& finger : fingers) middle += at(finger) / static_cast<float>(fingers.size());
    float sum = 0;
    for (const Finger& finger : fingers) sum += (at(finger) - middle).Length();
    return sum / static_cast<float>(fingers.size());
}

} // namespace

Gestures::FingerEvent& Gestures::WentDown() { return Shared().down; }
Gestures::FingerEvent& Gestures::WentUp() { return Shared().up; }
Gestures::FingerEvent& Gestures::Tapped() { return Shared().tapped; }
Gestures::FingerEvent& Gestures::Swiped() { return Shared().swiped; }
Base::Event<std::span<const Finger>>& Gestures::Moved() { return Shared().moved; }

void Gestures::Tell(const InputEvent& event) {
    using enum InputEvent::EKind;
    // Only button 0 and the kinds up to Cancel count here; anything else ends on the next line.
    const auto known = event.button == 0 && event.kind <= Cancel ? FingerOf(event) : std::nullopt;
    if (!known) return;
    const Finger& finger = *known;
    if (event.kind == Down) {
        Shared().swiping.push_back(finger.id);
        return Raise(Shared().down, finger);
    }
    // Also done for Up, before the finger leaves the list, so a swipe that becomes far enough only
    // with the last event still counts. A cancelled finger neither swipes nor taps, but it does
    // raise `up`.
    if (event.kind != Cancel) CheckSwipe(finger);
    if (event.kind == Move) return;
    std::erase(Shared().swiping, finger.id);
    const bool isNear = (finger.position - finger.start).Length() <= Input::TapRange();
    // A tap is told before the `up` of the same finger.
    if (event.kind == Up && isNear && Time::UnscaledNow() - finger.downAt <= TAP_TIME) Raise(Shared().tapped, finger);
    Raise(Shared().up, finger);
}

void Gestures::TellFrame() {
    const auto fingers = Input::Fingers();
    if (!fingers.empty()) Loop::Guard("fingers", [&] { Shared().moved.Raise(fingers); });
}

std::vector<Finger> Gestures::BesideUi(int count) {
    std::vector<Finger> fingers;
    for (const Finger& finger : Input::Fingers())
        if (!finger.beganOverUi) fingers.push_back(finger);
    // With three such fingers and a count of 2 the result is empty, not the first two.
    if (static_cast<int>(fingers.size()) != count) fingers.clear();
    return fingers;
}

// Takes the mean position now and before this frame's movement, and subtracts their world points
// at the same distance. Fingers that move equally far in opposite directions cancel out.
Vec3 Gestures::WorldMovement(std::span<const Finger> fingers, const Camera& camera, float distance) {
    if (fingers.empty()) return {};
    Vec2 now, before;
    for (const Finger& finger : fingers) {
        now += finger.position / static_cast<float>(fingers.size());
        before += (finger.position - finger.movement) / static_cast<float>(fingers.size());
    }
    return camera.ScreenToWorld({now, distance}) - camera.ScreenToWorld({before, distance});
}

float Gestures::Pinch(std::span<const Finger> fingers, float wheelSensitivity) {
    // A sensitivity of 0.1 gives 0.9 for a wheel value of 1 and about 1.11 for -1; a sensitivity
    // of 0 gives 1, no change. The upper limit keeps the base above 0, where a negative power
    // would be infinite.
    const float wheel = std::pow(1 - std::clamp(wheelSensitivity, 0.f, 0.99f), Input::Wheel());
    if (fingers.size() < 2) return wheel;
    const float before = Spread(fingers, true), now = Spread(fingers, false);
    // A spread that grows from 100 to 200 gives 0.5, multiplied by the wheel's part. When the
    // fingers lie on one point before or now, the ratio would be 0 or a division by 0, so the
    // wheel counts alone.
    return before > 0 && now > 0 ? before / now * wheel : wheel;
}

} // namespace Quillmont::Platform

/*
 * Turns events that arrive at any moment into a picture that holds still for a frame. Report only
 * queues; PollInput wipes the marks of the last frame, then applies the queue in order to the
 * fingers, buttons, keys and wheel, which the other calls read. A finger that went up stays in the
 * list, marked as gone, until the next poll, so readers can see its end. All of it lives in one
 * state without a lock, so reporting and reading must not overlap on different threads.
 */
#include "platform/input/Input.h"
#include "platform/device/Screen.h"
#include "platform/loop/Phases.h"
#include "platform/loop/Time.h"
#include <algorithm>
#include <bitset>

namespace Quillmont::Platform {
namespace {

constexpr float TAP_RANGE = 0.015f; ///< as a part of the screen's shorter side
constexpr std::size_t BUTTONS = 3;
constexpr auto KEYS = static_cast<std::size_t>(EKey::Count);

/// What is held, and what changed in this frame.
template<std::size_t COUNT>
struct Switches {
    // `held` lasts across frames, the other two for one. A press and a release in the same frame
    // leave `held` clear but both `down` and `up` set.
    std::bitset<COUNT> held, down, up;

    void Press(std::size_t i) {
        // Repeated presses of something held are dropped, so a key that repeats goes down once. A
        // negative number, cast to an unsigned one, is huge and is turned away here too.
        if (i >= COUNT || held[i]) return;
        held.set(i);
        down.set(i);
    }
    void Release(std::size_t i) {
        if (i >= COUNT || !held[i]) return;
        held.reset(i);
        up.set(i);
    }
    void NextFrame() {
        down.reset();
        up.reset();
    }
};

struct State {
    std::vector<InputEvent> reported, events;
    std::vector<Finger> fingers;
    Switches<BUTTONS> buttons;
    Switches<KEYS> keys;
    Vec2 position, lastPosition;
    bool hasPointer = false;
    float wheel = 0;
    int multiTouchLocks = 0;
};

State& Shared() {
    static auto* state = new State;
    return *state;
}

Finger* FindHeld(int id) {
    for (Finger& finger : Shared().fingers)
        if (finger.id == id && !finger.isGone) return &finger;
    return nullptr;
}

/// The newest with this number: a finger may go up and another one down within a frame.
int PlaceOf(int id) {
    const auto& fingers = Shared().fingers;
    // Counting down from the end leaves -1 when nobody has the number. If finger 0 went up at
    // place 0 and came down again at place 1, the answer is 1.
    int place = static_cast<int>(fingers.size()) - 1;
    while (place >= 0 && fingers[static_cast<std::size_t>(place)].id != id) --place;
    return place;
}

void MoveFinger(const InputEvent& event) {
    State& state = Shared();
    if (event.finger == 0) state.position = event.position;
    if (Finger* finger = FindHeld(event.finger)) {
        // Adds up, as several moves may come in one frame: from 10 to 14 and back to 12 gives 4 -
        // 2 = 2. The old position is needed here, so it is replaced only afterwards.
        finger->movement += event.position - finger->position;
        finger->position = event.position;
    }
}

/// A second finger while only one may touch; what it does later belongs to no finger.
bool IsRefused(const InputEvent& event) {
    const State& state = Shared();
    // Only button 0 makes fingers, so the other mouse buttons pass. Fingers already gone do not
    // count: one may go up and another come down in the same frame.
    return state.multiTouchLocks > 0 && event.kind == InputEvent::EKind::Down && event.button == 0 &&
           std::any_of(state.fingers.begin(), state.fingers.end(), [](const Finger& finger) { return !finger.isGone; });
}

void Press(const InputEvent& event) {
    State& state = Shared();
    // The pointer and the buttons follow finger 0 alone; further fingers leave them untouched.
    if (event.finger == 0) {
        state.position = event.position;
        state.buttons.Press(static_cast<std::size_t>(event.button));
    }
    // A second press of a finger still held adds no duplicate, so each number has at most one held
    // entry.
    if (event.button != 0 || FindHeld(event.finger)) return;
    state.fingers.push_back({.id = event.finger,
                             .start = event.position,
                             .position = event.position,
                             .movement = {},
                             .downAt = Time::UnscaledNow(),
                             .isNew = true});
}

void Release(const InputEvent& event) {
    // Must come before the finger is marked as gone, because FindHeld passes over those and the
    // last stretch of movement would be lost.
    MoveFinger(event);
    if (event.finger == 0) Shared().buttons.Release(static_cast<std::size_t>(event.button));
    if (Finger* finger = event.button == 0 ? FindHeld(event.finger) : nullptr) {
        finger->isGone = true;
        finger->isCancelled = event.kind == InputEvent::EKind::Cancel;
    }
}

void Apply(const InputEvent& event) {
    using enum InputEvent::EKind;
    State& state = Shared();
    // Relies on the order of EKind: up to `Up` are the kinds with a pointer position. Wheel and
    // key events also carry finger 0 by default and must not count.
    state.hasPointer = state.hasPointer || (event.kind <= Up && event.finger == 0);
    switch (event.kind) {
    case Down:
        return Press(event);
    case Move:
        return MoveFinger(event);
    case Up:
    case Cancel:
        return Release(event);
    case Wheel:
        state.wheel += event.wheel;
        return;
    case KeyDown:
        return state.keys.Press(static_cast<std::size_t>(event.key));
    case KeyUp:
        return state.keys.Release(static_cast<std::size_t>(event.key));
    case Text:
        return;
    }
}

} // namespace

void Phases::PollInput() {
    State& state = Shared();
    std::erase_if(state.fingers, [](const Finger& finger) { return finger.isGone; });
    for (Finger& finger : state.fingers) {
        finger.isNew = false;
        finger.movement = {};
    }
    state.buttons.NextFrame();
    state.keys.NextFrame();
    state.wheel = 0;
    // Taken before the queue is applied, so PointerMovement covers all moves of this frame
    // together.
    state.lastPosition = state.position;
    state.events.clear();
    for (InputEvent& event : state.reported) {
        // A refused press reaches neither the state nor Events. The later moves and release of
        // that finger find no held entry.
        if (IsRefused(event)) continue;
        Apply(event);
        // Looked up after Apply, since a press adds its finger only there. The place stays valid
        // until the next poll, as fingers are only appended in between.
        event.touch = PlaceOf(event.finger);
        state.events.push_back(std::move(event));
    }
    state.reported.clear();
}

// The index is not checked in these calls, so a button must be from 0 to 2.
bool Input::ButtonWentDown(int button) { return Shared().buttons.down[static_cast<std::size_t>(button)]; }
bool Input::ButtonWentUp(int button) { return Shared().buttons.up[static_cast<std::size_t>(button)]; }
bool Input::IsButtonHeld(int button) { return Shared().buttons.held[static_cast<std::size_t>(button)]; }
Vec2 Input::PointerPosition() { return Shared().position; }
Vec2 Input::PointerMovement() { return Shared().position - Shared().lastPosition; }
bool Input::HasPointer() { return Shared().hasPointer; }
float Input::Wheel() { return Shared().wheel; }

bool Input::KeyWentDown(EKey key) { return Shared().keys.down[static_cast<std::size_t>(key)]; }
bool Input::KeyWentUp(EKey key) { return Shared().keys.up[static_cast<std::size_t>(key)]; }
bool Input::IsKeyHeld(EKey key) { return Shared().keys.held[static_cast<std::size_t>(key)]; }

bool Input::AnythingWentDown() {
    const State& state = Shared();
    return state.buttons.down.any() || state.keys.down.any() ||
           std::any_of(state.fingers.begin(), state.fingers.end(), [](const Finger& finger) { return finger.isNew; });
}

std::span<const Finger> Input::Fingers() { return Shared().fingers; }
std::span<const InputEvent> Input::Events() { return Shared().events; }

// On a screen of 1080 by 1920 this is 0.015 * 1080 = 16.2 pixels.
float Input::TapRange() { return TAP_RANGE * std::min(Screen::Size().x, Screen::Size().y); }

void Input::AddMultiTouchLock() { ++Shared().multiTouchLocks; }
// Stops at 0, so one removal too many does not swallow the next lock.
void Input::RemoveMultiTouchLock() { Shared().multiTouchLocks = std::max(0, Shared().multiTouchLocks - 1); }

void Input::MarkOverUi(const InputEvent& event) {
    if (event.touch >= 0) Shared().fingers[static_cast<std::size_t>(event.touch)].beganOverUi = true;
}

void Input::Report(InputEvent event) { Shared().reported.push_back(std::move(event)); }

void Input::CancelAll() {
    // Only queues events, so things stay held until the next PollInput. That also keeps the lists
    // unchanged while they are walked here.
    State& state = Shared();
    for (const Finger& finger : state.fingers)
        if (!finger.isGone)
            Report({.kind = InputEvent::EKind::Cancel, .finger = finger.id, .position = finger.position});
    // Starts at 1 because the cancel of finger 0 above already releases button 0.
    for (int button = 1; button < static_cast<int>(BUTTONS); ++button)
        if (state.buttons.held[static_cast<std::size_t>(button)])
            Report({.kind = InputEvent::EKind::Cancel, .button = button, .position = state.position});
    for (std::size_t key = 0; key < KEYS; ++key)
        if (state.keys.held[key]) Report({.kind = InputEvent::EKind::KeyUp, .key = static_cast<EKey>(key)});
}

// Queued reports and multi-touch locks go as well.
void Input::Reset() { Shared() = {}; }

} // namespace Quillmont::Platform

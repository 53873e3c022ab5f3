/*
 * Recognises a fixed sequence of five swipes and then raises OnEasterEggActivate. The swipe
 * handler only notes the latest direction and its time; OnFrame consumes that note and moves _step
 * on or starts over. Two swipes within one frame therefore count as the later one.
 */
#include "game/shell/EasterEggController.h"
#include "platform/input/Gestures.h"
#include "platform/loop/Time.h"
#include <array>
#include <cmath>

namespace Quillmont::Game {

DECLARE_COMPONENT(EasterEggController, Component) {}

void EasterEggController::OnAwake() {
    _swiped = Platform::Gestures::Swiped().Subscribe(Bind(this, &EasterEggController::HandleFingerSwipe));
    WantFrames(true);
}

/// None for one that goes exactly between two directions.
EasterEggController::State EasterEggController::DirectionOf(Platform::Vec2 way) {
    // One axis must strictly outweigh the other: (3, -1) is Right since 3 > 1, while (2, 2) and
    // (0, 0) pass no test and give None.
    if (way.x < -std::abs(way.y)) return State::Left;
    if (way.x > std::abs(way.y)) return State::Right;
    if (way.y < -std::abs(way.x)) return State::Down;
    if (way.y > std::abs(way.x)) return State::Up;
    return State::None;
}

void EasterEggController::HandleFingerSwipe(const Platform::Finger& finger) {
    const State direction = DirectionOf(finger.position - finger.start);
    if (direction == State::None) return;
    _lastState = direction;
    _lastStateTime = Platform::Time::Now();
}

void EasterEggController::RestartStateMachine() {
    _lastState = State::None;
    _lastStateTime = -1;
    _step = 0;
}

void EasterEggController::OnFrame() {
    static constexpr std::array ORDER{State::Up, State::Right, State::Down, State::Left, State::Up};
    if (_lastState == ORDER[_step]) {
        // The direction is consumed but its time stays, so the timeout runs from this swipe on.
        _lastState = State::None;
        if (++_step < ORDER.size()) return;
        // Reset before the event, so that listeners find the machine ready for a new round.
        RestartStateMachine();
        OnEasterEggActivate();
    } else if (_lastState != State::None ||
               (_lastStateTime > 0 && Platform::Time::Now() - _lastStateTime > STATE_TIMEOUT)) {
        // A wrong swipe is dropped and does not open a new try: after Up, Up the step is 0 and a
        // third Up is needed to reach 1.
        RestartStateMachine();
    }
}

} // namespace Quillmont::Game

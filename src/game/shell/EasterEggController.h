#pragma once
#include "base/Event.h"
#include "base/Instance.h"
#include "platform/input/Input.h"
#include "platform/loop/Routine.h"
#include "platform/scene/Component.h"

namespace Quillmont::Game {

/// Waits for swipes up, right, down, left and up again, each soon after the one before.
class EasterEggController final : public Platform::Component, public Base::Instance<EasterEggController> {
    COMPONENT(EasterEggController)
public:
    static constexpr float STATE_TIMEOUT = 3; ///< seconds

    Base::Event<> OnEasterEggActivate;

protected:
    void OnAwake() override;
    void OnFrame() override;

private:
    enum class State : std::int32_t { None, Up, Right, Down, Left };
    static State DirectionOf(Platform::Vec2 way);
    void HandleFingerSwipe(const Platform::Finger& finger);
    void RestartStateMachine();

    State _lastState = State::None; ///< of the last swipe that was not looked at yet
    double _lastStateTime = -1;
    std::size_t _step = 0; ///< how many have come
    Base::Subscription _swiped;
};

} // namespace Quillmont::Game

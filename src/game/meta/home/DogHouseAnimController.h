#pragma once
#include "platform/animation/Animator.h"
#include "platform/loop/Routine.h"

namespace Quillmont::Game {

/// Two animals that live in a place: now and then each does something, by chance and for itself. Their animators have a
/// parameter "action".
class DogHouseAnimController final : public Platform::Component {
    COMPONENT(DogHouseAnimController)
private:
    void OnEnabled() override;
    Platform::Routine StartAnimDog1();
    Platform::Routine StartAnimDog2();

    Platform::Ref<Platform::Animator> _dog1, _dog2;
    // Seconds.
    float _dog1AnimLengthMin = 1, _dog1AnimLengthMax = 1;
    float _dog2AnimIdleLengthMin = 1, _dog2AnimIdleLengthMax = 1;
    float _dog2AnimEatingLengthMin = 1, _dog2AnimEatingLengthMax = 1;
};

} // namespace Quillmont::Game

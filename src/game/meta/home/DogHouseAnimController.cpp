/*
 * Switches a boolean of two animators on and off at random intervals. Enabling the component
 * starts one looping routine for each dog, and neither waits for the other.
 */
#include "game/meta/home/DogHouseAnimController.h"
#include "base/Random.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr const char* ACTION = "action";

Wait For(float least, float most) { return Wait{Base::Random::Shared().Range(least, most)}; }

} // namespace

DECLARE_COMPONENT(DogHouseAnimController, Component) {
    type.Field("dog1", &DogHouseAnimController::_dog1)
        .Field("dog2", &DogHouseAnimController::_dog2)
        .Field("dog1AnimLengthMin", &DogHouseAnimController::_dog1AnimLengthMin)
        .Field("dog1AnimLengthMax", &DogHouseAnimController::_dog1AnimLengthMax)
        .Field("dog2AnimIdleLengthMin", &DogHouseAnimController::_dog2AnimIdleLengthMin)
        .Field("dog2AnimIdleLengthMax", &DogHouseAnimController::_dog2AnimIdleLengthMax)
        .Field("dog2AnimEatingLengthMin", &DogHouseAnimController::_dog2AnimEatingLengthMin)
        .Field("dog2AnimEatingLengthMax", &DogHouseAnimController::_dog2AnimEatingLengthMax);
}

void DogHouseAnimController::OnEnabled() {
    StartRoutine(StartAnimDog1());
    StartRoutine(StartAnimDog2());
}

Routine DogHouseAnimController::StartAnimDog1() {
    // The first dog has one pair of limits for both phases: with 5 and 10 seconds it rests for 5
    // to 10 and acts for 1 to 2.
    constexpr float SHORTER = 0.2f;
    while (_dog1) {
        _dog1->SetBool(ACTION, false);
        co_await For(_dog1AnimLengthMin, _dog1AnimLengthMax);
        // The animator may have gone during the wait; the routine then ends instead of touching
        // it.
        if (!_dog1) break;
        _dog1->SetBool(ACTION, true);
        co_await For(_dog1AnimLengthMin * SHORTER, _dog1AnimLengthMax * SHORTER);
    }
}

Routine DogHouseAnimController::StartAnimDog2() {
    while (_dog2) {
        _dog2->SetBool(ACTION, false);
        co_await For(_dog2AnimIdleLengthMin, _dog2AnimIdleLengthMax);
        if (!_dog2) break;
        _dog2->SetBool(ACTION, true);
        // Unlike the first dog, this one has separate limits here, so the idle ones can change
        // without touching them.
        co_await For(_dog2AnimEatingLengthMin, _dog2AnimEatingLengthMax);
    }
}

} // namespace Quillmont::Game

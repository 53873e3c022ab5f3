/*
 * Turns play requests into an AnimCommand and carries them out through an animator or by switching
 * a scene object on and off. M3GfxSubAnimator and ByActivationM3GfxAnimation store the command and
 * call Begin, while ByAnimatorM3GfxAnimation hands it to its own M3GfxSubAnimator. Start applies
 * the stored command, at once or after the delay, and awaits an end where there is one to wait
 * for. TestIsDone is then polled, Finish switches the animator or object off, and the callback
 * runs last.
 */
#include "game/match3/gfx/M3GfxAnimation.h"
#include "base/Random.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game::M3 {

void M3AnimCommands::PlayLoop(std::string_view stateName, float speedCoef, bool fromRandomPosition,
                              float crossfadeDuration) {
    const float start = fromRandomPosition ? Base::Random::Shared().Range(0.0f, 1.0f) : 0;
    PlayLoopFromPos(stateName, start, speedCoef, crossfadeDuration);
}

void M3AnimCommands::PlayLoopFromPos(std::string_view stateName, float normalizedStartTime, float speedCoef,
                                     float crossfadeDuration) {
    PerformAnimCommand({std::string(stateName), EPlayMode::Loop, speedCoef, normalizedStartTime, crossfadeDuration, {}},
                       0);
}

void M3AnimCommands::PlayLoopWithRandomSpeed(std::string_view stateName, float maxSpeedRatio, bool fromRandomPosition,
                                             float crossfadeDuration) {
    PlayLoop(stateName, RandomizeSpeedCoef(maxSpeedRatio), fromRandomPosition, crossfadeDuration);
}

float M3AnimCommands::RandomizeSpeedCoef(float maxRatio) {
    // A ratio of 1.25 gives speeds between 0.8 and 1.25. It must not be 0, and 1 leaves the speed
    // as it is.
    return Base::Random::Shared().Range(1 / maxRatio, maxRatio);
}

void M3AnimCommands::PlayOnce(std::string_view stateName, M3Action onDone, float speedCoef, float crossfadeDuration,
                              float delay) {
    PerformAnimCommand({std::string(stateName), EPlayMode::Once, speedCoef, 0, crossfadeDuration, onDone}, delay);
}

void M3AnimCommands::GotoAndStop(std::string_view stateName, float normalizedTime) {
    PerformAnimCommand({std::string(stateName), EPlayMode::Stay, 1, normalizedTime, 0, {}}, 0);
}

void M3GfxAnimation::PlayOnceAndRelease(std::string_view stateName, float speedCoef, float crossfadeDuration,
                                        float delay) {
    // The release hangs on the callback, so a new command given before the end also drops the
    // release.
    PlayOnce(
        stateName, [this] { Release(); }, speedCoef, crossfadeDuration, delay);
}

void ShowBurst(M3GfxAnimation& burst, Vec3 place, float delay, float angle) {
    burst.Display().SetLocalPosition(place);
    burst.Display().SetLocalAngles({0, 0, angle});
    burst.PlayOnceAndRelease(delay);
}

M3GfxSubAnimator::M3GfxSubAnimator(const SceneObject& object) : _animator(object.FindInChildren<Animator>(true)) {
    if (!_animator) throw Base::Error("no animator in " + object.Name());
}

void M3GfxSubAnimator::Stop() {
    Cancel();
    if (_animator) _animator->SetEnabled(false);
}

void M3GfxSubAnimator::PerformAnimCommand(AnimCommand command, float delay) {
    // Stored before Begin, which calls Start at once when there is no delay, and Start reads it.
    _command = std::move(command);
    Begin(delay);
}

void M3GfxSubAnimator::Start() {
    Animator& animator = *_animator;
    animator.SetEnabled(_command.mode != EPlayMode::Stay);
    if (_command.crossfadeDuration != 0) animator.CrossFade(_command.stateName, _command.crossfadeDuration);
    else animator.Play(_command.stateName, _command.normalizedStartTime);
    animator.SetSpeed(_command.speedCoef);
    // A loop has no end to await, so the performer takes no further updates for it.
    if (_command.mode == EPlayMode::Loop) return;
    animator.Evaluate(0); // the first pose shows in this frame
    // Awaited even with an empty callback, because Finish still has to switch the animator off.
    if (_command.mode == EPlayMode::Once) Await(_command.onDone);
}

// An animator that is gone counts as done, so whoever waits still gets the callback.
bool M3GfxSubAnimator::TestIsDone() { return !_animator || _animator->NormalizedTime() >= 1; }

void M3GfxSubAnimator::Finish() {
    if (_animator) _animator->SetEnabled(false);
}

ByAnimatorM3GfxAnimation::ByAnimatorM3GfxAnimation(SceneObject& object) : _player(object.Get<Animator>()) {
    _display = object.GetTransform();
}

void ByAnimatorM3GfxAnimation::PerformAnimCommand(AnimCommand command, float delay) {
    _player.Perform(std::move(command), delay);
}

ByActivationM3GfxAnimation::ByActivationM3GfxAnimation(SceneObject& object, float duration) : _duration(duration) {
    _display = object.GetTransform();
}

void ByActivationM3GfxAnimation::PerformAnimCommand(AnimCommand command, float delay) {
    _command = std::move(command);
    Begin(delay);
}

// Loop and Once both switch the object on; state name, speed and start time play no part here.
// Without a callback no end is awaited, and the object stays on until another command or its
// return to the pool.
void ByActivationM3GfxAnimation::Start() {
    Display().Owner().SetActive(_command.mode != EPlayMode::Stay);
    if (!_command.onDone) return;
    _leftTime = _duration;
    Await(_command.onDone);
}

// Counts down from the duration: 0.5 with steps of 0.2 leaves 0.3, then 0.1, and is done at the
// third test.
bool ByActivationM3GfxAnimation::TestIsDone() { return (_leftTime -= Time::Step()) <= 0; }

void ByActivationM3GfxAnimation::Finish() { Display().Owner().SetActive(false); }

void ByActivationM3GfxAnimation::ClearForPool() {
    // A delayed command must be dropped first, or its Start could switch on an object that is
    // already parked.
    Cancel();
    Display().Owner().SetActive(false);
}

} // namespace Quillmont::Game::M3

#pragma once
#include "game/match3/gfx/M3Performer.h"
#include "game/match3/gfx/M3Pool.h"
#include "platform/animation/Animator.h"

namespace Quillmont::Game::M3 {

enum class EPlayMode {
    Loop,
    Once,
    Stay, ///< frozen at its start time
};

struct AnimCommand {
    std::string stateName = "default";
    EPlayMode mode = EPlayMode::Loop;
    float speedCoef = 1;
    float normalizedStartTime = 0;
    float crossfadeDuration = 0;
    M3Action onDone = {};
};

/// What animations can be told. Each command takes the place of the one before, whose callback is then never called;
/// with a delay the old pose stays until it begins.
class M3AnimCommands {
public:
    void PlayLoop() { PlayLoopFromPos("default", 0); }
    void PlayLoop(std::string_view stateName, float speedCoef = 1, bool fromRandomPosition = true,
                  float crossfadeDuration = 0);
    void PlayLoopFromPos(std::string_view stateName, float normalizedStartTime, float speedCoef = 1,
                         float crossfadeDuration = 0);
    /// Neighbours that move alike look dead: at a speed between 1 / maxSpeedRatio and maxSpeedRatio.
    void PlayLoopWithRandomSpeed(std::string_view stateName, float maxSpeedRatio, bool fromRandomPosition = true,
                                 float crossfadeDuration = 0);
    static float RandomizeSpeedCoef(float maxRatio);

    void PlayOnce(std::string_view stateName, M3Action onDone = {}, float speedCoef = 1, float crossfadeDuration = 0,
                  float delay = 0);
    void PlayOnce(M3Action onDone = {}, float delay = 0) { PlayOnce("default", onDone, 1, 0, delay); }
    void GotoAndStop(std::string_view stateName = "default", float normalizedTime = 0);

protected:
    ~M3AnimCommands() = default;
    virtual void PerformAnimCommand(AnimCommand command, float delay) = 0;
};

/// Plays the animator of an object that belongs to somebody else.
class M3GfxSubAnimator final : public M3AnimCommands, private M3Performer {
public:
    explicit M3GfxSubAnimator(Animator& animator) : _animator(animator) {}
    /// The first animator of the object or below it.
    explicit M3GfxSubAnimator(const SceneObject& object);

    void Perform(AnimCommand command, float delay = 0) { PerformAnimCommand(std::move(command), delay); }
    /// Ends the command; the pose stays.
    void Stop();

private:
    void PerformAnimCommand(AnimCommand command, float delay) override;
    void Start() override;
    bool TestIsDone() override;
    void Finish() override;

    Ref<Animator> _animator;
    AnimCommand _command;
};

/// A scene object that moves, lent by a pool.
class M3GfxAnimation : public M3PoolableGo, public M3AnimCommands {
public:
    /// Back into its pool at the end.
    void PlayOnceAndRelease(std::string_view stateName, float speedCoef = 1, float crossfadeDuration = 0,
                            float delay = 0);
    void PlayOnceAndRelease(float delay = 0) { PlayOnceAndRelease("default", 1, 0, delay); }
};

/// Plays an effect at a place of its layer, once; `angle` in degrees.
void ShowBurst(M3GfxAnimation& burst, Vec3 place, float delay = 0, float angle = 0);

/// Moves by the states of the animator on its object.
class ByAnimatorM3GfxAnimation final : public M3GfxAnimation {
public:
    explicit ByAnimatorM3GfxAnimation(SceneObject& object);

private:
    void PerformAnimCommand(AnimCommand command, float delay) override;
    void ClearForPool() override { _player.Stop(); }

    M3GfxSubAnimator _player;
};

/// Plays by being switched on for a time; it has no states.
class ByActivationM3GfxAnimation final : public M3GfxAnimation, private M3Performer {
public:
    ByActivationM3GfxAnimation(SceneObject& object, float duration);

private:
    void PerformAnimCommand(AnimCommand command, float delay) override;
    void ClearForPool() override;
    void Start() override;
    bool TestIsDone() override;
    void Finish() override;

    float _duration;
    float _leftTime = 0;
    AnimCommand _command;
};

} // namespace Quillmont::Game::M3

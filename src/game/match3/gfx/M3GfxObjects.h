#pragma once
#include "game/match3/gfx/M3GfxAnimation.h"
#include "platform/particles/ParticleSystem.h"

namespace Quillmont::Game::M3 {

/// A still picture, lent by a pool.
class M3GfxImage final : public M3PoolableGo {
public:
    explicit M3GfxImage(SceneObject& object) { _display = object.GetTransform(); }

private:
    void ClearForPool() override {}
};

/// Particles that run until told otherwise, lent by a pool.
class M3GfxParticleSystem final : public M3PoolableGo, private M3Performer {
public:
    M3GfxParticleSystem(SceneObject& object, float finalizationDuration);

    void Play(float delay = 0) { PerformCommand(ECommand::Play, {}, delay); }
    /// No new particles; those alive finish, then the callback is called.
    void Stop(M3Action onDone = {}, float delay = 0) { PerformCommand(ECommand::Stop, onDone, delay); }
    void StopAndRelease(float delay = 0);
    /// Nothing is seen any more.
    void Reset(float delay = 0) { PerformCommand(ECommand::Reset, {}, delay); }

private:
    enum class ECommand { Play, Stop, Reset };
    void PerformCommand(ECommand command, M3Action onDone, float delay);
    void ClearForPool() override;
    void Start() override;
    bool TestIsDone() override;
    void Finish() override { Display().Owner().SetActive(false); }

    Ref<ParticleSystem> _ps;
    float _finalizationDuration;
    float _leftTime = 0;
    ECommand _command = ECommand::Play;
    M3Action _onDone;
};

/// What pools of graphics objects have in common: a template, and what to do to each new clone.
using M3CloneInit = std::function<void(SceneObject& clone)>;

class M3GfxTemplate {
public:
    /// Throws when there is no such template.
    M3GfxTemplate(std::string_view templateName, M3CloneInit cloneInit = {});
    SceneObject& Clone(Transform& parent) const;

private:
    std::shared_ptr<const Template> _prefab;
    M3CloneInit _cloneInit;
};

class M3GfxAnimationPool : public M3GoPool<M3GfxAnimation> {
protected:
    explicit M3GfxAnimationPool(M3GfxTemplate prefab) : _prefab(std::move(prefab)) {}
    M3GfxTemplate _prefab;
};

/// For templates with an animator on their root, whose states are played by name.
class ByAnimatorM3GfxAnimationPool final : public M3GfxAnimationPool {
public:
    explicit ByAnimatorM3GfxAnimationPool(std::string_view templateName, M3CloneInit cloneInit = {})
        : M3GfxAnimationPool({templateName, std::move(cloneInit)}) {}

private:
    std::unique_ptr<M3PoolableGo> CreateNewInstance(Transform& parent) override;
};

/// For effects: templates that are stored switched off and play when they are switched on, for so many seconds.
class ByActivationM3GfxAnimationPool final : public M3GfxAnimationPool {
public:
    ByActivationM3GfxAnimationPool(std::string_view templateName, float duration, M3CloneInit cloneInit = {})
        : M3GfxAnimationPool({templateName, std::move(cloneInit)}), _duration(duration) {}

private:
    std::unique_ptr<M3PoolableGo> CreateNewInstance(Transform& parent) override;
    float _duration;
};

class M3GfxImagePool final : public M3GoPool<M3GfxImage> {
public:
    explicit M3GfxImagePool(std::string_view templateName, M3CloneInit cloneInit = {})
        : _prefab(templateName, std::move(cloneInit)) {}

private:
    std::unique_ptr<M3PoolableGo> CreateNewInstance(Transform& parent) override;
    M3GfxTemplate _prefab;
};

/// `finalizationDuration`: how long the last particles live.
class M3GfxParticleSystemPool final : public M3GoPool<M3GfxParticleSystem> {
public:
    M3GfxParticleSystemPool(std::string_view templateName, float finalizationDuration, M3CloneInit cloneInit = {})
        : _prefab(templateName, std::move(cloneInit)), _finalizationDuration(finalizationDuration) {}

private:
    std::unique_ptr<M3PoolableGo> CreateNewInstance(Transform& parent) override;
    M3GfxTemplate _prefab;
    float _finalizationDuration;
};

} // namespace Quillmont::Game::M3

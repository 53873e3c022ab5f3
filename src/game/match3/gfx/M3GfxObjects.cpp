/*
 * Runs particle systems by command and makes the new instances of the graphics pools. A pool's
 * CreateNewInstance clones its template below the given parent and wraps the clone in the matching
 * class. For particles, PerformCommand stores the command and its callback, and Start carries them
 * out now or after the delay.
 */
#include "game/match3/gfx/M3GfxObjects.h"
#include "platform/assets/Assets.h"
#include "platform/loop/Time.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game::M3 {

M3GfxParticleSystem::M3GfxParticleSystem(SceneObject& object, float finalizationDuration)
    : _ps(object.Get<ParticleSystem>()), _finalizationDuration(finalizationDuration) {
    _display = object.GetTransform();
}

// The two times add up: with a delay of 1 and a finalization of 2, it goes back after about 3.
void M3GfxParticleSystem::StopAndRelease(float delay) {
    Stop([this] { Release(); }, delay);
}

void M3GfxParticleSystem::PerformCommand(ECommand command, M3Action onDone, float delay) {
    _command = command;
    _onDone = onDone;
    Begin(delay);
}

void M3GfxParticleSystem::Start() {
    // Stop keeps the object on as well, since the particles still alive have to be seen.
    Display().Owner().SetActive(_command != ECommand::Reset);
    switch (_command) {
    case ECommand::Play:
        _ps->Play();
        break;
    case ECommand::Stop:
        _ps->Stop();
        break;
    case ECommand::Reset:
        _ps->Clear();
        break;
    }
    // Without a callback there is no countdown and Finish is not reached, so a stopped system
    // stays switched on.
    if (!_onDone) return;
    _leftTime = _finalizationDuration;
    Await(_onDone);
}

bool M3GfxParticleSystem::TestIsDone() { return (_leftTime -= Time::Step()) <= 0; }

void M3GfxParticleSystem::ClearForPool() {
    Cancel();
    _ps->Clear();
    Display().Owner().SetActive(false);
}

M3GfxTemplate::M3GfxTemplate(std::string_view templateName, M3CloneInit cloneInit)
    : _prefab(Assets::Get<Template>(templateName)), _cloneInit(std::move(cloneInit)) {}

SceneObject& M3GfxTemplate::Clone(Transform& parent) const {
    SceneObject& clone = _prefab->Instantiate(&parent);
    // Runs once for a new clone, before it is wrapped, and not again when the pool lends it anew.
    if (_cloneInit) _cloneInit(clone);
    return clone;
}

std::unique_ptr<M3PoolableGo> ByAnimatorM3GfxAnimationPool::CreateNewInstance(Transform& parent) {
    return std::make_unique<ByAnimatorM3GfxAnimation>(_prefab.Clone(parent));
}

std::unique_ptr<M3PoolableGo> ByActivationM3GfxAnimationPool::CreateNewInstance(Transform& parent) {
    return std::make_unique<ByActivationM3GfxAnimation>(_prefab.Clone(parent), _duration);
}

std::unique_ptr<M3PoolableGo> M3GfxImagePool::CreateNewInstance(Transform& parent) {
    return std::make_unique<M3GfxImage>(_prefab.Clone(parent));
}

std::unique_ptr<M3PoolableGo> M3GfxParticleSystemPool::CreateNewInstance(Transform& parent) {
    return std::make_unique<M3GfxParticleSystem>(_prefab.Clone(parent), _finalizationDuration);
}

} // namespace Quillmont::Game::M3

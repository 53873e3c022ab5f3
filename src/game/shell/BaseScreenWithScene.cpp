/*
 * Brings up a screen with its scene and takes the scene away again. PerformInit chains the steps:
 * bundle, additive load, search for the BaseScreenScene, then the two hooks of derived screens.
 * FindScene stores what it finds in _scene, on which OnSceneInitialized and PlayClip depend.
 */
#include "game/shell/BaseScreenWithScene.h"
#include "core/process/SerialProcess.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Game {

using Base::Bind;
using Platform::Scenes;

DECLARE_COMPONENT(BaseScreenScene, Component) {}

void BaseScreenWithScene::PlayClip(const std::string& clipName, float volume, bool loop,
                                   Core::AudioController::EType type) const {
    // Dereferences _scene, so FindScene must have succeeded before a clip is played.
    Core::AudioController::PlayClip(*_scene, clipName, volume, loop, type);
}

void BaseScreenWithScene::PerformInit(Base::Action<> onDone) {
    constexpr float SCENE_WEIGHT = 7;
    auto process = std::make_shared<Core::SerialProcess>();
    process->AddAsyncAction(Bind(this, [this](Base::Action<> done) { OpenBundle(std::move(done)); }));
    process->AddAsyncOperation([name = _sceneName] { return Scenes::LoadAdditive(name); }).SetWeight(SCENE_WEIGHT);
    // Has to stand between the load and the next step, which dereferences the _scene that is set
    // here.
    process->AddSyncAction(Bind(this, &BaseScreenWithScene::FindScene));
    process->AddSyncAction(Bind(this, [this] { OnSceneInitialized(*_scene); }));
    process->AddAsyncAction(Bind(this, [this](Base::Action<> done) { PerformInit2(std::move(done)); }));
    // Added before Execute, so that a kill during the first steps is heard too.
    process->OnKill.Add(Bind(this, [this] { FailedEvent(); }));
    process->Execute(std::move(onDone));
}

void BaseScreenWithScene::FindScene() {
    if (const Platform::Scene* scene = Scenes::Find(_sceneName))
        for (const Platform::SceneObject* root : scene->Roots())
            if (auto* found = root->Find<BaseScreenScene>()) {
                _scene = found;
                return;
            }
    // Reached both when the scene is not found and when none of its roots leads to the component.
    throw Base::Error("BaseSceneForScreen component not found in loaded scene '" + _sceneName + "'");
}

std::shared_ptr<Core::Process> BaseScreenWithScene::PerformDispose() {
    auto process = std::make_shared<Core::SerialProcess>();
    process->AddAsyncOperation([name = _sceneName] { return Scenes::Unload(name); });
    // Comes after the unloading, because until then the scene's objects still use their assets.
    process->AddAsyncOperation(&Platform::Assets::ReleaseUnused);
    return process;
}

} // namespace Quillmont::Game

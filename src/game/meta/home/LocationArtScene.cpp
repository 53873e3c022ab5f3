/*
 * Brings the scene of a place into memory, makes it ready and takes it away again. The storage
 * builds a process that opens the bundles, loads the scene, registers the component found on one
 * of its roots and then runs that component's own preparation. GetArtScene works only after the
 * registration. Disposal goes the other way round: first the scenes are unloaded, then the bundles
 * are let go.
 */
#include "game/meta/home/LocationArtScene.h"
#include "core/process/ParallelProcess.h"
#include "core/process/SerialProcess.h"
#include "game/meta/story/CurtainController.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Scene.h"
#include <set>

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Base::Format;
using Core::SerialProcess;

DECLARE_COMPONENT(LocationArtScene, Component) {
    type.Field("roomsRoot", &LocationArtScene::_roomsRoot)
        .Field("charsRoot", &LocationArtScene::_charsRoot)
        .Field("cutsceneCameraObject", &LocationArtScene::_cutsceneCameraObject)
        .Field("cameraBoundsObject", &LocationArtScene::_cameraBoundsObject)
        .Field("decorClusters", &LocationArtScene::_decorClusters);
}

void LocationArtScene::SetLocationId(int id) {
    _locationId = id;
    _sceneName = GetSceneName(id);
}

LocationArtScene::ProcessRef LocationArtScene::CreateInitProcess() {
    auto process = std::make_shared<SerialProcess>();
    // FindParts comes first because the next step dereferences _roomsRoot, which is checked there.
    process->AddSyncAction(Bind(this, &LocationArtScene::FindParts));
    process->AddAsyncAction(Bind(this, [this](Done done) {
        SceneDecorController::Get().InitLocation(*_roomsRoot, _decorClusters, _locationId, std::move(done));
    }));
    process->AddSyncAction(Bind(this, &LocationArtScene::Deactivate));
    return process;
}

// Checks the fields set in the scene and looks up the components behind them. A missing object,
// camera or bounds throws an error that names the field and the scene; the split mode controller
// may be absent.
void LocationArtScene::FindParts() {
    const auto need = [this](const Ref<SceneObject>& object, const char* field) {
        if (!object) throw Base::Error(Format("'{0}' field is not assigned in art scene '{1}'", field, _sceneName));
    };
    need(_cutsceneCameraObject, "cutsceneCameraObject");
    need(_roomsRoot, "roomsRoot");
    need(_charsRoot, "charsRoot");
    need(_cameraBoundsObject, "cameraBoundsObject");
    const auto missing = [this](const char* component, const char* field) {
        return Base::Error(Format("{0} component not found in {1} of scene '{2}'", component, field, _sceneName));
    };
    _cutsceneCamera = _cutsceneCameraObject->Find<Camera>();
    if (!_cutsceneCamera) throw missing("Camera", "cutsceneCameraObject");
    // Adds bits 9 and 14 (512 + 16384 = 16896) to the mask and keeps the layers the camera already
    // draws.
    _cutsceneCamera->settings.layers |= 1u << SCENE_DECOR_LAYER | 1u << SCENE_DOOR_LAYER;
    _cameraBounds = _cameraBoundsObject->Find<Game::CameraBounds>();
    if (!_cameraBounds) throw missing("CameraBounds", "cameraBoundsObject");
    _splitModeController = _cutsceneCameraObject->Find<SplitModeController>();
    const CurtainController* curtain = CurtainController::TryGet();
    Image* separator = curtain ? curtain->GetSeparator() : nullptr;
    // Split mode needs both its controller and the curtain's separator; if one is absent,
    // FindParts goes on without it.
    if (_splitModeController && separator) _splitModeController->Initialize(*_cutsceneCamera, *separator);
}

void LocationArtScene::UnloadSceneDecorController() {
    if (auto* decors = SceneDecorController::TryGet()) decors->UnloadLocation(_locationId);
}

void LocationArtScene::LoadPreviewScenes(const SceneDecorController::Skins& skins, Done onDone) {
    SceneDecorController::Get().SetSceneDecors(skins, std::move(onDone));
}

void LocationArtScene::ActivateMainRoots() {
    _roomsRoot->SetActive(true);
    _charsRoot->SetActive(true);
}

void LocationArtScene::Deactivate() {
    if (const Scene* scene = Scenes::Find(_sceneName))
        for (SceneObject* root : scene->Roots()) root->SetActive(false);
}

void LocationArtScene::StopTrackingSplitModeController() {
    if (_splitModeController) _splitModeController->StopTracking();
}

LocationArtScene::ProcessRef LocationArtScene::Dispose() {
    _cutsceneCamera = nullptr;
    _cameraBounds = nullptr;
    _locationId = 0;
    if (_splitModeController) _splitModeController->Dispose();
    _splitModeController = nullptr;
    // The component goes away with its scene, so the process carries the name itself.
    const std::string name = std::exchange(_sceneName, {});
    if (!Scenes::IsLoaded(name)) return Core::ProcessFactory::CreateEmpty();
    auto process = std::make_shared<SerialProcess>();
    process->AddAsyncOperation([name] { return Scenes::Unload(name); });
    process->AddAsyncOperation(&Assets::ReleaseUnused);
    return process;
}

// The storage.

void LocationArtSceneStorage::ProvideArtScene(int locationId, Base::Action<> onDone) {
    GetArtSceneProvidingProcess(locationId)->Execute(std::move(onDone));
}

LocationArtSceneStorage::ProcessRef LocationArtSceneStorage::GetArtSceneProvidingProcess(int locationId) {
    // An entry stays until Dispose, so a second visit has nothing to load.
    if (_artScenesByLocationId.contains(locationId)) return Core::ProcessFactory::CreateEmpty();
    auto process = std::make_shared<SerialProcess>();
    // The weights add up to 40: 13 for the bundles, 7 for the scene, 0 for the registration and 20
    // for the preparation, which so counts as much as all the rest.
    process
        ->AddAsyncAction(
            Bind(this, [this, locationId](Base::Action<> done) { PreloadAssets(locationId, std::move(done)); }))
        .SetWeight(13);
    process
        ->AddLazyItem([locationId]() -> ProcessRef {
            // Asked when its turn comes, not when the process is built: the scene may be loaded by
            // then.
            const std::string name = LocationArtScene::GetSceneName(locationId);
            if (Scenes::IsLoaded(name)) return Core::ProcessFactory::CreateEmpty();
            return Core::ProcessFactory::FromAsyncOperation([name] { return Scenes::LoadAdditive(name); });
        })
        .SetWeight(7);
    process->AddSyncAction(Bind(this, [this, locationId] { Register(locationId); })).SetWeight(0);
    // Lazy because GetArtScene throws until Register has run.
    process->AddLazyItem([this, locationId] { return GetArtScene(locationId).CreateInitProcess(); }).SetWeight(20);
    return process;
}

void LocationArtSceneStorage::PreloadAssets(int locationId, Base::Action<> onDone) {
    const LocationLibItem* location = LocationLibrary::Get().GetItem(locationId);
    if (!location || !location->AssetBundle()) throw Base::Error(Format("the location {0} has no bundle", locationId));
    // A set, since rooms may share a bundle with each other or with the place, and it should be
    // opened once.
    std::set<const Core::BundleLibItem*> items{location->AssetBundle()};
    for (const RoomLibItem& room : RoomLibrary::Get().EnumerateItems())
        if (room.location == locationId && room.GetInitialBundle()) items.insert(room.GetInitialBundle());
    const auto process = std::make_shared<Core::ParallelProcess>();
    for (const Core::BundleLibItem* item : items)
        process->AddAsyncAction(Bind(this, [this, item, locationId](Base::Action<> done) {
            PlaceBundles::Get().OpenSurely(*item, Bind(this, [=, this](const PlaceBundles::BundleRef& bundle) {
                // The reference is kept until Dispose. Only then is the step done, so the scene is
                // not loaded before its bundles are here.
                _bundles[locationId].push_back(bundle);
                done();
            }));
        }));
    process->Execute(std::move(onDone));
}

// The scene must be loaded already. The first root with the component wins, and a scene without
// one throws.
void LocationArtSceneStorage::Register(int locationId) {
    const std::string name = LocationArtScene::GetSceneName(locationId);
    for (const SceneObject* root : Scenes::Find(name)->Roots())
        if (auto* artScene = root->Find<LocationArtScene>()) {
            artScene->SetLocationId(locationId);
            _artScenesByLocationId[locationId] = *artScene;
            return;
        }
    throw Base::Error("LocationArtScene component not found in loaded scene: " + name);
}

LocationArtScene& LocationArtSceneStorage::GetArtScene(int locationId) const {
    const auto found = _artScenesByLocationId.find(locationId);
    if (found == _artScenesByLocationId.end()) throw Base::Error(Format("no art scene of location {0}", locationId));
    return *found->second;
}

void LocationArtSceneStorage::FreeUnused(int locationId) {
    // Each bundle is asked again until it answers false. A place without bundles gets an empty
    // list here and nothing is released.
    for (const PlaceBundles::BundleRef& bundle : _bundles[locationId])
        while (bundle->ReleaseUnused()) {
        }
}

LocationArtSceneStorage::ProcessRef LocationArtSceneStorage::Dispose() {
    auto process = std::make_shared<SerialProcess>();
    // The map is emptied as soon as the process is built, so GetArtScene throws from then on, even
    // before the process runs. Each item checks its scene again at its turn, as it may have gone.
    for (const auto& [location, artScene] : std::exchange(_artScenesByLocationId, {}))
        process->AddLazyItem([artScene]() -> ProcessRef {
            return artScene ? artScene->Dispose() : Core::ProcessFactory::CreateEmpty();
        });
    // The bundles move into the last step, to be let go after the scenes that use them.
    process->AddSyncAction([bundles = std::exchange(_bundles, {})]() mutable { bundles.clear(); });
    return process;
}

} // namespace Quillmont::Game

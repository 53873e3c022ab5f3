#pragma once
#include "core/process/Process.h"
#include "game/meta/home/CameraBounds.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/meta/story/SplitModeController.h"

namespace Quillmont::Game {

/// On a root of a place's scene: knows its parts. All roots are switched off while the place is not visited.
class LocationArtScene final : public Platform::Component {
    COMPONENT(LocationArtScene)
public:
    using Done = Base::Action<>;
    using ProcessRef = std::shared_ptr<Core::Process>;
    static constexpr int SCENE_DECOR_LAYER = 9, SCENE_DOOR_LAYER = 14;

    static std::string GetSceneName(int locationId) { return "location_" + std::to_string(locationId); }
    void SetLocationId(int id);
    int LocationId() const { return _locationId; }
    const std::string& SceneName() const { return _sceneName; }

    ProcessRef CreateInitProcess();
    ProcessRef LoadSceneDecorController() { return SceneDecorController::Get().LoadLocation(*_roomsRoot, _locationId); }
    void UnloadSceneDecorController();
    void LoadPreviewScenes(const SceneDecorController::Skins& skins, Done onDone);

    void ActivateMainRoots();
    void Deactivate();
    void SetCutsceneCameraActive(bool isActive) { _cutsceneCameraObject->SetActive(isActive); }
    void StopTrackingSplitModeController();

    Platform::SceneObject& CharactersRoot() const { return *_charsRoot; }
    Platform::SceneObject& CutsceneCameraObject() const { return *_cutsceneCameraObject; }
    Platform::Camera& CutsceneCamera() const { return *_cutsceneCamera; }
    Game::CameraBounds& CameraBounds() const { return *_cameraBounds; }

    /// Unloads the scene and frees what it alone has used; the process may outlive this object.
    ProcessRef Dispose();

private:
    void FindParts();

    Platform::Ref<Platform::SceneObject> _roomsRoot, _charsRoot, _cutsceneCameraObject, _cameraBoundsObject;
    DecorClusters _decorClusters;

    int _locationId = 0;
    std::string _sceneName;
    Platform::Ref<Platform::Camera> _cutsceneCamera;
    Platform::Ref<Game::CameraBounds> _cameraBounds;
    Platform::Ref<SplitModeController> _splitModeController;
};

/// The scenes of all places that were visited.
class LocationArtSceneStorage final : public Base::Trackable {
public:
    using ProcessRef = std::shared_ptr<Core::Process>;

    void ProvideArtScene(int locationId, Base::Action<> onDone);
    ProcessRef GetArtSceneProvidingProcess(int locationId); ///< empty when it is there
    LocationArtScene& GetArtScene(int locationId) const;    ///< throws when it was not provided
    void FreeUnused(int locationId);                        ///< what was worn out and is replaced by now
    ProcessRef Dispose();

private:
    void PreloadAssets(int locationId, Base::Action<> onDone);
    void Register(int locationId);

    std::map<int, Platform::Ref<LocationArtScene>> _artScenesByLocationId;
    std::map<int, std::vector<PlaceBundles::BundleRef>> _bundles; ///< also those with the states of furniture
};

} // namespace Quillmont::Game

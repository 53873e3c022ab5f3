#pragma once
#include "base/Instance.h"
#include "core/process/ProcessFactory.h"
#include "core/scheduler/Juggler.h"
#include "game/meta/home/DecorBubbles.h"
#include "game/meta/home/SceneDecor.h"
#include "platform/input/Input.h"
#include <set>

namespace Quillmont::Game {

class QuestLibItem;

/// Owns all places for furniture: finds them in a place's scene, shows in each what the player's record says, and hears
/// when a finger rests on one of them.
class SceneDecorController final : public Base::Instance<SceneDecorController>,
                                   public Base::Trackable,
                                   private Core::IAnimateHandler {
public:
    using Done = Base::Action<>;
    using Decors = std::vector<SceneDecor*>;
    using Skins = std::vector<const DecorSkinLibItem*>;

    SceneDecorController();
    ~SceneDecorController() { Dispose(); }
    void Dispose();

    /// A bundle was missing when something was to be shown.
    inline static bool HasErrorOnRestoreDecor = false;
    /// Old records may have completed it without clearing anything away.
    static void AddTrashQuestToFix(const QuestLibItem& quest);

    Base::Event<SceneDecor&> OnDecorSwitch; ///< a finger rested on it long enough

    /// Once for each scene. It ends when everything could be shown; until then the player is asked to look after the
    /// connection.
    void InitLocation(const Platform::SceneObject& roomsRoot, const DecorClusters& clusters, int locationId,
                      Done onDone);
    /// For each visit; the process shows what has changed meanwhile.
    std::shared_ptr<Core::Process> LoadLocation(Platform::SceneObject& roomsRoot, int locationId);
    void UnloadLocation(int locationId);
    void Activate();
    void Deactivate();

    SceneDecor* FindDecor(const DecorLibItem* item) const;
    SceneDecor* FindDecor(std::string_view scenePath) const;
    const Decors& CurrentDecors() const { return _currentSceneDecors; }
    bool IsHubLocation() const;
    static bool IsHubLocation(int locationId);
    void AddNeedRestoreDecors(const DecorLibItem& item);
    void UpdateDecorStates(); ///< after cutscenes
    void SetSceneDecors(const Skins& skins, Done onDone);
    void RestoreDecors(Done onDone); ///< for developers: as if nothing had ever been chosen

    bool CameraInAction() const { return _cameraInMovement || _cameraInZoom; }
    void SetCameraInAction(bool isInAction) { _cameraInMovement = _cameraInZoom = isInAction; }
    void BlockSelector(bool isBlocked) { _isSelectorBlocked = isBlocked; }

    DecorBubbles& Bubbles() { return _bubbles; }
    void ShowBubbles(bool initial) { _bubbles.Show(initial); }
    void HideBubbles() { _bubbles.Hide(); }

private:
    Decors& GetSceneDecors(int locationId, const Platform::SceneObject* roomsRoot);
    static void FixUserSave();
    static std::shared_ptr<Core::Process> CreateRestoreProcess(const Decors& decors);
    static void CheckBundlesError(const Decors& decors, Done onDone);
    void CheckLockRooms();

    void OnCameraMoveBegin(float glide);
    void HandleDecorPointerDown(SceneDecor& decor, const Platform::PointerEvent& event);
    void HandleDecorPointerUp(SceneDecor&, const Platform::PointerEvent&) { ClearPendingDecor(true); }
    void AdvanceTime(float dt) override;
    void TryChangeDecor();
    void TryShowDecorSelector();
    void ClearPendingDecor(bool force);
    void HideDecorSelector(bool force);

    float _beginMovementThreshold, _decorMoveThreshold, _decorDetectTime, _decorActivationTime;
    std::map<int, Decors> _sceneDecorSetsByLocationId;
    Platform::Ref<Platform::SceneObject> _currentRoomsRoot;
    Decors _currentSceneDecors;
    int _currentLocationId = 0;
    std::set<int> _lockedRooms; ///< those that were tinted
    std::vector<const DecorLibItem*> _needRestoreDecors;
    bool _isSaveFixed = false, _isActive = false;

    bool _cameraInMovement = false, _cameraInZoom = false;
    Platform::Ref<SceneDecor> _pendingDecor;
    float _decorPointerHandleTime = 0;
    bool _isSelectorExists = false, _isSelectorBlocked = false;
    Platform::Vec2 _lastPressPos;
    std::vector<Base::Subscription> _listening;

    DecorBubbles _bubbles;
};

} // namespace Quillmont::Game

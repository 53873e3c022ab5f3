#pragma once
#include "game/meta/MainScreenHelper.h"
#include "game/meta/home/LocationArtScene.h"
#include "game/meta/home/LocationPreviews.h"
#include "game/meta/home/StillBehindWindows.h"
#include "game/people/NpcsStorage.h"
#include "platform/animation/TimelinePlayer.h"

namespace Quillmont::Game {

/// The places of the story. A visit shows one of them with its people; scenes stay loaded for the next one.
class LocationScreen final : public BaseScreen,
                             public IMainScreen,
                             public IHandlingNpcOwner,
                             public Base::Instance<LocationScreen> {
public:
    using Done = Base::Action<>;
    using OnChosen = Base::Action<std::string>;

    LocationScreen();
    ~LocationScreen() override;

    int PlaceId() const override { return _targetLocationId; }
    int CurrentLocationId() const { return _currentArtScene ? _currentArtScene->LocationId() : 0; }
    const LocationArtScene* CurrentArtScene() const { return _currentArtScene.TryGet(); }
    /// By its name: "Idle", "EditDecor" ...
    const std::string& GetCurrentState() const;

    /// Puts people and camera where they are while nothing happens. Without `ignoreNotWorking` it stops as soon as the
    /// screen does not work.
    void SetIdleState(bool ignoreNotWorking, bool showMainNpc, bool enableCameraAndNpcs, Done onDone);

    // The two cameras: the player's, and that of cutscenes, which also says where to look.

    void EnableSceneCamera();
    void DisableSceneCamera();
    void StopTrackingCurrentSplitModeController();
    void SetCutsceneCameraToDecor(const SceneDecor& decor);
    void LookAtDecor(const SceneDecor& decor); ///< above the strip of its looks, until the camera looks back

    // Changing what stands here.

    void EditDecor(SceneDecor& decor, bool fromBubble, Done onDone);
    /// The camera goes there first; nothing can be touched meanwhile.
    void GoAndEditDecor(SceneDecor& decor, Done onDone);
    /// Calls back with the name of the variant, never before it has returned.
    void SetupQuestDecor(SceneDecor& decor, OnChosen onSelectDone, Done onSelectAborted, const QuestLibItem* hubQuest);
    void SwitchToDefaultState();
    void SwitchToEditDecorState();
    void ShowQuestPopupPanel(int questId); ///< however it is answered, the player looks around again

    /// Shown first when the player comes back after buying it.
    void SetAfterBuyDecor(const DecorSkinLibItem& skin) { _afterBuyDecor = &skin; }

    void OnNpcTaken(int npcId) override;
    void OnNpcReturned(int npcId) override;

private:
    using HandlerRef = NpcsStorage::HandlerRef;
    using Guest = QuestChapterLibItem::GuestCharacter;
    struct Pose {
        Platform::Vec3 position, angles;
    };

    void PerformInit(Done onDone) override;
    void PerformLoad(const ScreenParams& params, Done onDone) override;
    void PerformBeginDisplaying() override {}
    void PerformBeginWork() override;
    void PerformEndWork() override;
    void PerformEndDisplaying() override {}
    void PerformUnload() override;
    std::shared_ptr<Core::Process> PerformDispose() override;

    bool HasCache() const { return _targetLocationId == _previousLocationId; }
    void TakeParams(const LocationScreenParamsForLoad& params);
    bool MayIdle() const;
    void TakeArtScene();
    void LoadPreviews(Done onDone); ///< what the visit is about and does not stand here yet
    void ListenToStory();
    void SetupDecorDropGet();
    void ReturnFromDecorDrop();

    // People.
    void LoadNpcsStorage(Done onDone);
    void LoadNpcs(Done onDone);
    std::vector<const NpcLibItem*> ListPeople();
    void LoadNpc(const NpcLibItem& npc, Done onDone);
    void LoadCharacter(const HandlerRef& handler, const NpcLibItem& npc, Done onDone);
    void LiftByShoes(const SceneCharacter& character, int npcId);
    Platform::Vec3 LiftOf(int npcId) const;
    void Remember(const SceneCharacter& character, const Platform::Transform& place);
    void TryUseNpcCache();
    void PutBack(SceneCharacter& character) const;
    void PlayDuring(Done onDone);
    void ShowMainNpc(Done onDone);
    HandlerRef FindHandler(int npcId) const;
    void OnQuestComplete();
    void RemoveCharacter(int npcId);

    // Where the camera looks first.
    void UpdateMainCamProperties(Done onDone);
    void SetCamProperties(const std::shared_ptr<Platform::Timeline>& timeline);
    void TryMoveCameraToPreviewDecor();
    const SceneDecor* FindPreviewTarget() const;

    Platform::Ref<Platform::Camera> _mainCamera;
    int _targetLocationId = 0, _previousLocationId = 0;
    bool _isCalledFromQuest = false, _returningToScreen = false, _activateIdleState = false;
    LocationArtSceneStorage _artSceneStorage;
    Platform::Ref<LocationArtScene> _currentArtScene;
    MainScreenHelper _mainScreenHelper;

    std::vector<HandlerRef> _npcHandlers;
    std::vector<Guest> _guestCharacters;
    std::map<int, Pose> _characterInfoCache; ///< where people came to rest in this place
    std::map<int, std::pair<Platform::Ref<Platform::Transform>, Platform::Vec3>> _savedCharacterPositions;
    Platform::Ref<Platform::TimelinePlayer> _startCamDirector;

    std::shared_ptr<const PreviewDecors> _decorsForPreview;
    const DecorSkinLibItem* _decorDropGet = nullptr;
    std::shared_ptr<const BPEventDecor> _bpEventDecor;
    const DecorSkinLibItem* _afterBuyDecor = nullptr;

    std::unique_ptr<StillBehindWindows> _still;
    Base::Subscription _completedQuests;
};

} // namespace Quillmont::Game

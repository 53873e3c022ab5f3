#pragma once
#include "game/meta/MainScreenHelper.h"
#include "game/meta/home/PlaceBundles.h"
#include "game/meta/home/SkinsPanel.h"
#include "game/meta/home/StillBehindWindows.h"
#include "game/people/NpcRotator.h"
#include "game/people/NpcsStorage.h"
#include "game/shell/BaseScreenWithScene.h"

namespace Quillmont::Game {

/// What stands in a dressing room. It lies beside the canvas of the game, so that no camera sees both.
class DressingScreenScene final : public BaseScreenScene {
    COMPONENT(DressingScreenScene)
public:
    /// Where somebody stands, by how the screen is held; in units of the canvas, from its middle.
    struct Place {
        float characterScale = 1; ///< units in a metre
        Platform::Vec2 characterPosition;
        float roomScale = 1;
        Platform::Vec2 roomPosition;
        /// While something is chosen from the strip the camera steps back by this factor and looks down so far.
        float stepBack = 1, lookDown = 0;
        void Fields(Platform::RecordFields& f);
    };
    const Place& CurrentPlace() const;
    void LayOut(); ///< whoever stands here looks alike on every screen
    /// In the wardrobe one is seen from head to foot, in the mirror the face; what is behind stays as large as it is.
    void Frame(const SceneCharacter& person, DressingType dressingType);
    /// While something is chosen, so that the strip hides neither shoes nor anything else.
    Platform::Sequence& StepBack(bool isChoosing);

    Platform::Ref<Platform::Canvas> uiCanvas;
    Platform::Ref<Platform::Camera> uiCamera, mainCamera;
    Platform::Ref<Platform::SceneObject> background;
    Platform::Ref<Platform::Transform> room; ///< of the background; its origin lies under the feet
    Platform::Ref<Platform::UiRect> charPoint;
    Platform::Ref<Ui::ClickDragHandler> characterClickDragHandler;

private:
    void OnAwake() override;
    void OnDisabled() override { _stepBack.Kill(); }

    Place _vertical, _horizontal;
    Platform::Vec3 _backgroundInitScale;
    float _zoom = 1;
    Platform::Sequence _stepBack;
};

/// Somebody alone in front of the player, who turns them, tries on what they own and keeps what they like. What was not
/// kept is taken off when the choice ends.
class DressingScreen : public BaseScreenWithScene, public IMainScreen, public IHandlingNpcOwner {
public:
    using Done = Base::Action<>;

    /// The one that is shown; null elsewhere.
    static DressingScreen* Current();

    Game::DressingType DressingType() const { return _dressingType; }
    Game::MainScreenType MainScreenType() const { return MainScreenTypeUtil::FromDressingType(_dressingType); }
    int PlaceId() const override { return _npcLibItem ? _npcLibItem->id : 0; }
    const Game::NpcLibItem* NpcLibItem() const { return _npcLibItem; }
    SceneCharacter* Character() const { return _characterHandler ? _characterHandler->Character() : nullptr; }
    /// There is something to choose for this person.
    bool CanShowSelection() const;

    // What quests do here.

    /// Puts their skins on, or lets the player choose one.
    void ShowQuestItems(const QuestLibItem& quest, Done onCompleteQuest);
    void PreInstantiateSkin(const NpcSkinLibItem& skin, Done onDone);
    void SetSkinFromRestore(const NpcSkinLibItem& skin);
    void ShowBodyPartAnimation(const NpcBodyPartLibItem& part, Done onDone);
    void CharacterPlayDefaultEmotion();
    void CharacterPlayIdleEmotion();

    void OnNpcTaken(int npcId) override;
    void OnNpcReturned(int npcId) override;

protected:
    explicit DressingScreen(Game::DressingType dressingType);

    virtual void OnSkinTried() {}
    virtual std::string GetIdleEmotion() const = 0;

private:
    void OpenBundle(Done onDone) override;
    void OnSceneInitialized(BaseScreenScene& scene) override;
    void PerformLoad(const ScreenParams& params, Done onDone) override;
    void PerformBeginDisplaying() override { SetSeen(true); }
    void PerformBeginWork() override;
    void PerformEndWork() override;
    void PerformEndDisplaying() override {}
    void PerformUnload() override;
    std::shared_ptr<Core::Process> PerformDispose() override;

    void SetSceneActive(bool isActive);
    void LayOut();
    void SetUpCamera();
    void OnCharacterAndCameraReady(); ///< whichever was the last
    void SetSeen(bool isSeen);
    void PrepareCharacter(Done onDone);
    void LogOpening() const;

    void Attach();
    void Detach();
    void HoldTurnButton(bool isLeft, bool isHeld);
    void RestoreRotation();
    void OnCharacterTap(const Ui::ClickDragHandler::ClickEventData& click);
    bool IsDressingTap(const Ui::ClickDragHandler::ClickEventData& click) const;
    void OnSelectionClick();
    void OnSelectionEndClick();
    void OnBodyPartClick(int bodyPartId);
    void OnClick_SkinPanelItem(SkinPanelItem& item, Done onDone);
    void OnAccept_SkinPanelItem(SkinPanelItem& item);
    void OnAccepted(const NpcSkinLibItem& skin);

    void SetSkinDrop();
    void ShowPartsPanel();
    void ShowSkins(const Base::Action<SkinsPanel&>& load);
    void HideSkinsPanel(Done onDone = nullptr);
    void HidePanels();
    void ReturnFromSkinDrop();

    const Game::DressingType _dressingType;
    PlaceBundles::BundleRef _bundle;
    Platform::Ref<DressingScreenScene> _scene;

    bool _isCalledFromQuest = false, _isEnteredManually = false, _returningToScreen = false;
    const NpcSkinLibItem* _skinDropGet = nullptr; ///< just won, to be put on
    MainScreenHelper _mainScreenHelper;

    const Game::NpcLibItem* _npcLibItem = nullptr;
    NpcsStorage::HandlerRef _characterHandler;
    std::unique_ptr<NpcRotator> _npcRotator;
    std::array<bool, 2> _heldTurnButtons{}; ///< the right one first
    bool _cameraIsSet = false, _gotCharacter = false, _npcTaken = false;
    Done _onCompleteQuest; ///< when a quest's choice is made

    std::vector<Base::Subscription> _listening; ///< while the player is here
    std::unique_ptr<StillBehindWindows> _still; ///< then, too
    Base::Subscription _screenChanged;
};

/// Clothes, from head to foot.
class WardrobeScreen final : public DressingScreen {
public:
    WardrobeScreen() : DressingScreen(Game::DressingType::Wardrobe) {}

private:
    std::string GetIdleEmotion() const override;
    void OnSkinTried() override;
};

/// Hair and face, from near.
class MakeupScreen final : public DressingScreen {
public:
    MakeupScreen() : DressingScreen(Game::DressingType::Makeup) {}

private:
    std::string GetIdleEmotion() const override { return "idle_makeup"; }
};

} // namespace Quillmont::Game

#pragma once
#include "base/Instance.h"
#include "core/process/ParallelProcess.h"
#include "core/scheduler/Juggler.h"
#include "game/ui/HomeChain.h"
#include "game/ui/HudOverlays.h"
#include "game/ui/hud/HudPanels.h"
#include "platform/draw/Camera.h"
#include "ui/framework/panels/Panel.h"
#include "ui/framework/windows/BaseWindow.h"
#include <deque>

namespace Quillmont::Game {

enum class MainScreenType : std::int32_t;
class MenuPanel;
class ReminderPanelsController;
class SidePanelItem;

/// The HUD of the main screens and of levels: which of its panels are seen follows the UI state, and the windows and
/// overlays that cover them. There is one from the start of the game to its end or restart.
class GameUIController final : public Base::Instance<GameUIController>,
                               public Base::Trackable,
                               private Core::IUpdateHandler {
public:
    using Done = Base::Action<>;

    enum class UIState : std::int32_t {
        Empty = 0,
        Main = 1,
        EditSkin = 2,   ///< decor or a person is being changed
        SelectSkin = 3, ///< one of several looks is being chosen
        Level = 4,
        DecorPreview = 5,
    };
    /// How a main screen was reached.
    enum class ScreenEnterType : std::int32_t {
        NotEnter = 0, ///< it was there all the time
        Enter = 1,
        Return = 2, ///< from a preview, or from what was won there
    };

    GameUIController(Platform::Camera& gameCamera, Platform::Camera& uiCamera, Platform::Camera& uiCharacterCamera,
                     Platform::UiRect& uiLowerLayer, Platform::UiRect& uiUpperLayer);
    ~GameUIController();

    /// Starts and stops to listen to its buttons, to windows and to the back key.
    void Activate();
    void Deactivate();

    // What the screens switch.

    UIState State() const { return _state; }
    void SwitchToEmpty();
    void SwitchToMain(ScreenEnterType screenEnterType);
    void SwitchToEditSkin(bool editHub);
    void SwitchToSelectSkin(bool allowQuit, bool fromHub);
    void SwitchToLevel(bool withMegaBoost);
    void SwitchToDecorPreview(const std::string& title);

    /// What comes by itself before the HUD when the player comes home.
    HomeChain& Chain() { return _chain; }
    /// Raised for each current quest when the HUD has come, with the quest's id.
    Base::Event<int> OnWindowsChainEnd;

    // The panels.

    /// Null while there is no HUD, or while the feature that it belongs to is missing.
    template<class Panel>
    static Panel* Find() {
        return TryGet() ? TryGet()->_panels.Find<Panel>() : nullptr;
    }
    HudPanels& Panels() { return _panels; }
    ReminderPanelsController& Reminders() { return *_reminders; }

    /// Forced, it comes at once, and no window or lesson begins.
    void ShowMainUI(ScreenEnterType screenEnterType, bool forced);
    /// Parts of the main HUD that stay when they are left out.
    enum EPart : unsigned {
        MENU = 1,
        CURRENCY = 2,
        LIVES = 4,
        SETTINGS = 8,
        LEVEL_START = 16,
        QUEST = 32,
        ALL_PARTS = 63,
    };
    void HideMainUI(unsigned parts = ALL_PARTS);
    void ShowHubCurrencyPanel(bool buyDecor, Done onDone = nullptr);

    void TryShowSelectionPanel(Done onDone);
    bool CanShowSelectionPanel() const;
    void SetLockShowSelectionPanel(bool isLocked) { _lockShowSelectionPanel = isLocked; }

    void SetSelectedSceneType(MainScreenType type);
    /// While a main screen loads, the menu leads nowhere.
    void LockScreensButtons();
    void UnlockScreensButtons();

    Platform::Camera& UICamera() const { return *_uiCamera; }
    Platform::UiRect& UILowerLayer() const { return *_uiLowerLayer; }
    Platform::UiRect& UIUpperLayer() const { return *_uiUpperLayer; }
    bool ShowTapEffect = false;

    /// Touches of the whole user interface.
    static bool EventSystemActive();
    static void EnableEventSystem() { SetEventSystemActive(true); }
    static void DisableEventSystem() { SetEventSystemActive(false); }

    // Overlays: above everything else, and the HUD makes way for them.

    /// `ShowOverlay<WinStreakOverlay>()` makes it from the template of its name unless it is there, hands the arguments
    /// to its `Load` and shows it.
    template<class O, class... Args>
    O& ShowOverlay(Args&&... args) {
        O& overlay = _overlays.Provide<O>();
        if constexpr (requires { overlay.Load(std::forward<Args>(args)...); })
            overlay.Load(std::forward<Args>(args)...);
        Show(overlay);
        return overlay;
    }
    /// Made, but not shown yet, so that it comes without a hitch.
    template<class O>
    void PrepareOverlay() {
        _overlays.Provide<O>();
    }
    bool HasActiveOverlays() const { return _overlays.IsAnyShown(); }
    /// One after another: a second reward waits until the first has gone.
    void ShowReward(Reward reward);
    /// What the player has got for a chapter, or without a title for a part of one.
    void ShowQuestRewardOverlay(const Drops& drops, Done onDone, Reward::DropManagement dropManagement,
                                const std::string& chapterTitle);
    void ShowStickerOverlay(UIDrop::Data sticker, Done onDone);
    void PrepareRewardOverlay(Done onDone);
    /// A heart that was bought flies to its counter.
    void ShowLivesBuy();
    /// How to get what the player lacks. `from` names the caller for the log.
    void ShowMetaTutorialOverlay(bool fromQuest, const std::string& from);
    void ShowHubTutorialOverlay(const std::string& from);
    void ShowSmthLoadingOverlay();
    void HideSmthLoadingOverlay(Done onDone); ///< at once when it is not shown

    /// A panel that the back key closes.
    void ShowOverlayPanel(Ui::OverlayPanel& panel);

    // Buttons.

    /// The window from which the current level begins; without lives, or after the last level, another one. `from`
    /// names the caller for the log.
    void TryShowLevelStartWindow(const std::string& from, bool useQueue, Done onClose);

private:
    void Update() override;
    void OnEscape();

    struct ButtonRow;
    static const ButtonRow BUTTONS[];
    void AttachListeners();
    void DetachListeners();
    void TryOfferRunner(std::uint32_t levelOrder);
    void OnPlayLevelClicked(Ui::BaseButton&);
    void OnMapClicked(Ui::BaseButton&);
    void OnHomeClicked(Ui::BaseButton&);
    void OnQuestPanelClick(Ui::BaseButton&);
    void OnLivesPanelClick(Ui::BaseButton&);
    void OnHardCurrencyPanelClick(Ui::BaseButton&);
    void OnSettingsPanelClick(Ui::BaseButton&);
    void OnSideItemAppeared(SidePanelItem& item);

    void WindowOpeningHandler(Ui::BaseWindow&);
    void AllWindowsClosedHandler();
    void Show(Ui::Overlay& overlay);
    void OnOverlayEnded();
    /// As the UI state wants it, when nothing covers it any more.
    void RestoreUi();

    void RegisterReceivers();
    void Switch(UIState state);
    void ShowEditSkinUI(bool editHub);
    void ShowSelectSkinUI(bool fromHub);
    void HideDecorPreviewPanels();
    void RunShow(bool forced);
    void OnShown(bool forced);
    static void SetEventSystemActive(bool isActive);

    Platform::Ref<Platform::Camera> _gameCamera, _uiCamera, _uiCharacterCamera;
    Platform::Ref<Platform::UiRect> _uiLowerLayer, _uiUpperLayer;
    Platform::Ref<Platform::SceneObject> _eventSystem, _boughtHeart;
    HudPanels _panels;
    HudOverlays _overlays;
    std::unique_ptr<ReminderPanelsController> _reminders;
    std::deque<Reward> _rewards; ///< that wait for their turn
    std::vector<Platform::Ref<Ui::OverlayPanel>> _activeOverlayPanels;
    HomeChain _chain;
    UIState _state = UIState::Empty;
    bool _isActive = false;
    bool _hasActiveWindows = false;
    bool _hubSkins = false; ///< what is edited or chosen belongs to the hub
    bool _lockShowSelectionPanel = false;
    std::shared_ptr<Core::ParallelProcess> _showMainUIProcess;
    std::vector<Base::Subscription> _listening;
};

} // namespace Quillmont::Game

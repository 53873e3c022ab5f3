/*
 * Decides which HUD panels are seen, from the UI state, from whether windows are open and from
 * whether an overlay is shown. Each switch stores the state first and then hides or shows panels,
 * for edits and choices after a short delay. ShowMainUI collects panels in a parallel process,
 * lets the home chain or a piece of news go first where there is one, and RunShow then starts it;
 * OnShown follows up with quests and lessons. Windows and overlays can hide the HUD, and when the
 * last has gone, RestoreUi brings back what the state asks for. Rewards that arrive during another
 * one wait in a queue.
 */
#include "game/ui/GameUIController.h"
#include "core/logging/Debug.h"
#include "game/player/ILessons.h"
#include "game/player/Player.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/ITestMachine.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/friends/FriendsFeedPanel.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/hud/MainPanels.h"
#include "game/ui/hud/MenuPanel.h"
#include "game/ui/hud/Reminders.h"
#include "game/ui/quests/QuestWindow.h"
#include "game/ui/tutorials/TutorialOverlays.h"
#include "platform/input/Input.h"
#include "platform/scene/EnumNames.h"
#include "platform/scene/Scene.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Ui::DOVirtualDbg;

namespace {

/// Before what is edited gets its own buttons, those of the place have gone.
constexpr float SWITCH_DELAY = 0.2f;

/// The counters have come to show all that the player has. Of this they are to hear when it lands.
void HoldBack(const Drops& drops) {
    // While a drop or a price is still under way, nothing is taken off the counters.
    if (!Player::Get().Drop->OpenTransactions().empty() || !Player::Get().Price->OpenTransactions().empty()) return;
    // A drop of 50 coins and 1 life is entered as fake drops of -50 and -1, so that the counters
    // can rise again when the reward lands. Only money and lives are treated so; boosts and skins
    // are not.
    Drops less;
    for (const DropItem& money : drops.money) less.money.push_back(DropItem::Money(money.id, -money.value));
    less.lives.value = -drops.lives.value;
    less.ApplyFakeDrops();
}

/// What stands around the home only in some games, or at times.
std::vector<EHudPanel> ListExtraPanels() {
    // The conditions are asked anew on each call, so the list can differ from one ShowMainUI to
    // the next. HideMainUI hides these four whatever parts it is given, and a panel added here has
    // to be added there, too, or it stays over other states.
    std::vector<EHudPanel> panels;
    const auto addIf = [&panels](bool isWanted, EHudPanel panel) {
        if (isWanted) panels.push_back(panel);
    };
    const auto* events = Player::Get().Events;
    const IHomeEvent* collection = IHomeEvents::Get().Event(EHomeEvent::Collection);
    addIf(events && events->BattlePassDecorEvent().IsKnown(), EHudPanel::BPTokenCurrency);
    addIf(ControlLibrary::Client()->locationsEnabled, EHudPanel::Map);
    addIf(collection && collection->IsReadyToShow(), EHudPanel::Collection);
    addIf(FriendsFeedPanel::IsWanted(), EHudPanel::FriendsFeed);
    return panels;
}

} // namespace

GameUIController::GameUIController(Camera& gameCamera, Camera& uiCamera, Camera& uiCharacterCamera,
                                   UiRect& uiLowerLayer, UiRect& uiUpperLayer)
    : _gameCamera(gameCamera),
      _uiCamera(uiCamera),
      _uiCharacterCamera(uiCharacterCamera),
      _uiLowerLayer(uiLowerLayer),
      _uiUpperLayer(uiUpperLayer),
      _eventSystem(Scenes::FindObject("EventSystem")),
      _panels(uiLowerLayer),
      _overlays(uiUpperLayer, Bind(this, &GameUIController::OnOverlayEnded)),
      _reminders(std::make_unique<ReminderPanelsController>(uiLowerLayer)) {
    uiCharacterCamera.SetSize(uiCamera.Size());
    // Needs the panels, which the initializer list has made by now.
    RegisterReceivers();
    if (auto* coins = _panels.Find<HubCurrencyPanel>())
        coins->AddClickListener(Bind(
            this, [this](Ui::BaseButton&) { ShowHubTutorialOverlay("GameUIController:OnHubCurrencyPanelClick"); }));
    Activate();
}

GameUIController::~GameUIController() {
    Deactivate();
    // A process that still waits or runs is ended before the members that its steps use are gone.
    if (_showMainUIProcess) _showMainUIProcess->KillIfIncomplete();
    for (const auto& panel : _activeOverlayPanels)
        if (panel) panel->Dispose();
}

void GameUIController::SetEventSystemActive(bool isActive) {
    // Static, so it may be called before there is a HUD or after it; then it does nothing, and
    // EventSystemActive says false.
    if (TryGet() && Get()._eventSystem) Get()._eventSystem->SetActive(isActive);
}

bool GameUIController::EventSystemActive() { return TryGet() && Get()._eventSystem && Get()._eventSystem->IsActive(); }

/// Where rewards fly to, and prices come from.
void GameUIController::RegisterReceivers() {
    auto* drops = GameHudDropController::TryGet();
    auto* prices = GameHudPriceController::TryGet();
    // One counter serves both ways: money that is won flies to it, and money that is paid starts
    // from it. A missing panel or a missing controller is passed over, and the other registrations
    // still happen.
    const auto money = [&](const CurrencyPanel* panel, int currencyId) {
        if (panel && drops) drops->RegisterMoneyReceiver(currencyId, panel->HUDReceiver());
        if (panel && prices) prices->RegisterMoneyGenerator(currencyId, panel->HUDReceiver());
    };
    money(_panels.Find<SoftCurrencyPanel>(), CurrencyLibrary::SOFT_ID);
    money(_panels.Find<HardCurrencyPanel>(), CurrencyLibrary::HARD_ID);
    money(_panels.Find<HubCurrencyPanel>(), CurrencyLibrary::HUB_ID);
    if (const auto* lives = _panels.Find<LivesPanel>()) {
        if (drops) drops->RegisterReceiver(DropItem::LIVES_DROP, lives->HUDReceiver());
        if (prices) prices->RegisterGenerator(PriceItem::LIVES, lives->HUDReceiver());
    }
    // Boosts have no counter here, so they fly to the button that starts a level, and skins below
    // to the wardrobe's entry in the menu. Neither is registered as a source of prices.
    if (const auto* play = _panels.Find<LevelStartPanel>(); play && drops)
        drops->RegisterReceiver(DropItem::BOOST_DROP, play->Button().GetTransform());
    const auto* menu = _panels.Find<MenuPanel>();
    const MenuPanelElement* wardrobe = menu ? menu->GetElementBySceneType(MainScreenType::Wardrobe) : nullptr;
    if (wardrobe && drops) drops->RegisterReceiver(DropItem::WARDROBE_SKIN, wardrobe->GetTransform());
}

// --- States

void GameUIController::Switch(UIState state) {
    // The state is stored before any panel moves, because delayed calls and RestoreUi go by it and
    // not by what is seen at the moment.
    _state = state;
    Core::Debug::LogFormat("UI state {0} activate", NameOf(state));
}

void GameUIController::SwitchToEmpty() {
    Switch(UIState::Empty);
    HideMainUI();
    _panels.HideLevel();
}

void GameUIController::SwitchToMain(ScreenEnterType screenEnterType) {
    Switch(UIState::Main);
    // Has to be released before ShowMainUI, whose selection step asks CanShowSelectionPanel.
    _lockShowSelectionPanel = false;
    _panels.Hide(EHudPanel::SelectionEnd);
    _panels.Hide(EHudPanel::HubCurrency);
    _panels.HideLevel();
    // What it changes, and whether there is anything, is another matter in each place.
    if (screenEnterType != ScreenEnterType::NotEnter) _panels.Hide(EHudPanel::Selection);
    ShowMainUI(screenEnterType, false);
}

void GameUIController::SwitchToEditSkin(bool editHub) {
    Switch(UIState::EditSkin);
    _hubSkins = editHub;
    // Only the currencies and the panels that belong to no part go. Lives, settings, menu, level
    // start and quest stay where they are, since ShowEditSkinUI wants them as well, and so they
    // don't leave and come back within the delay.
    HideMainUI(CURRENCY);
    // If SwitchToLevel is called within these 0.2 seconds, the state is Level when the call
    // arrives, and the editing buttons don't appear over the level.
    DOVirtualDbg::DelayedCall("GameUIController::SwitchToEditSkin", SWITCH_DELAY, Bind(this, [this, editHub] {
                                  if (_state == UIState::EditSkin) ShowEditSkinUI(editHub); // and not gone on
                              }));
}

void GameUIController::SwitchToSelectSkin(bool allowQuit, bool fromHub) {
    Switch(UIState::SelectSkin);
    _hubSkins = fromHub;
    HideMainUI();
    // The panel that ends the choice is the way out, so without leave to quit nothing is shown
    // after the hiding.
    if (!allowQuit) return;
    DOVirtualDbg::DelayedCall("GameUIController::SwitchToSelectSkin", SWITCH_DELAY, Bind(this, [this, fromHub] {
                                  if (_state == UIState::SelectSkin) ShowSelectSkinUI(fromHub);
                              }));
}

void GameUIController::SwitchToLevel(bool withMegaBoost) {
    Switch(UIState::Level);
    HideMainUI();
    _panels.ShowLevel(withMegaBoost);
}

void GameUIController::SwitchToDecorPreview(const std::string& title) {
    Switch(UIState::DecorPreview);
    // Hides the two preview panels as well, so it has to come before they are shown below.
    HideMainUI();
    _panels.HideLevel();
    _panels.Show(EHudPanel::DecorPreviewBack);
    // The title is set before the panel is shown, so that it doesn't come with an old one. The
    // cast gives null for a missing panel as well as for one without a title.
    if (auto* panel = dynamic_cast<ITitledPanel*>(_panels.At(EHudPanel::DecorPreviewTitle))) panel->SetTitle(title);
    _panels.Show(EHudPanel::DecorPreviewTitle);
}

void GameUIController::HideDecorPreviewPanels() {
    _panels.Hide(EHudPanel::DecorPreviewBack);
    _panels.Hide(EHudPanel::DecorPreviewTitle);
}

// --- What is shown

void GameUIController::HideMainUI(unsigned parts) {
    // A show process that isn't finished could bring panels back after they were hidden here.
    // Ending it also keeps RunShow from starting it later.
    if (_showMainUIProcess) _showMainUIProcess->KillIfIncomplete();
    const auto hide = [&](unsigned part, std::initializer_list<EHudPanel> panels) {
        // Part 0 marks panels that go in any case. For HideMainUI(CURRENCY), parts is 2: CURRENCY
        // gives 2 & 2, so the counters go, while LIVES gives 4 & 2, which is 0, so that panel
        // stays. The default of 63 has every bit set and hides all that is listed.
        if (part == 0 || (parts & part) != 0)
            for (const EHudPanel panel : panels) _panels.Hide(panel);
    };
    hide(LIVES, {EHudPanel::Lives});
    hide(CURRENCY, {EHudPanel::HardCurrency, EHudPanel::SoftCurrency, EHudPanel::HubCurrency});
    hide(SETTINGS, {EHudPanel::Settings});
    hide(0, {EHudPanel::RightSide, EHudPanel::LeftSide});
    hide(LEVEL_START, {EHudPanel::LevelStart});
    hide(0, {EHudPanel::Map});
    hide(QUEST, {EHudPanel::Quest});
    hide(0, {EHudPanel::Selection, EHudPanel::SelectionEnd, EHudPanel::DecorPreviewBack, EHudPanel::DecorPreviewTitle,
             EHudPanel::BPTokenCurrency});
    hide(MENU, {EHudPanel::Menu});
    hide(0, {EHudPanel::Collection, EHudPanel::FriendsFeed});
    _reminders->Hide();
}

void GameUIController::ShowEditSkinUI(bool editHub) {
    // Shown directly and not through the process of ShowMainUI, so neither OnShown nor the home
    // chain follows. The side panels and the selection are left out; the panel that ends the
    // selection stands in for them.
    for (const EHudPanel panel :
         {EHudPanel::Lives, EHudPanel::HardCurrency, EHudPanel::SoftCurrency, EHudPanel::Settings, EHudPanel::Menu,
          EHudPanel::LevelStart, EHudPanel::Quest, EHudPanel::SelectionEnd})
        _panels.Show(panel);
    if (editHub) ShowHubCurrencyPanel(false);
}

void GameUIController::ShowSelectSkinUI(bool fromHub) {
    _panels.Show(EHudPanel::SelectionEnd);
    if (fromHub) ShowHubCurrencyPanel(true);
}

void GameUIController::ShowHubCurrencyPanel(bool buyDecor, Done onDone) {
    const Ui::BasePanel* tokens = _panels.At(EHudPanel::BPTokenCurrency);
    // The place of the hub counter depends on whether the token counter is there. Any state but
    // Shown counts as absent, and the position is set before the panel comes, so that it doesn't
    // jump.
    const bool hasTokens = tokens && tokens->State() == Ui::BasePanel::PanelState::Shown;
    if (auto* panel = _panels.Find<HubCurrencyPanel>()) panel->SetPosition(hasTokens, buyDecor);
    _panels.Show(EHudPanel::HubCurrency, std::move(onDone));
}

bool GameUIController::CanShowSelectionPanel() const {
    return !_lockShowSelectionPanel && IHudGame::Get().CanShowSelection();
}

void GameUIController::TryShowSelectionPanel(Done onDone) {
    // Both branches lead to onDone. The process in ShowMainUI waits for this step, and without the
    // call in the second branch OnShown would never run.
    if (CanShowSelectionPanel()) _panels.Show(EHudPanel::Selection, std::move(onDone));
    else onDone();
}

void GameUIController::ShowMainUI(ScreenEnterType screenEnterType, bool forced) {
    const bool isCovered = _hasActiveWindows || HasActiveOverlays();
    // Only a plain return to view is dropped here. Entering a screen goes on even beneath a
    // window, because the home chain has to be started.
    if (isCovered && !forced && screenEnterType == ScreenEnterType::NotEnter) return; // it comes when they have gone
    // Each call builds a new process, and the one before is ended so that two of them don't show
    // panels and report to OnShown.
    if (_showMainUIProcess) _showMainUIProcess->KillIfIncomplete();
    _showMainUIProcess = std::make_shared<Core::ParallelProcess>();
    // Each panel is a step of its own and reports when it has come. They run side by side, and
    // OnShown follows when the last one has answered.
    const auto add = [this](EHudPanel panel) {
        _showMainUIProcess->AddAsyncAction(
            Bind(this, [this, panel](Done done) { _panels.Show(panel, std::move(done)); }));
    };
    for (const EHudPanel panel :
         {EHudPanel::Lives, EHudPanel::HardCurrency, EHudPanel::SoftCurrency, EHudPanel::Settings, EHudPanel::RightSide,
          EHudPanel::LeftSide, EHudPanel::Quest, EHudPanel::Menu})
        add(panel);
    _showMainUIProcess->AddAsyncAction(Bind(this, &GameUIController::TryShowSelectionPanel));
    add(EHudPanel::LevelStart);
    for (const EHudPanel panel : ListExtraPanels()) add(panel);

    const Done show = Bind(this, [this, forced] { RunShow(forced); });
    const bool hasEntered = screenEnterType != ScreenEnterType::NotEnter;
    auto* windows = Ui::WindowManager::TryGet();
    // Forced, or on entering during a cutscene or without a window manager, the HUD comes at once.
    // Otherwise an entry runs the home chain first, the short one for Return. With NotEnter there
    // is no new chain: if one is already running, the HUD comes straight away, and if not, the
    // decor dialogue may have its say before it.
    if (forced || (hasEntered && (IHudGame::Get().IsCutsceneShowing() || !windows))) show();
    else if (hasEntered)
        windows->BeginWindowChainProcess(_chain.Create(screenEnterType == ScreenEnterType::Return), show);
    else if (windows && windows->HasWindowsChain()) show(); // the way home tells all news in their turn
    else IHomeEvents::Get().ShowNews(EHomeNews::BattlePassDecorDialogue, show);
}

/// Something that covers the HUD may have come in the meantime.
void GameUIController::RunShow(bool forced) {
    // The call can arrive long after ShowMainUI, behind a chain or a dialogue. If HideMainUI has
    // ended the process by then, or an earlier call has started it, it is no longer in Standby and
    // is left alone, so one process runs at most once.
    if (!_isActive || !_showMainUIProcess || _showMainUIProcess->CurrentState() != Core::Process::State::Standby)
        return;
    _showMainUIProcess->Execute(Bind(this, [this, forced] { OnShown(forced); }));
}

void GameUIController::OnShown(bool forced) {
    const QuestController::Quests quests = Player::Get().Quests->CurrentQuests();
    for (const auto& quest : quests) OnWindowsChainEnd.Raise(quest.id);
    // The quest events above are raised for a forced show, too; reminders, lessons and the quest
    // window are not for it.
    if (forced) return;
    _reminders->TryShowDecorReminder();
    using enum TutorialTrigger;
    for (const TutorialTrigger moment :
         {MainSceneEnteredWithCurrentQuestCompletable, MainSceneEnteredWithCurrentQuestNotCompletable,
          MainSceneEnteredWithCurrentQuestCompletableAndAnotherQuestCompleted,
          NotHomeSceneEnteredWithCurrentQuestAndAnotherStepOpen, HomeSceneEnteredWithCurrentQuestAndAnotherStepOpen,
          NotWardrobeSceneEnteredWithCurrentQuestAndAnotherStepOpen,
          WardrobeSceneEnteredWithCurrentQuestAndAnotherStepOpen,
          WardrobeSceneEnteredWithCompletedQuestAndAnotherStepOpen,
          MakeupSceneEnteredWithCompletedQuestAndAnotherStepOpen, MainSceneEnteredWithCompletedQuest,
          MainSceneEnteredWithCurrentLocationIsNotMatchingCurrentQuests, MainSceneEnteredAndBattlePassDecorEventActive,
          LocationScreenEnteredWithDecorSelectionPanelActive})
        ILessons::Get().OnMoment(moment);
    // Asked only after all the moments were reported, since any of them may have begun a lesson,
    // which a quest window would cover.
    if (!ILessons::Get().IsTutorialPlaying()) ITestMachine::Get().OpenWindowQuest();
}

// --- Windows

void GameUIController::WindowOpeningHandler(Ui::BaseWindow&) {
    _hasActiveWindows = true;
    // In the other states the panels stay under the window: a level keeps its own, and a choice or
    // a preview keeps its way out. The flag is set in every state, as ShowMainUI and
    // OnOverlayEnded ask for it.
    if (_state == UIState::Main || _state == UIState::EditSkin) HideMainUI();
}

void GameUIController::AllWindowsClosedHandler() {
    // Cleared before RestoreUi, because ShowMainUI with NotEnter turns back while it is set. If an
    // overlay is still shown, OnOverlayEnded restores the HUD instead.
    _hasActiveWindows = false;
    if (_state != UIState::Empty && !HasActiveOverlays()) RestoreUi();
}

void GameUIController::RestoreUi() {
    // State and scene must agree before anything is shown. In EditSkin, the scene "EditDecor"
    // brings the hub counter along and "Idle" does not; with any other scene no panel comes. The
    // moment at the end is reported in each case.
    const std::string scene = IHudGame::Get().SceneState();
    if (_state == UIState::SelectSkin && _hubSkins) ShowSelectSkinUI(true);
    else if (_state == UIState::EditSkin && scene == "Idle") ShowEditSkinUI(false);
    else if (_state == UIState::EditSkin && scene == "EditDecor") ShowEditSkinUI(true);
    else if (_state == UIState::Main && scene == "Idle") ShowMainUI(ScreenEnterType::NotEnter, false);
    ILessons::Get().OnMoment(TutorialTrigger::EditDecorStateActiveWithNoUI);
}

// --- Overlays

void GameUIController::Show(Ui::Overlay& overlay) {
    // The way out of a choice, and what it costs, stay beneath it: nobody else knows which of them there were.
    if (_state != UIState::SelectSkin && _state != UIState::DecorPreview) HideMainUI();
    // Prepared while it may still be inactive, then switched on and put last among its siblings,
    // so that it lies above overlays made after it by the time it is shown.
    overlay.PrepareForAnimation(0);
    overlay.Owner().SetActive(true);
    overlay.GetTransform().SetAsLast();
    overlay.Show();
}

void GameUIController::OnOverlayEnded() {
    if (HasActiveOverlays()) return;
    // A waiting reward goes before RestoreUi, so the HUD doesn't come up between two rewards just
    // to be hidden again.
    if (!_rewards.empty()) {
        Reward next = std::move(_rewards.front());
        _rewards.pop_front();
        // What a Fake reward brings may already be on the counters, so they are lowered first and
        // have something to count up to.
        if (next.dropManagement == Reward::DropManagement::Fake) HoldBack(next.drops);
        return ShowReward(std::move(next));
    }
    if (!_hasActiveWindows) RestoreUi();
}

/// One that has to wait is the player's at once all the same.
void GameUIController::ShowReward(Reward reward) {
    // Provide makes the overlay if there is none, and a new one isn't shown, so the first reward
    // goes straight through.
    if (!_overlays.Provide<RewardOverlay>().IsShown()) {
        ShowOverlay<RewardOverlay>(std::move(reward));
        return;
    }
    if (reward.dropManagement == Reward::DropManagement::All && !reward.existingDrop) {
        // Given now, it isn't lost if the game ends before its turn. Marked as Fake afterwards, it
        // is only played later and not given twice. A reward with an existing drop is queued
        // unchanged.
        reward.drops.ApplyRealDrops(reward.setDecorSkins, reward.setNpcSkins);
        reward.dropManagement = Reward::DropManagement::Fake;
    }
    _rewards.push_back(std::move(reward));
}

void GameUIController::ShowQuestRewardOverlay(const Drops& drops, Done onDone, Reward::DropManagement dropManagement,
                                              const std::string& chapterTitle) {
    Reward reward{.drops = drops, .onDone = std::move(onDone), .dropManagement = dropManagement, .title = chapterTitle};
    reward.showPresent = true;
    // Only a chapter has a title, and only then is the present taken from the quest window, if one
    // is open.
    if (const QuestWindow* window = chapterTitle.empty() ? nullptr : QuestWindow::CurrentInstance())
        reward.presentReference = window->Present();
    reward.placeTag = chapterTitle.empty() ? "range_complete" : "chapter_complete";
    reward.logType = "reward";
    ShowReward(std::move(reward));
}

void GameUIController::ShowStickerOverlay(UIDrop::Data sticker, Done onDone) {
    // With None nothing is credited here; the sticker is only a picture in the overlay.
    Reward reward{.onDone = std::move(onDone), .dropManagement = Reward::DropManagement::None};
    reward.title = LocaleLibrary::Text("overlays.stickerGive.title");
    reward.uiOnly = {std::move(sticker)};
    reward.scale = 1.5f;
    ShowReward(std::move(reward));
}

void GameUIController::PrepareRewardOverlay(Done onDone) {
    PrepareOverlay<RewardOverlay>();
    onDone();
}

void GameUIController::ShowMetaTutorialOverlay(bool fromQuest, const std::string& from) {
    Core::Debug::Log("ShowMetaTutorialOverlay (from " + from + ")");
    ShowOverlay<MetaTutorialOverlay>(fromQuest);
}

void GameUIController::ShowHubTutorialOverlay(const std::string& from) {
    Core::Debug::Log("ShowHubTutorialOverlay (from " + from + ")");
    ShowOverlay<HubTutorialOverlay>();
}

void GameUIController::ShowSmthLoadingOverlay() { ShowOverlay<Ui::BankLoadingOverlay>(); }

void GameUIController::HideSmthLoadingOverlay(Done onDone) {
    auto& overlay = _overlays.Provide<Ui::BankLoadingOverlay>();
    if (!overlay.IsShown()) return onDone();
    // Registered before Hide, so that the end isn't missed even if it comes at once.
    overlay.CallWhenGone(std::move(onDone));
    overlay.Hide();
}

void GameUIController::ShowOverlayPanel(Ui::OverlayPanel& panel) {
    // The destructor disposes of what is still in this list and passes over panels that are gone
    // already.
    _activeOverlayPanels.emplace_back(panel);
    panel.Show();
}

// --- The menu

void GameUIController::SetSelectedSceneType(MainScreenType type) {
    if (auto* menu = _panels.Find<MenuPanel>()) menu->SetSelectedSceneType(type);
}

void GameUIController::LockScreensButtons() {
    if (auto* menu = _panels.Find<MenuPanel>()) menu->RemoveClickListeners();
}

void GameUIController::UnlockScreensButtons() {
    LockScreensButtons(); // they hear each click once, however often this is called
    if (auto* menu = _panels.Find<MenuPanel>()) menu->AddClickListeners();
}

} // namespace Quillmont::Game

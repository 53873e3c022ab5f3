/*
 * Ties the HUD's panels to the windows and places they lead to, and gives the back key a fixed
 * order of things to end. Activate hooks up the window events, the side panel and the rows of
 * BUTTONS, and starts the frame updates; Deactivate undoes the same. A click then runs its row's
 * handler, which opens a window or changes the place, while Update passes the back key to
 * OnEscape. Starting a level is the longest path: a run may be offered, level and lives are
 * checked, and the level's file is loaded before its window opens.
 */
#include "core/logging/Debug.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "game/player/ILessons.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/AccountWindows.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/shell/windows/RunnerWindows.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/hud/MainPanels.h"
#include "game/ui/hud/SidePanels.h"
#include "game/ui/level/LivesWindows.h"
#include "platform/assets/Assets.h"
#include "platform/input/Input.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Template.h"
#include "platform/ui/EventSystem.h"
// What the buttons of the HUD do, and the back key.

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

// The panel is looked up at the moment of the call, so one that is not there is passed over, both
// when attaching and when detaching. Each instance is a plain function, which lets BUTTONS hold it
// as a pointer.
template<class Panel>
void Toggle(const Ui::BaseButton::Listener& listener, bool isOn) {
    auto* panel = GameUIController::Find<Panel>();
    if (!panel) return;
    if (isOn) panel->AddClickListener(listener);
    else panel->RemoveClickListener(listener);
}

// The home button is a part of its panel and not a panel itself, so it can't go through Toggle and
// has a function of the same shape.
void ToggleHome(const Ui::BaseButton::Listener& listener, bool isOn) {
    auto* panel = GameUIController::Find<MapPanelWithHome>();
    if (!panel) return;
    if (isOn) panel->HomeButton().AddClickListener(listener);
    else panel->HomeButton().RemoveClickListener(listener);
}

} // namespace

struct GameUIController::ButtonRow {
    void (*toggle)(const Ui::BaseButton::Listener& listener, bool isOn);
    void (GameUIController::*onClick)(Ui::BaseButton&);
};

// Attaching and detaching both walk this table, so a further button needs just a row here and a
// handler that takes the button.
const GameUIController::ButtonRow GameUIController::BUTTONS[] = {
    {Toggle<LivesPanel>, &GameUIController::OnLivesPanelClick},
    {Toggle<HardCurrencyPanel>, &GameUIController::OnHardCurrencyPanelClick},
    {Toggle<SettingsPanel>, &GameUIController::OnSettingsPanelClick},
    {Toggle<LevelStartPanel>, &GameUIController::OnPlayLevelClicked},
    {Toggle<BaseMapPanel>, &GameUIController::OnMapClicked},
    {ToggleHome, &GameUIController::OnHomeClicked},
    {Toggle<QuestPanel>, &GameUIController::OnQuestPanelClick},
};

void GameUIController::Activate() {
    // The exchange gives back the old value: a second call in a row ends here, and no listener or
    // update handler is added twice.
    if (std::exchange(_isActive, true)) return;
    AttachListeners();
    Core::Juggler::AddUpdateHandler(*this);
}

void GameUIController::Deactivate() {
    if (!std::exchange(_isActive, false)) return;
    DetachListeners();
    Core::Juggler::RemoveUpdateHandler(*this);
}

void GameUIController::AttachListeners() {
    if (auto* windows = Ui::WindowManager::TryGet()) {
        // One handler serves both events below, so it has to bear being called when the windows
        // begin to close and again when they are closed.
        const Done onClosed = Bind(this, &GameUIController::AllWindowsClosedHandler);
        _listening.push_back(
            windows->OnWindowOpeningEvent.Subscribe(Bind(this, &GameUIController::WindowOpeningHandler)));
        _listening.push_back(windows->OnAllWindowsClosedEvent.Subscribe(onClosed));
        _listening.push_back(windows->OnAllWindowsClosingEvent.Subscribe(onClosed));
    }
    if (auto* offers = _panels.Find<MainRightSidePanel>())
        _listening.push_back(offers->OnItemAppeared.Subscribe(Bind(this, &GameUIController::OnSideItemAppeared)));
    for (const ButtonRow& row : BUTTONS) row.toggle(Bind(this, row.onClick), true);
    UnlockScreensButtons();
}

void GameUIController::OnSideItemAppeared(SidePanelItem& item) {
    // While the main UI is still being shown, or has not been shown yet, a new item does not reach
    // the chain; the process may also be null.
    const bool isAtRest = _showMainUIProcess && _showMainUIProcess->CurrentState() == Core::Process::State::Complete;
    if (_state == UIState::Main && isAtRest && item.Offer()) _chain.OnOfferAppeared(*item.Offer());
}

void GameUIController::DetachListeners() {
    // The list holds the subscriptions to the windows and the side panel. The button listeners are
    // not in it, so they are taken off row by row, bound the same way as when they were attached.
    _listening.clear();
    for (const ButtonRow& row : BUTTONS) row.toggle(Bind(this, row.onClick), false);
    LockScreensButtons();
}

// --- Levels

void GameUIController::OnPlayLevelClicked(Ui::BaseButton&) {
    TryShowLevelStartWindow("GameUIController : OnPlayLevelClicked", true, nullptr);
}

// One of four windows ends this: last level, lives, no connection or level start. The first three
// report through tellWhenClosed, while the start window is handed onClose itself.
void GameUIController::TryShowLevelStartWindow(const std::string& from, bool useQueue, Done onClose) {
    Player& player = Player::Get();
    const std::uint32_t order = player.Levels->CurrentLevelOrder();
    // Comes before the checks below, so a run can be offered even to a player who has no lives
    // left for the level.
    TryOfferRunner(order);
    const LevelLibItem* level = player.Levels->CurrentUsualLevel();
    // Whoever waits hears also when another window comes.
    const auto tellWhenClosed = [onClose](Ui::Window* window) {
        // Without a window there is no closing to wait for, so the caller is told at once and does
        // not hang.
        if (window) window->OnceClosed([onClose](Ui::BaseWindow&) { onClose(); });
        else onClose();
    };
    // With lastLevel 300, order 300 still goes on and 301 gets the last level window. A missing
    // level ends here too, so the code below may use the pointer.
    if (ControlLibrary::Client()->lastLevel < static_cast<int>(order) || !level)
        return tellWhenClosed(OpenLastLevelWindow(nullptr, useQueue));
    if (!player.CanStartLevel()) return tellWhenClosed(OpenLivesBuyWindow(nullptr, useQueue));
    // Shared with the callback, which may run before CreateImporterFromFileAsync returns or long
    // after this method has ended.
    const auto isAnswered = std::make_shared<bool>(false);
    const auto onFile = [=, this](const M3::LevelImporterFactory::Importer& importer, const std::string&) {
        *isAnswered = true;
        HideSmthLoadingOverlay(nullptr);
        if (importer) OpenStartLevelWindow(from, level, onClose, false, nullptr, useQueue);
        else tellWhenClosed(OpenInternetAlertWindow(nullptr, useQueue));
    };
    M3::LevelImporterFactory::Get().CreateImporterFromFileAsync(level->file, static_cast<int>(order),
                                                                Bind(this, onFile));
    // If the callback has run already, it has also hidden the overlay already; showing it now
    // would leave it on the screen with nobody to take it away.
    if (!*isAnswered) ShowSmthLoadingOverlay(); // its file has to be fetched
}

void GameUIController::ShowLivesBuy() {
    // Made at the first purchase and kept; later ones replay the same object.
    if (!_boughtHeart) _boughtHeart = Assets::Get<Template>("LivesBuyDoneAnim")->Instantiate(&UILowerLayer());
    _boughtHeart->Get<LivesBuyDoneAnim>().Show();
}

/// A run is offered once, beside the level that it belongs to.
void GameUIController::TryOfferRunner(std::uint32_t levelOrder) {
    std::vector<std::uint32_t>& passed = Player::Get().GetData().passedRunnerLevels;
    if (std::ranges::find(passed, levelOrder) != passed.end()) return;
    // Order 12 gives "m3-order-id-12", which must match the trigger's key exactly.
    const std::string key = Base::Format("m3-order-id-{0}", levelOrder);
    for (const auto& trigger : ControlLibrary::Client()->runnerLevelTriggers) {
        if (trigger.key != key) continue;
        // Leaves before the level is noted as passed, so the offer is tried again the next time.
        if (!IHudGame::Get().IsRunnerReady()) return;
        // Noted and saved before the window opens: the offer counts as made even if the player
        // closes it or quits the game meanwhile.
        passed.push_back(levelOrder);
        Player::Get().ForcedSave();
        OpenRunnerStartWindow(trigger.value, true);
        return;
    }
}

// --- Places

void GameUIController::OnMapClicked(Ui::BaseButton&) {
    HideMainUI();
    OpenNavigationWindow(false);
}

void GameUIController::OnHomeClicked(Ui::BaseButton& button) {
    GameAnalyticsController::LogEvent(Records::HomeClickMeta(IHudGame::Get().PlaceForLog()));
    // Stays locked until GoHome answers, so a second tap can't start another way home. The button
    // may be gone by then, hence the Ref, and the panel is looked up anew.
    button.Lock();
    IHudGame::Get().GoHome(Bind(this, [home = Ref<Ui::BaseButton>(button)] {
        if (home) home->Unlock();
        if (auto* map = Find<MapPanelWithHome>()) map->UpdateHomeBtn();
    }));
}

// --- What opens a window

void GameUIController::OnQuestPanelClick(Ui::BaseButton&) {
    const QuestController& quests = *Player::Get().Quests;
    // The end of the chapters is told only when there is neither an active chapter nor a quest
    // left over.
    if (quests.HasActiveQuestChapter() || !quests.CurrentQuests().empty()) OpenQuestWindow(nullptr, true);
    else OpenChaptersEndAlert(nullptr, true);
}

void GameUIController::OnLivesPanelClick(Ui::BaseButton&) {
    if (Player::Get().Lives->IsInfinite()) OpenLivesUnlimitedWindow(true);
    else OpenLivesBuyWindow(nullptr, true);
}

void GameUIController::OnHardCurrencyPanelClick(Ui::BaseButton&) {
    OpenBankWindow("main_location", "bank_main_location", false, nullptr, true);
}

void GameUIController::OnSettingsPanelClick(Ui::BaseButton&) { OpenMainSettingsWindow(true); }

// --- The back key

void GameUIController::Update() {
    if (Input::KeyWentDown(EKey::Back) && EventSystem::IsOn()) OnEscape();
}

/// Where something is chosen, a button of its own leads back. Some choices have to be made.
static void PressWayOut(const HudPanels& panels) {
    // The first button that is shown and can be pressed gets the click, and the other is left
    // alone. When neither qualifies, the key does nothing and the choice stays open.
    for (const EHudPanel way : {EHudPanel::SelectionEnd, EHudPanel::DecorPreviewBack}) {
        const auto* panel = dynamic_cast<const ButtonPanel*>(panels.At(way));
        Button* button = panel ? panel->Button().Owner().Find<Button>() : nullptr;
        if (button && panel->State() == Ui::BasePanel::PanelState::Shown && button->IsInteractable())
            return button->Click();
    }
}

/// Ends what lies on top; with nothing there it leads out of the level, the run or the game.
void GameUIController::OnEscape() {
    Core::Debug::Log("OnDown_EscapeBtn");
    if (ILessons::Get().IsTutorialPlaying()) return;
    if (Ui::Overlay* overlay = _overlays.Topmost()) return overlay->OnHideTriggered();
    auto* windows = Ui::WindowManager::TryGet();
    // A chain counts as windows even at a moment when none of them is open.
    const bool hasWindows = windows && (windows->HasOpenedWindows() || windows->HasWindowsChain());
    const bool isChoosing =
        _state == UIState::EditSkin || _state == UIState::SelectSkin || _state == UIState::DecorPreview;
    if (isChoosing && !hasWindows) return PressWayOut(_panels);
    // Panels that are gone, hiding or hidden are dropped first, since otherwise the front one
    // could swallow the key without anything to close.
    std::erase_if(_activeOverlayPanels, [](const auto& panel) {
        return !panel || panel->State() == Ui::BasePanel::PanelState::Hiding ||
               panel->State() == Ui::BasePanel::PanelState::Hided;
    });
    if (windows && windows->HasOpenedWindows()) return windows->CloseCurrent(false);
    if (!_activeOverlayPanels.empty()) return _activeOverlayPanels.front()->OnCloseTriggered();
    // Only a chain between two windows gets this far with hasWindows set. The key is swallowed, so
    // that it does not lead out of the level just before the next window comes.
    if (hasWindows) return;
    if (_state == UIState::Level || _state == UIState::Empty) IHudGame::Get().LeaveLevel();
    else if (ControlLibrary::Client()->useAppQuit)
        OpenQuitWindow(
            nullptr, [] { Loop::Quit(); }, false);
}

} // namespace Quillmont::Game

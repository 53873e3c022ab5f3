/*
 * Decides which screen comes next and what it is loaded with, and supplies the curtains, the
 * advert and the cut for the switch. The methods for single screens build the params and pass them
 * to SwitchToScreen, whose hooks are implemented here. The way back from a level rests on
 * _lastNonMatch3Screen and lastLocationId, the way back from the runner or a preview on
 * PreviousScreen. At the start the loading screen comes first; a main screen is then prepared
 * behind it and shown by SwitchOutFromLoadingScreen.
 */
#include "game/app/screens/ScreenManager.h"
#include "core/audio/AudioController.h"
#include "core/config/Testers.h"
#include "core/process/SerialProcess.h"
#include "core/util/ScreenWatcher.h"
#include "game/app/loading/GameControllers.h"
#include "game/app/loading/IAssetSteps.h"
#include "game/app/loading/LoadingScreen.h"
#include "game/app/screens/LevelScreen.h"
#include "game/app/screens/RunnerScreen.h"
#include "game/app/screens/ScreenSwitchAdController.h"
#include "game/meta/dressing/DressingScreen.h"
#include "game/meta/home/LocationScreen.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/GameLibraryController.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/player/sync/SyncManager.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/AppContent.h"
#include "game/shell/GameSnapshotController.h"
#include "game/shell/StartLevelEventData.h"
#include "game/ui/GameUIController.h"
#include "ui/framework/overlays/ScreenSwitchOverlay.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::SerialProcess;
using AdType = ScreenSwitchAdController::SwitchType;
using Names = ScreenNames;

namespace {

using Maker = std::unique_ptr<BaseScreen> (*)();

// CreateScreen finds its maker here by name, so a screen without an entry can't be switched to.
constexpr std::pair<const char*, Maker> SCREENS[] = {
    {Names::LOADING, []() -> std::unique_ptr<BaseScreen> { return std::make_unique<LoadingScreen>(); }},
    {Names::LOCATION, []() -> std::unique_ptr<BaseScreen> { return std::make_unique<LocationScreen>(); }},
    {Names::MAKEUP, []() -> std::unique_ptr<BaseScreen> { return std::make_unique<MakeupScreen>(); }},
    {Names::WARDROBE, []() -> std::unique_ptr<BaseScreen> { return std::make_unique<WardrobeScreen>(); }},
    {Names::MATCH3, []() -> std::unique_ptr<BaseScreen> { return std::make_unique<LevelScreen>(); }},
    {Names::Runner, []() -> std::unique_ptr<BaseScreen> { return std::make_unique<RunnerScreen>(); }},
};

// Gives 0 for an unknown location.
int NpcOf(int locationId) {
    const LocationLibItem* location = LocationLibrary::Get().GetItem(locationId);
    return location ? location->npc : 0;
}

void SetSwitchType(AdType type) {
    if (auto* ads = ScreenSwitchAdController::TryGet()) ads->SetSwitchType(type);
}

std::string NameOrNull(const std::string& name) { return name.empty() ? "null" : name; }

// Ties a kind of quest to the screen where it is done and to the scene type that
// AutoSwitchToCurrentRangeScreen selects for it.
struct QuestScreen {
    EQuestType quests;
    const char* name;
    MainScreenType type;
};
constexpr QuestScreen QUEST_SCREENS[] = {
    {EQuestType::Decorating, Names::LOCATION, MainScreenType::Location},
    {EQuestType::Wardrobe, Names::WARDROBE, MainScreenType::Wardrobe},
    {EQuestType::Makeup, Names::MAKEUP, MainScreenType::Makeup},
};

/// Null when they have no place.
const QuestScreen* ScreenOfCurrentQuests() {
    const QuestRangeLibItem* range = Player::Get().Quests->CurrentRange();
    // Without a current range nothing matches, so the result is null, just as for a kind of quest
    // that has no row in the table.
    for (const QuestScreen& screen : QUEST_SCREENS)
        if (range && range->Type() == screen.quests) return &screen;
    return nullptr;
}

} // namespace

std::unique_ptr<BaseScreen> ScreenManager::CreateScreen(const std::string& screenName) {
    for (const auto& [name, make] : SCREENS)
        if (name == screenName) return make();
    throw Base::Error("unknown screen name: " + screenName);
}

void ScreenManager::PerformStart() {
    // Both flags are false at the first start; DoSoftRestart passes true for the first and its own
    // choice for the second.
    SwitchToScreen(Names::LOADING, false, std::make_shared<LoadingScreenParamsForLoad>(false, false));
}

void ScreenManager::OnCurrentScreenChanged() {
    // Levels are left out, so going from the location through two levels in a row still remembers
    // the location. Loading and the runner are recorded too, which is why
    // SwitchOutFromMatch3Screen checks that the name is a main screen.
    if (CurrentScreen() && CurrentScreen()->Name() != Names::MATCH3) _lastNonMatch3Screen = CurrentScreen()->Name();
}

bool ScreenManager::IsReady() const {
    // Standing by on the loading screen doesn't count as ready.
    return State() == StateType::Standby && CurrentScreen() && CurrentScreen()->Name() != Names::LOADING;
}

void ScreenManager::SetLoadingShown(bool isShown, Done onDone) {
    GameUIController* ui = GameUIController::TryGet();
    // Hiding hands onDone to the overlay. Showing calls it at once, and so does either request
    // without a UI controller.
    if (ui && !isShown) return ui->HideSmthLoadingOverlay(std::move(onDone));
    if (ui) ui->ShowSmthLoadingOverlay();
    onDone();
}

std::string ScreenManager::ScreenForLog() const {
    if (!CurrentScreen()) return {};
    // During a level the log gets the screen the player came from.
    return CurrentScreen()->Name() == Names::MATCH3 ? _lastNonMatch3Screen : CurrentScreen()->Name();
}

/// The player can touch nothing of the user interface while the curtains are closed.
void ScreenManager::PerformShowCurtains(Done onDone) {
    // Input goes off before the overlay starts to close and comes back in PerformHideCurtains,
    // once the overlay is gone.
    AppContent::Get().SetUiInputEnabled(false);
    const auto process = std::make_shared<SerialProcess>();
    // The overlay is added before the advert, so the advert comes up when the curtains are already
    // closed. Either step is left out if its controller is missing; with neither, the process runs
    // empty and still leads to onDone.
    if (auto* overlay = Ui::ScreenSwitchOverlay::TryGet())
        process->AddAsyncAction(
            [overlay, mark = _switchOverlayLoadingMarkEnabled](Done done) { overlay->Show(mark, std::move(done)); });
    if (auto* ads = ScreenSwitchAdController::TryGet())
        process->AddAsyncAction(Bind(ads, &ScreenSwitchAdController::TryShowAd));
    process->OnKill.Add(Bind(this, &ScreenManager::OnSwitchFailed));
    process->Execute(std::move(onDone));
}

void ScreenManager::PerformHideCurtains(Done onDone) {
    // Both paths below end here, so input is given back even when there is no overlay.
    const Done open = [onDone] {
        AppContent::Get().SetUiInputEnabled(true);
        onDone();
    };
    if (auto* overlay = Ui::ScreenSwitchOverlay::TryGet()) overlay->Hide(open);
    else open();
}

/// One place of the home becomes another one. Behind an open window it has not been drawn.
void ScreenManager::PerformCut() {
    // Holding the last sight makes sense only from one main screen to another; a cut to or from
    // any other screen does nothing here.
    if (!Names::IsMain(CurrentScreen()->Name()) || !Names::IsMain(NextScreenName())) return;
    // The still goes and the camera comes on before Hold, so that the old place is there to be
    // held.
    if (auto* still = GameSnapshotController::TryGet()) still->Dispose();
    const auto* watcher = Core::ScreenWatcher::Instance();
    if (watcher && watcher->MainCamera()) watcher->MainCamera()->SetEnabled(true);
    _lastSight.Hold();
}

/// There is no way on or back from here; the next start finds the game as it was saved.
void ScreenManager::OnSwitchFailed() { AppContent::Get().ShowFatalError(0); }

// Start.

std::shared_ptr<MainScreenParamsForLoad> ScreenManager::ParamsFor(const std::string& screenName, int locationId) {
    // A location screen takes the location id as it is, while the dressing screens need the NPC
    // who belongs to it. Other names give null, so callers that use the result without a check
    // must pass a main screen.
    if (screenName == Names::LOCATION) {
        auto params = std::make_shared<LocationScreenParamsForLoad>();
        params->locationId = locationId;
        return params;
    }
    if (!Names::IsDressing(screenName)) return nullptr;
    auto params = std::make_shared<DressingScreenParamsForLoad>();
    params->npcId = NpcOf(locationId);
    return params;
}

void ScreenManager::PreLoadMainScreens(int targetLocationId, Done onDone) {
    const auto process = std::make_shared<SerialProcess>();
    // The screens are loaded one after another, and the params of each are made when its turn
    // comes.
    for (const char* name : {Names::LOCATION, Names::WARDROBE, Names::MAKEUP})
        process->AddAsyncAction(Bind(this, [this, name, targetLocationId](Done done) {
            PreLoadScreen(name, ParamsFor(name, targetLocationId), std::move(done));
        }));
    process->Execute(std::move(onDone));
}

void ScreenManager::PreSwitchToStartScreen(const std::string& screenName, int targetLocationId, Done onDone) {
    // Only prepares the screen; SwitchOutFromLoadingScreen must later get the same name to show
    // it.
    PreSwitchToScreen(screenName, ParamsFor(screenName, targetLocationId), std::move(onDone));
}

void ScreenManager::SwitchOutFromLoadingScreen(const std::string& preSwitchedScreenName) {
    if (preSwitchedScreenName.empty()) throw Base::Error("start screen is unknown!");
    // The exchange lets only the first entry be logged; leaving the loading screen again after a
    // soft restart isn't.
    if (!std::exchange(_switchedOutFromLoadingScreenAtLeastOnce, true))
        GameAnalyticsController::LogEvent(Records::EnterLocationMeta("start_screen"));
    if (SyncManager* sync = SyncManager::TryGet()) sync->Activate();
    IAssetSteps::Get().ResumeUpdates();
    // The mark is off for this one switch. PerformShowCurtains reads it as the curtains close, and
    // the callback below turns it on again after the switch.
    _switchOverlayLoadingMarkEnabled = false;
    SetSwitchType(AdType::NoAd);
    PostSwitchToScreen(preSwitchedScreenName, true, Bind(this, [this] {
                           _switchOverlayLoadingMarkEnabled = true;
                           if (auto* library = GameLibraryController::TryGet()) library->PassTrial();
                       }));
}

void ScreenManager::DoSoftRestart(bool needReloadLibrary, bool doNothingIfWrongState) {
    BaseScreen* current = CurrentScreen();
    auto* loading = dynamic_cast<LoadingScreen*>(current);
    // A loading screen may be restarted in any state. Any other screen must be working with no
    // switch under way; otherwise the flag decides between an exception and doing nothing.
    if (!loading && !(current && current->IsWorking() && State() == StateType::Standby)) {
        if (!doNothingIfWrongState) throw Base::Error("screen switch not allowed!");
        return;
    }
    Core::Testers::NoteRestart();
    // The loading screen begins its own work anew and isn't switched to a second time.
    if (loading) return loading->RestartWork(needReloadLibrary, doNothingIfWrongState);
    SwitchToScreen(Names::LOADING, false, std::make_shared<LoadingScreenParamsForLoad>(true, needReloadLibrary));
}

// Levels and the runner.

int ScreenManager::LocationToReturnTo(int shownLast) {
    // An id of 7 is returned as it is. An id of 0 or less means that no location was shown yet,
    // and the current chapter's location takes its place, or 0 if there is no chapter.
    if (shownLast >= 1) return shownLast;
    const QuestController* quests = Player::Get().Quests;
    return quests && quests->CurrentChapter() ? quests->CurrentChapter()->location : 0;
}

void ScreenManager::ReturnTo(const std::string& mainScreen, int locationId) {
    SwitchToScreen(mainScreen, true, ParamsFor(mainScreen, locationId));
}

void ScreenManager::SwitchOutFromMatch3Screen() {
    if (!CurrentScreen() || CurrentScreen()->Name() != Names::MATCH3)
        throw Base::Error("current screen is not match3!");
    // One answer decides both the analytics record and the kind of advert for the switch.
    const bool isFailed = Player::Get().Levels->IsLastLevelFailed();
    if (isFailed) GameAnalyticsController::LogEvent(Records::EnterLocationMeta("level_fail"));
    // The name can be empty or belong to a screen that isn't a main one, and ParamsFor would have
    // no params for it.
    if (!Names::IsMain(_lastNonMatch3Screen))
        throw Base::Error("unknown last non-match3 screen: " + NameOrNull(_lastNonMatch3Screen));
    SetSwitchType(isFailed ? AdType::Lose : AdType::Win);
    ReturnTo(_lastNonMatch3Screen, LocationToReturnTo(lastLocationId));
}

void ScreenManager::SwitchToRunnerScreen(const std::string& levelSceneName) {
    auto params = std::make_shared<RunnerScreenParamsForLoad>();
    params->LevelSceneName = levelSceneName;
    SwitchToScreen(Names::Runner, true, std::move(params));
}

void ScreenManager::SwitchOutFromRunnerScreen() {
    if (!CurrentScreen() || CurrentScreen()->Name() != Names::Runner)
        throw Base::Error("SwitchOutFromRunnerScreen expected source RunnerScreen");
    // _lastNonMatch3Screen is no help here: the runner isn't a level, so it has recorded itself
    // there. The previous screen tells where the player came from.
    const std::string before = PreviousScreen() ? PreviousScreen()->Name() : std::string();
    if (!Names::IsMain(before))
        throw Base::Error(Base::Format("{0} {1} not expected", "SwitchOutFromRunnerScreen", before));
    ReturnTo(before, LocationToReturnTo(lastLocationId));
}

// Between the main screens.

void ScreenManager::SwitchToLocationScreen(std::shared_ptr<const LocationScreenParamsForLoad> params, bool withCurtains,
                                           Done onDone) {
    SwitchToScreen(Names::LOCATION, withCurtains, std::move(params), std::move(onDone));
}

void ScreenManager::SwitchToLocationScreen() {
    // Goes without curtains to the location saved as the player's current one.
    SwitchToScreen(Names::LOCATION, false, ParamsFor(Names::LOCATION, Player::Get().CurrentLocationId));
}

void ScreenManager::SwitchToDressingScreen(DressingType dressingType,
                                           std::shared_ptr<const DressingScreenParamsForLoad> params, bool withCurtains,
                                           Done onDone, AsyncAction betweenScreensAction) {
    SwitchToScreen(Names::GetDressing(dressingType), withCurtains, std::move(params), std::move(onDone),
                   std::move(betweenScreensAction));
}

void ScreenManager::SwitchToLocationScreenForDecorPreview(int locationId, std::shared_ptr<const PreviewDecors> decors,
                                                          Done onShowLocationDone, Done onReturn) {
    auto params = std::make_shared<LocationScreenParamsForLoad>();
    params->locationId = locationId;
    params->decors = std::move(decors);
    SwitchToLocationScreen(std::move(params), true, std::move(onShowLocationDone));
    // Kept until SwitchToPreviousScreenFromPreviewOrDropSetLocationState takes it. It is set after
    // the switch is asked for, so an exception there leaves no callback behind.
    _onReturnToPreviousScreen = std::move(onReturn);
}

void ScreenManager::SwitchToLocationScreenForDecorDropSet(int locationId, const DecorSkinLibItem& gettedDecor,
                                                          Done onShowLocationDone) {
    auto params = std::make_shared<LocationScreenParamsForLoad>();
    params->locationId = locationId;
    // Only the address is kept, so the item must live as long as the screen uses it.
    params->gettedDecor = &gettedDecor;
    SwitchToLocationScreen(std::move(params), true, std::move(onShowLocationDone));
}

void ScreenManager::SwitchToLocationScreenForBPEventDecorBuy(int locationId,
                                                             std::shared_ptr<const BPEventDecor> decor) {
    auto params = std::make_shared<LocationScreenParamsForLoad>();
    params->locationId = locationId;
    params->eventDecor = std::move(decor);
    SwitchToLocationScreen(std::move(params), true);
}

void ScreenManager::SwitchToDressingScreenForDropSet(DressingType dressingType, int npcId,
                                                     const NpcSkinLibItem& dropSkin) {
    auto params = std::make_shared<DressingScreenParamsForLoad>();
    params->npcId = npcId;
    params->dropSkin = &dropSkin;
    SwitchToDressingScreen(dressingType, std::move(params), true);
}

void ScreenManager::SwitchToPreviousScreenFromPreviewOrDropSetLocationState(bool afterBuyDecor) {
    // Taken out and cleared before anything can throw, so the callback serves one return at most.
    // It runs when the switch back is done.
    const Done onReturn = std::exchange(_onReturnToPreviousScreen, nullptr);
    GameControllers::ResetLocationZoom();
    const std::string before = PreviousScreen() ? PreviousScreen()->Name() : std::string();
    if (!Names::IsMain(before)) throw Base::Error("unknown last non-match3 screen: " + NameOrNull(before));
    // A preview has its own last location, apart from the one that levels and the runner return
    // to.
    const auto params = ParamsFor(before, LocationToReturnTo(lastLocationIdInPreview));
    params->returningToScreen = true;
    // The cast gives null for a dressing screen, which has no such flag.
    if (auto* place = dynamic_cast<LocationScreenParamsForLoad*>(params.get())) place->afterBuyDecor = afterBuyDecor;
    SwitchToScreen(before, true, params, onReturn);
}

std::string ScreenManager::ShownOf(int locationId) const {
    const auto* screen = dynamic_cast<const IMainScreen*>(CurrentScreen());
    if (!screen) return {};
    const std::string& name = CurrentScreen()->Name();
    // PlaceId is a location on the location screen and an NPC on a dressing screen. If location 3
    // belongs to NPC 8, the location screen matches with 3 and the wardrobe with 8. An empty
    // result means that another place is shown, or no main screen at all.
    return screen->PlaceId() == (name == Names::LOCATION ? locationId : NpcOf(locationId)) ? name : std::string();
}

void ScreenManager::AutoSwitchToCurrentRangeScreen(const QuestLibItem* quest, Base::Action<int> onQuestComplete,
                                                   bool skipIfCorrectScreen, Done onTransitionDone) {
    const QuestScreen* target = ScreenOfCurrentQuests();
    // Quests without a screen leave the player where he is, and the scene type stays as it was.
    if (!target) return onTransitionDone();
    const int locationId = Player::Get().Quests->CurrentChapter()->location;
    const std::string shown = ShownOf(locationId);
    // Without skipIfCorrectScreen even the right screen is loaded again, which is how it receives
    // the quest and its callback.
    if (skipIfCorrectScreen && shown == target->name) {
        onTransitionDone();
    } else {
        const auto params = ParamsFor(target->name, locationId);
        params->quest = quest;
        params->onQuestComplete = std::move(onQuestComplete);
        // Between screens of the same home the switch is a mere cut; curtains close only when the
        // place itself changes.
        const bool withCurtains = shown.empty();
        AsyncAction prepareOthers;
        // The main screens of the new place are loaded behind the closed curtains, but only on the
        // way to a dressing screen.
        if (withCurtains && target->type != MainScreenType::Location)
            prepareOthers =
                Bind(this, [this, locationId](Done done) { PreLoadMainScreens(locationId, std::move(done)); });
        SwitchToScreen(target->name, withCurtains, params, std::move(onTransitionDone), std::move(prepareOthers));
    }
    // Selected as soon as the switch has been asked for, without waiting for its end, and also
    // when the right screen was already there.
    GameControllers::SelectSceneType(target->type);
}

} // namespace Quillmont::Game

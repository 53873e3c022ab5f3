/*
 * Puts together the process that starts or restarts the game and takes down what a restart must
 * build anew. CreateLoadingProcess only builds it; the loading screen executes it. The parts run
 * in series: disposal on a restart, the two init graphs with the choice of a save between them,
 * then the preparing of the start screen. They share the options of the run, the listeners, the
 * owned player, sync and windows, and the flags that tell which steps still stand.
 */
#include "game/app/loading/LoadingProcessor.h"
#include "core/audio/AudioController.h"
#include "core/logging/DebugLogger.h"
#include "core/server/RequestController.h"
#include "core/util/ScreenWatcher.h"
#include "game/app/loading/IAssetSteps.h"
#include "game/app/screens/ScreenManager.h"
#include "game/people/Swing.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/OutsideServices.h"
#include "game/services/server/IServerSteps.h"
#include "platform/assets/Assets.h"
#include "ui/framework/overlays/ScreenSwitchOverlay.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::SerialProcess;

void LoadingProcessor::DisablePhysics() { Swing::isOn = false; }

LoadingProcessor::LoadingProcessor()
    : _levelFiles([](const std::string& fileName) {
          // Looked up at each call, as there may be no server controller at that moment; the
          // address is empty then.
          auto* server = Core::RequestController::TryGet();
          return server ? server->GetFullStaticUrl(fileName) : std::string();
      }),
      _attribution(AppsFlyerAnalyticsService::OnAttributionReceived().Subscribe(
          Bind(this, &LoadingProcessor::CallOnAttributionReceived))) {}

LoadingProcessor::~LoadingProcessor() {
    // The last step of a run does this too, but a run that was cut short never gets there.
    Core::RequestSettings::patience = Core::RequestSettings::EPatience::Usual;
    if (_windows) _windows->Dispose();
    if (_initialized.audio) Core::AudioController::Dispose();
    GameAnalyticsController::Reset();
}

// The windows are let go of here, so the destructor does not dispose of them a second time. The
// player is disposed of but stays owned until the processor goes.
void LoadingProcessor::DisposeForQuit() {
    if (_player) _player->Dispose();
    _controllers.Dispose(EController::GameUIController);
    if (_windows) _windows->Dispose();
    _windows.reset();
}

LoadingProcessor::ProcessRef LoadingProcessor::CreateLoadingProcess(const AppLoadingOptions& options,
                                                                    Listeners listeners) {
    // Together 100, so the first part counts for 29 of it and the start screen for 71. The frame
    // waited for between them weighs nothing.
    constexpr float INIT_WEIGHT = 29, START_SCREEN_WEIGHT = 71;
    _options = options;
    _listeners = std::move(listeners);
    Core::RequestSettings::patience = Core::RequestSettings::EPatience::Once;
    auto process = std::make_shared<SerialProcess>(true, "LoadingProcess");
    // This must come before the init steps: it clears flags and owned objects, and those decide
    // what is made again.
    if (options.restartMode) AddRestartDisposal(*process);
    process->AddLazyItem([this] { return CreateInitProcess(); }).SetWeight(INIT_WEIGHT);
    // The bar is seen to move before the place takes its time.
    process->AddAsyncAction([](Done done) { Core::Juggler::InvokeAfterWaitFrame(std::move(done), 0); }).SetWeight(0);
    // Lazy, because building it already reads the player, who is made during the init part. The
    // same holds for the items of CreateInitProcess.
    process->AddLazyItem([this] { return CreateStartScreenPreparingProcess(); }).SetWeight(START_SCREEN_WEIGHT);
    process->AddSyncAction([] { Platform::Assets::ReleaseUnused(); });
    process->AddSyncAction(Bind(this, [this] {
        // From here on LoadingOptions gives null again and LogLoadGameData stays silent.
        _options.reset();
        Core::RequestSettings::patience = Core::RequestSettings::EPatience::Usual;
    }));
    return process;
}

LoadingProcessor::ProcessRef LoadingProcessor::CreateInitProcess() {
    auto process = std::make_shared<SerialProcess>(true, "InitProcess");
    process->AddLazyItem([this] { return CreatePrimaryInitProcess(); });
    process->AddAsyncAction(Bind(this, &LoadingProcessor::FinalizeSync));
    process->AddLazyItem([this] { return CreateSecondaryInitProcess(); });
    process->AddLazyItem([this] { return PreloadRunnerMetaGame(); });
    return process;
}

/// The player may have played on two devices. When he has chosen, the game starts with that save: this process ends
/// then, killed by the restart.
void LoadingProcessor::FinalizeSync(Done onDone) {
    // Allowed before the question is put, since the answer itself may restart the game, and
    // LoadingScreen::RestartWork refuses while the allowance is withdrawn.
    _listeners.onRestartAllowanceChanged(true);
    _sync->Finalize(Bind(this, [this, onDone](bool needsRestart) {
        // On this way onDone is not called and the allowance is left as it is; the process waits
        // here until the restart kills it.
        if (needsRestart) return ScreenManager::Get().DoSoftRestart(true, false);
        _listeners.onRestartAllowanceChanged(false);
        onDone();
    }));
}

void LoadingProcessor::LogLoadGameData(const std::string& type) const {
    if (_options && !_options->restartMode) GameAnalyticsController::LogEvent(Records::LoadGameData(type));
}

// Before a restart.

void LoadingProcessor::AddRestartDisposal(SerialProcess& process) {
    // The interface is emptied and the windows closed while their controllers still exist; the
    // third step disposes of those. The loading screen is spared, as it runs this very process.
    process.AddSyncAction(Bind(this, &LoadingProcessor::HideCurrentGui));
    process.AddLazyItem([] { return ScreenManager::Get().DisposeAllScreensWithExcept(ScreenNames::LOADING); });
    process.AddSyncAction(Bind(this, &LoadingProcessor::DisposeSomeControllers));
    process.AddSyncAction(Bind(this, &LoadingProcessor::DisposeLocationManagers));
}

void LoadingProcessor::HideCurrentGui() {
    GameControllers::SwitchUiToEmpty();
    if (_windows) _windows->CloseAllWindows(true);
}

void LoadingProcessor::DisposeSomeControllers() {
    // The options are those of the new run, stored by CreateLoadingProcess before this step can be
    // reached.
    const bool isNewSession = _options->needReloadLibraryOnRestart;
    IAssetSteps::Get().PauseUpdates();
    // The flag is cleared along with the work, so that the destructor does not dispose of the
    // audio again unless it has been set anew.
    if (std::exchange(_initialized.audio, false)) Core::AudioController::Dispose();
    _controllers.Dispose(EController::TutorialController);
    _switchAds.reset();
    if (auto* overlay = Ui::ScreenSwitchOverlay::TryGet()) overlay->Dispose();
    if (auto* watcher = Core::ScreenWatcher::Instance()) watcher->Dispose();
    for (const EController hud :
         {EController::GameUIController, EController::GameHudDropController, EController::GameHudPriceController})
        _controllers.Dispose(hud);
    if (_windows) _windows->Dispose();
    _windows.reset();
    // A new session drops the server's session, the sync and the player, in this order, and clears
    // the request flags so that their steps count as not done. Otherwise the same player object
    // lives on and is only held until its next finalization.
    if (isNewSession) {
        _controllers.Dispose(EController::PlayerSocial);
        IServerSteps::Get().Dispose();
        _initialized.requestController = _initialized.requestControllerInit = false;
        if (_sync) _sync->Dispose();
        _sync.reset();
        if (_player) _player->Dispose();
        _player.reset();
    } else if (_player) {
        _player->HoldTillNextFinalization();
    }
    if (auto* logger = Core::DebugLogger::Instance()) logger->Dispose();
    _initialized.debugLogger = false;
    Platform::Assets::ReleaseUnused();
}

void LoadingProcessor::DisposeLocationManagers() {
    // Disposal follows this list and not the order of the enum: NpcsManager goes before
    // NpcsStorage, though it is declared after it.
    for (const EController manager :
         {EController::HiderController, EController::CameraController, EController::GameDialogueManager,
          EController::NpcsManager, EController::NpcsStorage, EController::SceneDecorController,
          EController::CurtainController, EController::QuestsCutscenesController,
          EController::LocationSceneStateMachine})
        _controllers.Dispose(manager);
}

// After both graphs.

LoadingProcessor::ProcessRef LoadingProcessor::PreloadRunnerMetaGame() {
    const ControlClient* client = ControlLibrary::Client();
    // Without a control library or a player nothing is preloaded; an empty process keeps the chain
    // whole.
    const bool isPlayed = client && _player && _player->CheckTargeting(client->enableRunnerMetagame);
    return isPlayed ? IAssetSteps::Get().PreloadRunnerMetaGame() : Core::ProcessFactory::CreateEmpty();
}

namespace {

struct StartScreen {
    std::string name;
    int location = 0;
};

std::string ScreenOf(const QuestRangeLibItem* range) {
    // No current range still gives a screen, the location. A range of type Unknown or Empty does
    // not: it leaves the switch and throws.
    if (!range) return ScreenNames::LOCATION;
    switch (range->Type()) {
    case EQuestType::Decorating:
        return ScreenNames::LOCATION;
    case EQuestType::Wardrobe:
        return ScreenNames::WARDROBE;
    case EQuestType::Makeup:
        return ScreenNames::MAKEUP;
    case EQuestType::Unknown:
    case EQuestType::Empty:
        break;
    }
    throw Base::Error(Base::Format("unknown quest range type: {0}", Platform::NameOf(range->Type())));
}

/// Where the player was before a restart, or else where the story goes on.
StartScreen FindStartScreen(const QuestController* quests) {
    const LocationLibItem* first = LocationLibrary::Get().GetDefaultLocation();
    const int firstId = first ? first->id : 0;
    const ControlClient* client = ControlLibrary::Client();
    // This setting goes before the remembered place, but gives way to cutscenes that are current.
    // Without quests there are none to give way to.
    if (client && client->showFirstLocationOnStart && !(quests && quests->HasCurrentCutscenes()))
        return {client->locationsEnabled ? ScreenNames::LOCATION : ScreenNames::WARDROBE, firstId};
    StartScreen start{ScreenOf(quests ? quests->CurrentRange() : nullptr), ScreenManager::Get().lastLocationId};
    // An id above 0 is a remembered place and wins. With 0 remembered and a current chapter at
    // location 3, the answer is 3; without a chapter it is the default location, or 0 if there is
    // none.
    if (start.location > 0) return start;
    start.location = quests && quests->CurrentChapter() ? quests->CurrentChapter()->location : firstId;
    return start;
}

} // namespace

LoadingProcessor::ProcessRef LoadingProcessor::CreateStartScreenPreparingProcess() {
    // Chosen once, while the process is built. The steps below take copies, because this local is
    // gone when they run.
    const StartScreen start = FindStartScreen(_player->Quests);
    _listeners.onStartScreenNameDefined(start.name);
    _player->CurrentLocationId = start.location;
    auto process = std::make_shared<SerialProcess>(true, "StartScreenPreparing");
    process->AddAsyncAction(
        [start](Done done) { ScreenManager::Get().PreLoadMainScreens(start.location, std::move(done)); });
    process->AddAsyncAction([start](Done done) {
        ScreenManager::Get().PreSwitchToStartScreen(start.name, start.location, std::move(done));
    });
    process->AddSyncAction(Bind(this, [this] { LogLoadGameData("load_location"); }));
    return process;
}

} // namespace Quillmont::Game

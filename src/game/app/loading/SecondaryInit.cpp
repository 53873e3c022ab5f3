/*
 * Builds the second stage of loading as a graph of steps, ordered by the requirements set between
 * them. Attribution and the A/B check come first, then the bundles and windows are reloaded, the
 * player is finalized, and the UI and scene controllers follow, with the location state machine at
 * the end. The step methods share _initialized, _controllers and _player. Several of them test a
 * flag or an existing object first, so the graph can be built again on a restart without repeating
 * work that is meant to happen once.
 */
#include "core/audio/AudioController.h"
#include "core/logging/Debug.h"
#include "core/logging/Syslog.h"
#include "core/util/InternetChecker.h"
#include "core/util/ScreenWatcher.h"
#include "game/app/loading/IAssetSteps.h"
#include "game/app/loading/LoadingProcessor.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/LevelLibraries.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/server/IServerSteps.h"
#include "game/shell/AppContent.h"
#include "game/shell/GameWindowManager.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/scene/Template.h"
#include "ui/framework/overlays/ScreenSwitchOverlay.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::ConditionalProcess;
using Core::InternetChecker;
using Core::SerialProcess;

LoadingProcessor::ProcessRef LoadingProcessor::CreateSecondaryInitProcess() {
    auto graph = std::make_shared<ConditionalProcess>(true, "SecondaryInit");
    // This helper and the two below capture the locals by reference, so they may be used only
    // while the graph is being built. The steps they add must not depend on those references.
    const auto sync = [&](const char* tag, void (LoadingProcessor::*step)()) {
        return graph->AddSyncAction(Bind(this, step)).SetDebugTag(tag);
    };
    const auto async = [&](const char* tag, void (LoadingProcessor::*step)(Done), float weight = 1) {
        return graph->AddAsyncAction(Bind(this, step)).SetWeight(weight).SetDebugTag(tag);
    };
    const auto provide = [&](const char* tag, EController controller) {
        // The inner lambda takes controller by value, because it runs after this function has
        // returned and the helper's own parameter is gone.
        return graph->AddSyncAction(Bind(this, [this, controller] { _controllers.Provide(controller); }))
            .SetDebugTag(tag);
    };

    sync("InitScreenSwitchAdController", &LoadingProcessor::InitScreenSwitchAdController);
    auto abTest = async("CheckAbTest", &LoadingProcessor::CheckAbTest);
    auto locale = sync("SetPlayerLocale", &LoadingProcessor::SetPlayerLocale);
    provide("InitNotificationService", EController::NotificationService);
    auto attribution = async("waitForAttributionItem", &LoadingProcessor::WaitForAttribution);
    // Made lazily: the factory is handed over instead of a finished process, so the reload is put
    // together from the state that the A/B check leaves behind.
    auto reload = graph->AddLazyItem([this] { return CreateReloadControllersProcess(); })
                      .SetWeight(37)
                      .SetDebugTag("CreateReloadControllersProcess");
    auto hudDrop = provide("InitHudDrop", EController::GameHudDropController);
    auto hudPrice = provide("InitHudPrice", EController::GameHudPriceController);
    auto player = graph->AddLazyItem([this] { return CreateFinalizePlayerProcess(); })
                      .SetWeight(13)
                      .SetDebugTag("FinalizePlayerLoad");
    auto social = provide("InitPlayerSocial", EController::PlayerSocial);
    auto ui = sync("InitUi", &LoadingProcessor::InitUi);
    auto screenWatcher = graph->AddSyncAction([] {
        if (auto* watcher = Core::ScreenWatcher::Instance()) watcher->Init();
    });
    // The connection test inside CreatePreloadAssetsProcess belongs to the moment when this item
    // is built, not to the building of the whole graph.
    auto assets = graph->AddLazyItem([this] { return CreatePreloadAssetsProcess(); }).SetDebugTag("PreloadAssets");
    auto tutorial = provide("InitTutorial", EController::TutorialController);
    auto heavyUi =
        graph
            ->AddAsyncAction([](Done done) {
                // The two preparations run one after the other: the bank prefab is begun when the
                // reward overlay reports that it is done, and the end of the second completes the
                // step.
                GameControllers::PrepareRewardOverlay([done] { GameWindowManager::PrepareBankPrefab(done); });
            })
            .SetDebugTag("InitHeavyUi");
    auto switchOverlay = sync("InitScreenSwitchOverlay", &LoadingProcessor::InitScreenSwitchOverlay);
    auto hider = provide("CreateHiderController", EController::HiderController);
    auto camera = provide("CreateCameraController", EController::CameraController);
    auto dialogues = provide("CreateDialogueManager", EController::GameDialogueManager);
    auto npcs = provide("CreateNpcsManager", EController::NpcsManager);
    auto npcsStorage = provide("CreateNpcsStorage", EController::NpcsStorage);
    auto decor = provide("CreateSceneDecorController", EController::SceneDecorController).SetWeight(64);
    auto curtain = provide("CreateCurtainController", EController::CurtainController);
    auto cutscenes = async("CreateQuestsCutscenesController", &LoadingProcessor::CreateQuestsCutscenesController, 36);
    auto stateMachine = provide("CreateLocationStateMachine", EController::LocationSceneStateMachine);

    // The longest chain is attribution, abTest, reload, player, assets, ui, curtain, cutscenes,
    // stateMachine. Steps without an entry here, such as camera and npcs, wait for nothing, so a
    // new step that reads the player or the new bundles has to name player or reload itself.
    abTest.AddRequirements({attribution});
    locale.AddRequirements({reload});
    reload.AddRequirements({abTest});
    hudDrop.AddRequirements({reload});
    hudPrice.AddRequirements({reload});
    player.AddRequirements({reload});
    social.AddRequirements({player});
    // InitUi writes into _player->Settings. Both assets and social require player, so the player's
    // finalization is over by then.
    ui.AddRequirements({assets, social});
    screenWatcher.AddRequirements({ui});
    assets.AddRequirements({player});
    tutorial.AddRequirements({ui, player});
    heavyUi.AddRequirements({ui});
    switchOverlay.AddRequirements({reload});
    hider.AddRequirements({ui});
    dialogues.AddRequirements({ui});
    npcsStorage.AddRequirements({player});
    // The camera has no requirements of its own, so both of these must be named: reload alone
    // would not ensure that the camera controller exists.
    decor.AddRequirements({camera, reload});
    curtain.AddRequirements({ui});
    cutscenes.AddRequirements({npcs, decor, curtain, player});
    stateMachine.AddRequirements({camera, cutscenes, curtain, decor, dialogues});
    return graph;
}

void LoadingProcessor::InitScreenSwitchAdController() {
    if (!_switchAds) _switchAds = std::make_unique<ScreenSwitchAdController>();
}

/// Which campaign brought the player may be known early, late or never.
void LoadingProcessor::WaitForAttribution(Done onDone) {
    constexpr float USUAL_WAIT = 5;
    const auto wait = IServerSteps::Get().GetAttributionWait();
    // The step ends at once in three cases: no wait is configured, the data has already come, or
    // there is no connection to bring it.
    if (!wait || _isAttributionReceived || !InternetChecker::IsConnectionAvailable()) return onDone();
    // From here on the step is finished either by CallOnAttributionReceived or by the timer below,
    // whichever comes first.
    _onAttributionReceived = std::move(onDone);
    // A wait of zero or less is replaced by the usual one: 8 stays 8 seconds, while 0 becomes 5.
    const float seconds = wait->seconds > 0 ? wait->seconds : USUAL_WAIT;
    Core::Juggler::Invoke(seconds, Bind(this, [this, seconds, isError = wait->isError] {
                              // An empty field means that CallOnAttributionReceived has already
                              // taken the callback, so the timer has nothing left to do and logs
                              // no error.
                              if (!_onAttributionReceived) return;
                              if (isError)
                                  Core::Debug::LogErrorFormat("WaitForAttribution. Data not receive. Wait time {0}s",
                                                              seconds);
                              // The field is emptied before the callback runs, so the same
                              // callback cannot be taken from it a second time.
                              std::exchange(_onAttributionReceived, nullptr)();
                          }));
}

void LoadingProcessor::CallOnAttributionReceived() {
    // Data may come before the graph reaches WaitForAttribution; the flag then lets that step end
    // without a timer.
    _isAttributionReceived = true;
    std::exchange(_onAttributionReceived, nullptr)();
}

void LoadingProcessor::CheckAbTest(Done onDone) {
    // After the first check another is made only if the restart options ask for the library to be
    // reloaded. Offline the flag is left as it was, so a first check that was missed can still be
    // made on a later run.
    if ((_initialized.abTest && !_options->needReloadLibraryOnRestart) || !InternetChecker::IsConnectionAvailable())
        return onDone();
    _initialized.abTest = true;
    IServerSteps::Get().TryCheckAbTest([onDone] {
        // The client is read inside the callback, so the limits come from the library in force
        // once the check has ended. Without a client the limits are left alone.
        if (const ControlClient* client = ControlLibrary::Client())
            Core::Syslog::UpdateLogsLimit(client->syslog.appLogsLimit, client->syslog.requestsLogsLimit);
        onDone();
    });
}

void LoadingProcessor::SetPlayerLocale() {
    // The exchange sets the flag and returns its old value, so later runs of the graph do not send
    // the locale again.
    if (!std::exchange(_initialized.locale, true)) IServerSteps::Get().SetServerLocale();
}

/// The library in force may know other bundles than those that the windows came from.
LoadingProcessor::ProcessRef LoadingProcessor::CreateReloadControllersProcess() {
    auto process = std::make_shared<SerialProcess>();
    // Windows must go before ReleaseUnused, as assets they still hold would count as used.
    // InitWindowManager makes the manager anew further down, when the bundles are in place.
    process->AddSyncAction(Bind(this, [this] {
        if (_windows) _windows->Dispose();
        _windows.reset();
    }));
    process->AddAsyncOperation(&Platform::Assets::ReleaseUnused);
    process->AddLazyItem([this] { return CreateAssetsInitOrReloadProcess(); });
    // Called only after the bundles step is over, so a listener may ask for assets from them.
    process->AddSyncAction(_listeners.onAssetsControllerReady);
    process->AddAsyncAction([](Done done) { IAssetSteps::Get().PreloadMainM3(std::move(done)); });
    process->AddSyncAction(Bind(this, &LoadingProcessor::InitWindowManager));
    process->AddSyncAction(Bind(this, &LoadingProcessor::InitAudioController));
    return process;
}

void LoadingProcessor::InitAudioController() {
    const ControlClient* client = ControlLibrary::Client();
    // The flag is set only when audio really starts. If the library has it disabled now, a later
    // reload with enableAudio on can still start it, and once started it is not set up again.
    if (_initialized.audio || !client || !client->enableAudio) return;
    _initialized.audio = true;
    Core::AudioController::Init(*_player->Settings);
    Core::AudioController::AddDatabase(Platform::Assets::Get<Platform::AudioDatabase>("SharedAudioDatabase"));
}

LoadingProcessor::ProcessRef LoadingProcessor::CreateFinalizePlayerProcess() {
    auto process = std::make_shared<SerialProcess>();
    process->AddItem(_player->CreateFinalizationProcess());
    process->AddSyncAction([] { IAssetSteps::Get().CreateUpdater(); });
    process->AddAsyncAction([](Done done) { IServerSteps::Get().TryGiveLoginReward(std::move(done)); });
    process->AddSyncAction(Bind(this, [this] {
        GameAnalyticsController::Attach(*_player->Ads);
        // The ads are attached on every run, but a restart within the program is not counted as a
        // new session start.
        if (!_options->restartMode) GameAnalyticsController::LogEvent(Records::SessionsData("start"));
    }));
    return process;
}

LoadingProcessor::ProcessRef LoadingProcessor::CreatePreloadAssetsProcess() {
    auto process = std::make_shared<SerialProcess>();
    process->AddAsyncAction([](Done done) { IAssetSteps::Get().InitArtdesSharedFactory(std::move(done)); });
    // Offline, the level update is left out of the process altogether, and only the shared factory
    // is prepared.
    if (InternetChecker::IsConnectionAvailable()) process->AddSyncAction(Bind(this, &LoadingProcessor::UpdateLevels));
    return process;
}

/// The next levels come while the player is at home.
void LoadingProcessor::UpdateLevels() {
    std::vector<std::string> files;
    // With a current order of 12 and levelsCountForUpdate of 5, last is 17 and the levels of order
    // 12 to 16 are taken; last itself is outside. If the player has no Levels, counting begins at
    // 0.
    const int next = _player->Levels ? static_cast<int>(_player->Levels->CurrentLevelOrder()) : 0;
    const int last = next + ControlLibrary::Client()->levelsCountForUpdate;
    for (const LevelLibItem* level : LevelLibrary::Get().LevelsByOrder())
        if (level && level->order >= next && level->order < last) files.push_back(level->file);
    _levelFiles.FindLevelsForDownload(files);
    _levelFiles.UpdateLevels(nullptr);
}

/// The settings are made anew with the player; the screen that the game began on stays what it was.
void LoadingProcessor::InitUi() {
    using Platform::Screen;
    const Platform::Vec2 size = Screen::Size();
    if (!_startScreenResolution)
        _startScreenResolution = {static_cast<int>(size.x), static_cast<int>(size.y), Screen::RefreshRate()};
    _player->Settings->StartScreenResolution = *_startScreenResolution;
    _controllers.Provide(EController::GameUIController);
}

void LoadingProcessor::InitScreenSwitchOverlay() {
    // An overlay that already exists ends the step here, so the ad card below is not looked at
    // either.
    if (Ui::ScreenSwitchOverlay::TryGet()) return;
    const auto overlay = Platform::Assets::Get<Platform::Template>("ScreenSwitchOverlay");
    overlay->Instantiate<Ui::ScreenSwitchOverlay>(AppContent::Get().Layers().uiUpper.TryGet()).Init();
    // The card has its own test, because it may have been kept while the overlay was gone.
    if (!_adCard)
        _adCard = Platform::Assets::Get<Platform::Template>("AdCard")->Instantiate(
            AppContent::Get().Layers().fatalError.TryGet());
}

void LoadingProcessor::CreateQuestsCutscenesController(Done onDone) {
    // The other controllers go straight to Provide, but here InitCutscenes must follow only a
    // newly provided controller. If it is already there, the step reports done at once.
    if (_controllers.Has(EController::QuestsCutscenesController)) return onDone();
    _controllers.Provide(EController::QuestsCutscenesController);
    GameControllers::InitCutscenes(std::move(onDone));
}

} // namespace Quillmont::Game

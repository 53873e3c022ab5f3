/*
 * Builds the first stage of loading as a graph of steps and holds the code of those steps. The
 * main line runs from player to library, social services, request controller, sync manager,
 * session, assets and account. A restart goes through the same graph, so steps that may happen
 * once per run keep a flag in _initialized or test for the object they made. A skipped step must
 * still finish, or those that wait for it would never start.
 */
#include "base/Text.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/Debug.h"
#include "core/logging/DebugLogger.h"
#include "core/util/InternetChecker.h"
#include "game/app/loading/IAssetSteps.h"
#include "game/app/loading/LoadingProcessor.h"
#include "game/app/root/AppWatchers.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/DaysGone.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/OutsideServices.h"
#include "game/services/analytics/QuillmontAnalyticsService.h"
#include "game/services/server/IServerSteps.h"
#include "game/shell/AppContent.h"
#include "game/shell/GameWindowManager.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/loop/Loop.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::ConditionalProcess;
using Core::ConfigurationData;
using Core::Debug;
using Core::InternetChecker;
using Core::ProcessFactory;
using Core::SerialProcess;

LoadingProcessor::ProcessRef LoadingProcessor::CreatePrimaryInitProcess() {
    auto graph = std::make_shared<ConditionalProcess>(true, "PrimaryInit");
    const auto sync = [&](const char* tag, void (LoadingProcessor::*step)()) {
        return graph->AddSyncAction(Bind(this, step)).SetDebugTag(tag);
    };
    // The step gets a Done and counts as finished when it calls it.
    const auto async = [&](const char* tag, void (LoadingProcessor::*step)(Done), float weight = 1) {
        return graph->AddAsyncAction(Bind(this, step)).SetWeight(weight).SetDebugTag(tag);
    };
    // The process is made when its turn comes, so the step can look at what earlier ones have
    // left, such as the request controller, and at the connection of that moment.
    const auto lazy = [&](const char* tag, ProcessRef (LoadingProcessor::*step)(), float weight) {
        return graph->AddLazyItem([this, step] { return (this->*step)(); }).SetWeight(weight).SetDebugTag(tag);
    };

    // The online status window is held back here and allowed again by the last step, once the
    // assets are in.
    graph->AddSyncAction([] { AppOnlineStatusHelper::Get().SetCanShowWindow(false); });
    sync("InitAppSettings", &LoadingProcessor::InitAppSettings);
    sync("InitAnalyticsServices", &LoadingProcessor::InitAnalyticsServices);
    auto moreAnalytics = sync("AddAnalyticsServices", &LoadingProcessor::AddAnalyticsServices);
    auto player = lazy("CreatePlayerInitProcess", &LoadingProcessor::CreatePlayerInitProcess, 5);
    auto social = async("InitSocialServices", &LoadingProcessor::InitSocialServices, 3);
    // The weights divide the progress among the steps: the library with 33 and the assets with 37
    // count far more than the player with 5 or the social services with 3.
    auto library = async("InitLocalLibrary", &LoadingProcessor::InitLocalLibrary, 33);
    auto advertisingId = sync("RequestAdvertisingId", &LoadingProcessor::RequestAdvertisingId);
    auto syncManager = sync("InitSyncManager", &LoadingProcessor::InitSyncManager);
    auto windows = sync("InitWindowManager", &LoadingProcessor::InitWindowManager);
    auto server = sync("CreateRequestController", &LoadingProcessor::CreateRequestController).SetWeight(5);
    auto session = lazy("CreateRequestControllerInitProcess", &LoadingProcessor::CreateRequestControllerInitProcess, 5);
    auto account = lazy("CreateRequestControllerInitContinueProcess",
                        &LoadingProcessor::CreateRequestControllerInitContinueProcess, 5);
    auto logger = sync("InitDebugLogger", &LoadingProcessor::InitDebugLogger);
    auto assetsHelper = async("InitAssetsHelper", &LoadingProcessor::InitAssetsHelper);
    auto assets = lazy("CreateAssetsInitOrReloadProcess", &LoadingProcessor::CreateAssetsInitOrReloadProcess, 37);
    auto ping =
        graph->AddSyncAction([] { IServerSteps::Get().InitPingController(); }).SetDebugTag("InitPingController");
    auto onlineStatus = graph->AddSyncAction([] { AppOnlineStatusHelper::Get().SetCanShowWindow(true); });

    // Each line names what must finish before the step may start. The ping needs just the session
    // and holds up nothing else, while the account waits for the session, the logger and the
    // assets.
    moreAnalytics.AddRequirements({player});
    social.AddRequirements({player, library});
    library.AddRequirements({player});
    advertisingId.AddRequirements({player});
    syncManager.AddRequirements({server, social, player});
    windows.AddRequirements({assets});
    server.AddRequirements({player, library, social});
    session.AddRequirements({server, syncManager});
    account.AddRequirements({session, logger, assets});
    logger.AddRequirements({session});
    assets.AddRequirements({session, library, assetsHelper});
    ping.AddRequirements({session});
    onlineStatus.AddRequirements({assets});
    return graph;
}

void LoadingProcessor::InitAppSettings() {
    constexpr int FRAMES_PER_SECOND = 60;
    // std::exchange returns the old flag and sets it in one go: the first call gets false and goes
    // on, later ones get true and leave. The other steps with a flag use the same idiom.
    if (std::exchange(_initialized.appSettings, true)) return;
    Platform::Loop::SetTargetFrameRate(FRAMES_PER_SECOND);
    const std::string& variant = ConfigurationData::Instance().Library().AssetVariant();
    Core::BundleLibItem::PREFERRED_ASSET_VARIANT = variant;
    Debug::Log("Using asset variant: " + variant);
    Debug::Log(Base::Join(Platform::GraphicsDevice::GetCard().textureFormats, ", "));
}

void LoadingProcessor::InitAnalyticsServices() {
    // Without the flag each restart would hand over another instance of both services.
    if (std::exchange(_initialized.analytics, true)) return;
    GameAnalyticsController::AddService(std::make_unique<FacebookAnalyticsService>());
    GameAnalyticsController::AddService(std::make_unique<EngineAnalyticsService>());
}

// A second group, which the graph holds back until the player is ready. The first group has no
// such requirement.
void LoadingProcessor::AddAnalyticsServices() {
    if (std::exchange(_initialized.moreAnalytics, true)) return;
    GameAnalyticsController::AddService(std::make_unique<QuillmontAnalyticsService>());
    GameAnalyticsController::AddService(std::make_unique<AppsFlyerAnalyticsService>());
    GameAnalyticsController::AddService(std::make_unique<FirebaseAnalyticsService>());
    GameAnalyticsController::AttachEconomy();
}

LoadingProcessor::ProcessRef LoadingProcessor::CreatePlayerInitProcess() {
    // The player outlives a restart. The empty process keeps the step's place in the graph, so
    // that the steps requiring it can go on.
    if (_player) return ProcessFactory::CreateEmpty();
    _player = std::make_unique<Player>();
    return _player->CreateInitProcess();
}

void LoadingProcessor::InitSocialServices(Done onDone) {
    IServerSteps::Get().InitSocialLogin();
    // The login above is set up on every pass, the services once. When they are skipped, onDone
    // has to be called here, or the request controller would wait for this step forever.
    if (std::exchange(_initialized.social, true)) onDone();
    else IServerSteps::Get().InitSocialServices(std::move(onDone));
}

/// A restart that keeps the player keeps the document too: old ones are never freed.
void LoadingProcessor::InitLocalLibrary(Done onDone) {
    // On the first pass there is no data yet, so it loads whatever the option says. Later the
    // option decides.
    if (_library.CurrentData() && !_options->needReloadLibraryOnRestart) return onDone();
    _library.LoadDataFromLocal(Bind(this, [this, onDone](const std::string& fault) {
        if (!fault.empty()) {
            Debug::LogError(fault);
            // onDone is left uncalled on purpose of order: the steps that need the library stay
            // unstarted, and the failure listener takes over.
            return _listeners.onFailed();
        }
        LogLoadGameData("init_library");
        onDone();
    }));
}

void LoadingProcessor::RequestAdvertisingId() {
    const std::string id = IServerSteps::Get().AdvertisingId();
    // With no id the player keeps the value it had.
    if (id.empty()) return;
    _player->AdvertisingId = id;
    Debug::Log("RequestAdvertisingId end");
}

void LoadingProcessor::InitSyncManager() {
    if (_sync) return;
    const ControlClient* client = ControlLibrary::Client();
    // Filled first, because the manager is built from the object it points to. The interval comes
    // from the library and is 0 when that has no client data.
    _syncGame = IServerSteps::Get().SyncGame();
    _sync = std::make_unique<SyncManager>(*_syncGame, client ? client->autoSyncTime : 0);
}

void LoadingProcessor::InitWindowManager() {
    // Asked for on every pass, while the window manager below is made once and kept through
    // restarts.
    AppContent::Get().ProvideFatalErrorOverlay();
    const AppContent::LayerRefs& layers = AppContent::Get().Layers();
    if (!_windows) _windows = std::make_unique<GameWindowManager>(*layers.windows, *layers.pendingWindows);
}

void LoadingProcessor::CreateRequestController() {
    if (std::exchange(_initialized.requestController, true)) return;
    ConfigurationData& configuration = ConfigurationData::Instance();
    const auto log = [](const std::string& text) { Debug::Log("<color=black>" + text + "</color>"); };
    log("CreateRequestController");
    log("Server:" + configuration.Server().CurrentHostUrl());
    log("Embedded library:" + configuration.Library().EmbeddedLibver());
    log("Main library:" + configuration.Library().MainLibver());
    if (configuration.Server().IsDevServer(configuration.Server().GetHostUrl())) TryShowDevServerMark();
    // With no host there is no server to count the days, so the count is made here, from the local
    // clock. It changes the player's data, which is why this step requires the player.
    if (configuration.Server().GetHostUrl().empty()) CountDaysGone();
    IServerSteps::Get().CreateRequestController();
}

/// Where there is no server that does.
void LoadingProcessor::CountDaysGone() {
    constexpr int MILLISECONDS = 1000;
    // The clock's value is multiplied by 1000 for the count: 12 becomes 12000.
    Save::CountDaysGone(Player::Get().GetData(), IGameClock::Get().Now() * MILLISECONDS);
    Player::Get().SaveData();
}

/// A thin red line along the lower edge.
void LoadingProcessor::TryShowDevServerMark() {
    if (std::exchange(_initialized.devServerMark, true)) return;
    Platform::Transform& canvas = AppContent::Get().UiCanvas().GetTransform();
    Platform::SceneObject& mark = Platform::SceneObject::Create("DevServerMark", &canvas);
    auto& image = mark.Add<Platform::Image>();
    image.SetColor({1, 0, 0, 1});
    // Lets touches through to whatever lies under the mark.
    image.SetCatchesTouches(false);
    // Both anchors lie on the lower edge, from the left corner to the right, so the mark follows
    // the width of the canvas and takes its height of 8 from the size delta.
    mark.GetRect().SetAnchors({0, 0}, {1, 0});
    mark.GetRect().SetSizeDelta({8, 8});
    mark.GetRect().SetAnchoredPosition({0, 0});
}

LoadingProcessor::ProcessRef LoadingProcessor::CreateRequestControllerInitProcess() {
    // Unlike the other steps, this one sets its flag after the test for a connection. A start
    // without one leaves the flag down, and a restart with a connection can still do the work.
    if (_initialized.requestControllerInit || !InternetChecker::IsConnectionAvailable())
        return ProcessFactory::CreateEmpty();
    _initialized.requestControllerInit = true;
    auto process = std::make_shared<SerialProcess>();
    process->AddItem(IServerSteps::Get().CreateInitProcess());
    // Comes second in a serial process, so it is logged when the init has finished, not when it is
    // built.
    process->AddSyncAction(Bind(this, [this] { LogLoadGameData("request_controller"); }));
    return process;
}

LoadingProcessor::ProcessRef LoadingProcessor::CreateRequestControllerInitContinueProcess() {
    auto process = std::make_shared<SerialProcess>();
    // Tested anew on every pass, with no flag. Offline the process consists of the listener alone,
    // so onPlayerIdReady is called with or without a connection.
    if (InternetChecker::IsConnectionAvailable())
        process->AddLazyItem([] { return IServerSteps::Get().CreateInitContinueProcess(); });
    process->AddSyncAction(_listeners.onPlayerIdReady);
    return process;
}

void LoadingProcessor::InitDebugLogger() {
    if (std::exchange(_initialized.debugLogger, true)) return;
    const ControlClient* client = ControlLibrary::Client();
    auto* logger = Core::DebugLogger::Instance();
    // The logger may be absent; the step then ends quietly and the account step can go on.
    if (!logger) return;
    // Stored errors are loaded before the automatic sync is switched on.
    if (!std::exchange(_initialized.storedErrors, true)) logger->LoadErrors();
    logger->ActivateAutoSync(client ? client->kibanaSyncTime : 0);
}

void LoadingProcessor::InitAssetsHelper(Done onDone) {
    // As with the social services, a repeated pass has to report the end itself.
    if (std::exchange(_initialized.assetsHelper, true)) onDone();
    else IAssetSteps::Get().InitAssetsHelper(std::move(onDone));
}

LoadingProcessor::ProcessRef LoadingProcessor::CreateAssetsInitOrReloadProcess() {
    // The first pass initialises the assets and logs it; every later one gets a reload process
    // instead, without that log entry.
    if (std::exchange(_initialized.assets, true)) return IAssetSteps::Get().CreateReloadProcess();
    auto process = std::make_shared<SerialProcess>();
    process->AddItem(IAssetSteps::Get().CreateInitProcess());
    process->AddSyncAction(Bind(this, [this] { LogLoadGameData("init_bundles"); }));
    return process;
}

} // namespace Quillmont::Game

#pragma once
#include "core/process/ConditionalProcess.h"
#include "core/process/SerialProcess.h"
#include "game/app/loading/GameControllers.h"
#include "game/app/screens/ScreenSwitchAdController.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/GameLibraryController.h"
#include "game/player/sync/SyncManager.h"
#include "game/shell/GameWindowManager.h"

namespace Quillmont::Game {

struct AppLoadingOptions {
    bool restartMode = false; ///< the game had been loaded before
    /// Then the player, the sync and the server's session begin anew, too.
    bool needReloadLibraryOnRestart = false;
};

/// Brings the whole game to life, or back to life: the loading screen runs the process that is made here. The same
/// steps serve every start. A restart first takes down what must be built anew, and steps whose work still stands do
/// nothing.
///
/// Two graphs of steps do the work, each step with those that must be done before it. Their order is behaviour: of
/// several that are ready the first comes first.
class LoadingProcessor final : public Base::Instance<LoadingProcessor>, public Base::Trackable {
public:
    using Done = Base::Action<>;
    using ProcessRef = std::shared_ptr<Core::Process>;

    LoadingProcessor();
    ~LoadingProcessor();
    static void DisablePhysics(); ///< hair and skirts hang still

    struct Listeners {
        Done onAssetsControllerReady, onPlayerIdReady;
        Base::Action<const std::string&> onStartScreenNameDefined;
        Base::Action<bool> onRestartAllowanceChanged;
        Done onFailed; ///< the game can't be loaded; the process never ends
    };
    ProcessRef CreateLoadingProcess(const AppLoadingOptions& options, Listeners listeners);
    /// Of the run in progress; null outside one.
    const AppLoadingOptions* LoadingOptions() const { return _options ? &*_options : nullptr; }

    /// The service that knows which campaign brought the player has said so, or that it does not know.
    void CallOnAttributionReceived();
    /// Ends what would go on without the game around it.
    void DisposeForQuit();

private:
    void AddRestartDisposal(Core::SerialProcess& process);
    ProcessRef CreateInitProcess();
    void FinalizeSync(Done onDone);
    void HideCurrentGui();
    void DisposeSomeControllers();
    void DisposeLocationManagers();

    // The first graph: settings, player, library, server, windows.
    ProcessRef CreatePrimaryInitProcess();
    void InitAppSettings();
    void InitAnalyticsServices();
    void AddAnalyticsServices();
    ProcessRef CreatePlayerInitProcess();
    void InitSocialServices(Done onDone);
    void InitLocalLibrary(Done onDone);
    void RequestAdvertisingId();
    void InitSyncManager();
    void InitWindowManager();
    void CreateRequestController();
    static void CountDaysGone();
    void TryShowDevServerMark();
    ProcessRef CreateRequestControllerInitProcess();
    ProcessRef CreateRequestControllerInitContinueProcess();
    void InitDebugLogger();
    void InitAssetsHelper(Done onDone);
    ProcessRef CreateAssetsInitOrReloadProcess();

    // The second graph: everything that needs the library in force.
    ProcessRef CreateSecondaryInitProcess();
    void InitScreenSwitchAdController();
    void WaitForAttribution(Done onDone);
    void CheckAbTest(Done onDone);
    void SetPlayerLocale();
    ProcessRef CreateReloadControllersProcess();
    void InitAudioController();
    ProcessRef CreateFinalizePlayerProcess();
    ProcessRef CreatePreloadAssetsProcess();
    void UpdateLevels();
    void InitUi();
    void InitScreenSwitchOverlay();
    void CreateQuestsCutscenesController(Done onDone);

    // Where the player is to find himself.
    ProcessRef PreloadRunnerMetaGame();
    ProcessRef CreateStartScreenPreparingProcess();

    void LogLoadGameData(const std::string& type) const; ///< only of the first start

    std::optional<AppLoadingOptions> _options;
    Listeners _listeners;

    /// Steps whose work stands.
    struct Initialized {
        bool appSettings = false, analytics = false, moreAnalytics = false, social = false, devServerMark = false;
        bool storedErrors = false, assetsHelper = false, assets = false, abTest = false, locale = false;
        // Until a restart takes back what they did:
        bool requestController = false, requestControllerInit = false, debugLogger = false, audio = false;
    } _initialized;

    std::optional<SettingsController::Resolution> _startScreenResolution;
    M3::LevelImporterFactory _levelFiles;
    GameLibraryController _library;
    std::unique_ptr<Player> _player;
    std::shared_ptr<ISyncGame> _syncGame;
    std::unique_ptr<SyncManager> _sync;
    std::unique_ptr<GameWindowManager> _windows;
    std::unique_ptr<ScreenSwitchAdController> _switchAds;
    GameControllers _controllers;
    Platform::Ref<Platform::SceneObject> _adCard; ///< stands in for ads
    Base::Subscription _attribution;
    bool _isAttributionReceived = false;
    Done _onAttributionReceived;
};

} // namespace Quillmont::Game

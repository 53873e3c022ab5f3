/*
 * Brings the game up and takes it down in a fixed order. The constructor opens the start bundles,
 * installs the asset and server steps, registers with the Juggler and starts the screens. The
 * destructor goes through HandleQuit first and then withdraws what was installed. HandleQuit can
 * also come from the Juggler, and a flag lets its work happen only once.
 */
#include "game/app/root/App.h"
#include "core/audio/AudioController.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/Debug.h"
#include "core/logging/DebugLogger.h"
#include "core/util/ScreenWatcher.h"
#include "game/app/assets/AssetSteps.h"
#include "game/app/root/GameAnswers.h"
#include "game/debug/DebugTools.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/GameLibraryController.h"
#include "game/services/server/ServerSteps.h"
#include "platform/assets/Assets.h"
#include "platform/net/WebRequest.h"
#include "platform/text/Font.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

using namespace Platform;

App::App() {
    // The bundles are opened before the first asset, the default font, is asked for by name.
    for (const char* name : {"bundles_FontsEu", "bundles_Start"})
        _bundles.push_back(LocalAssetBundleLoader::OpenLasting(name));
    Label::SetDefaultFont(Assets::Get<Font>("Poetsen_One_MG"));
    IAssetSteps::Set(std::make_shared<AssetSteps>());
    GameAnswers::Give();
    // With an empty host address no ServerSteps is installed, and IServerSteps keeps whatever it
    // had before.
    if (!Core::ConfigurationData::Instance().Server().GetHostUrl().empty())
        IServerSteps::Set(std::make_shared<ServerSteps>());
    _libraryChanged = GameLibraryController::StatusChangedEvent().Subscribe([] {
        if (const ControlClient* client = ControlLibrary::Client())
            AppContent::Get().FpsChecker().SetLogTime(client->fpsLogTimeInterval);
    });
    Core::Juggler::Execute();
    Core::Juggler::AddPauseHandler(*this);
    Core::Juggler::AddQuitHandler(*this);
    DebugTools::Begin();
    _screens.Init();
    _screens.Start();
}

App::~App() {
    // If a quit signal has already come, this returns at once; otherwise the shutdown happens
    // here, while the asset and server steps are still installed.
    HandleQuit();
    DebugTools::End();
    Core::Juggler::RemovePauseHandler(*this);
    Core::Juggler::RemoveQuitHandler(*this);
    IServerSteps::Set(nullptr);
    GameAnswers::TakeBack();
    IAssetSteps::Set(nullptr);
    WebRequest::AbortAll();
}

void App::HandlePause(bool pauseStatus) {
    auto* level = M3::Match3Screen::TryGet();
    if (level && pauseStatus) level->EndMagicTime(); // the phone may end a game in the background
    _pause.OnAppPause(pauseStatus);
}

void App::HandleQuit() {
    if (std::exchange(_hasQuit, true)) return;
    if (auto* level = M3::Match3Screen::TryGet()) level->EndMagicTime();
    Core::Debug::Log("App OnApplicationQuit");
    GameControllers::KillDecorShowAnimations();
    _screens.KillAllSwitchProcesses();
    // The level is looked up again, as the steps since the first lookup may have ended it.
    if (auto* level = M3::Match3Screen::TryGet()) level->Unload(); // while it has its panels
    if (auto* watcher = Core::ScreenWatcher::Instance()) watcher->Dispose();
    _loading.DisposeForQuit();
    // Saving comes last, so errors logged by the steps above can still be written.
    if (auto* logger = Core::DebugLogger::Instance()) {
        logger->DeactivateAutoSync();
        logger->SaveErrors();
    }
}

} // namespace Quillmont::Game

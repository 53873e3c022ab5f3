#pragma once
#include "core/process/RunningProcesses.h"
#include "core/scheduler/Juggler.h"
#include "game/app/loading/LoadingProcessor.h"
#include "game/app/root/AppWatchers.h"
#include "game/app/screens/ScreenManager.h"
#include "game/meta/home/BundlePictures.h"
#include "game/shell/AppContent.h"
#include "platform/assets/Bundle.h"

namespace Quillmont::Game {

/// The game: made once, it shows the loading screen and goes on by itself from there.
class App final : public Core::IPauseHandler, public Core::IQuitHandler {
public:
    App();
    ~App();

private:
    void HandlePause(bool pauseStatus) override;
    void HandleQuit() override;

    Core::RunningProcesses _processes;
    std::vector<std::shared_ptr<Platform::Bundle>> _bundles; ///< of the loading screen
    AppContent _content;
    AppOnlineStatusHelper _onlineStatus;
    AppDiskFullHelper _diskFull;
    AppPauseHelper _pause;
    BundlePictures _pictures;
    LoadingProcessor _loading;
    ScreenManager _screens;
    Base::Subscription _libraryChanged;
    bool _hasQuit = false;
};

} // namespace Quillmont::Game

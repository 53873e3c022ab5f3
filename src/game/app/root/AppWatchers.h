#pragma once
#include "base/Event.h"
#include "base/Instance.h"

namespace Quillmont::Game {

/// The game goes to the background and returns: messages of the device, and a fresh start after a long time,
/// unless a level is under way.
class AppPauseHelper final {
public:
    static constexpr std::int64_t DEFAULT_PAUSE_LIMIT = 300; ///< seconds

    AppPauseHelper();
    void OnAppPause(bool pauseStatus);

private:
    std::int64_t _pauseEnterStamp; ///< seconds on the device's clock
};

/// Tells the player once that the disk is full.
class AppDiskFullHelper final : public Base::Trackable {
public:
    AppDiskFullHelper();

private:
    void OnDiskFull();
    bool _diskFullErrorOccured = false;
    Base::Subscription _diskFull;
};

/// Crash reports tell whether there was a network.
class AppOnlineStatusHelper final : public Base::Instance<AppOnlineStatusHelper>, public Base::Trackable {
public:
    AppOnlineStatusHelper();
    bool CanShowWindow() const { return _canShowWindow; }
    void SetCanShowWindow(bool canShow); ///< not while the game loads

private:
    static void OnChanged_OnlineStatus(bool isConnect);
    bool _canShowWindow = false;
    Base::Subscription _onlineStatus;
};

} // namespace Quillmont::Game

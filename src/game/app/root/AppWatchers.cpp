/*
 * Reacts to three kinds of news from the device: the game pausing and returning, the disk filling
 * up, and the network coming or going. The pause helper measures the absence from a stored stamp
 * and from it decides on an analytics record and a soft restart. The other two subscribe in their
 * constructors and keep the subscription in a member.
 */
#include "game/app/root/AppWatchers.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "core/storage/UniversalFile.h"
#include "core/util/InternetChecker.h"
#include "core/util/TimeUtil.h"
#include "game/app/assets/GameAssetsController.h"
#include "game/app/loading/GameControllers.h"
#include "game/app/screens/ScreenManager.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/CrashValues.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/server/GameRequestController.h"
#include "game/shell/AppContent.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/device/Memory.h"
#include "platform/device/Outside.h"
#include "platform/loop/Loop.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {

using Base::Bind;

// Starting from the present time means that a return reported before any pause is measured from
// construction, not from zero.
AppPauseHelper::AppPauseHelper() : _pauseEnterStamp(Core::TimeUtil::GetTimestamp()) {}

void AppPauseHelper::OnAppPause(bool pauseStatus) {
    Core::Debug::LogFormat("App OnApplicationPause: {0}", pauseStatus);
    const std::int64_t now = Core::TimeUtil::GetTimestamp();
    if (pauseStatus) {
        _pauseEnterStamp = now;
        GameControllers::RunNotificationsLines();
        return Platform::Memory::GiveBack(); // where memory is short, the largest program in the background goes first
    }
    const std::int64_t elapsed = now - _pauseEnterStamp;
    const ControlClient* client = ControlLibrary::Client();
    // The bound itself counts: without a client, an absence of 300 seconds is logged as a return
    // and 299 is not.
    if (elapsed >= (client ? client->pauseLimit : DEFAULT_PAUSE_LIMIT) && Player::TryGet())
        GameAnalyticsController::LogEvent(Records::SessionsData("return"));
    GameControllers::CancelNotificationsLines();
    const Player* player = Player::TryGet();
    // This stands after the notifications are cancelled, so a level under way prevents only the
    // restart.
    if (player && player->Levels && player->Levels->IsPlayingLevel()) return; // a start counts it as lost
    // A limit of 0, also used when there is no client, turns the restart off. Here the bound does
    // not count: with a limit of 1800, an absence of 1800 seconds changes nothing and 1801
    // restarts.
    if (const int limit = client ? client->forceReloadLimit : 0; limit != 0 && elapsed > limit)
        Core::Juggler::EnqueueInMainThread([] {
            // The manager is looked up when the queued call runs, as it may be gone by then.
            if (ScreenManager* screens = ScreenManager::TryGet()) screens->DoSoftRestart(true, true);
        });
}

AppDiskFullHelper::AppDiskFullHelper()
    : _diskFull(Core::UniversalFile::OnDiskFull().Subscribe(Bind(this, &AppDiskFullHelper::OnDiskFull))) {}

void AppDiskFullHelper::OnDiskFull() {
    if (std::exchange(_diskFullErrorOccured, true)) return;
    const GameRequestController* session = GameRequestController::TryGet();
    const InitControlData* control = session ? session->InitResponseControl() : nullptr;
    auto texts = *InitControlData::WindowData::For(control).diskFull;
    // The title alone decides: if it is empty, all three texts are replaced, even a description
    // that was given. Since texts is a copy, the control data stays unchanged.
    if (texts.title.empty()) texts = {"Not enough space", "Clear up some space and restart the game.", "Try again"};
    const auto* assets = GameAssetsController::TryGet();
    // The game's own window needs both the window manager and the MainUi assets. Until they are
    // there, the device's alert is used, which gets no quit action.
    if (GameWindowManager::TryGet() && assets && assets->MainUi)
        OpenDiskFullAlert(&Platform::Loop::Quit, texts.title, texts.description, texts.okBtn, true);
    else Platform::Outside::Get().ShowAlert(texts.title, texts.description, texts.okBtn, nullptr);
}

AppOnlineStatusHelper::AppOnlineStatusHelper()
    : _onlineStatus(Platform::Reachability::OnChanged().Subscribe(
          [](Platform::EReachability kind) { OnChanged_OnlineStatus(kind != Platform::EReachability::None); })) {
    // The subscription reports only changes, so the state at the start has to be recorded by hand.
    OnChanged_OnlineStatus(Core::InternetChecker::IsConnectionAvailable());
}

void AppOnlineStatusHelper::OnChanged_OnlineStatus(bool isConnect) {
    CrashValues::Set("isInternetAvailable", isConnect ? "True" : "False");
}

void AppOnlineStatusHelper::SetCanShowWindow(bool canShow) {
    // Only the change from false to true records the status afresh; repeating true, or setting
    // false, just stores the value.
    if (!std::exchange(_canShowWindow, canShow) && canShow)
        OnChanged_OnlineStatus(Platform::Reachability::IsAvailable());
}

} // namespace Quillmont::Game

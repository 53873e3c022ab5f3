/*
 * Leads the player into and out of a social account. Init fills the list of offered services, and
 * both Available and LoggedService depend on it. Login needs a session and a connection, sends the
 * init request and the save, then goes through Choose to LoginTo, which ends in Fail or in a soft
 * restart. Logout also sends the save before it leaves the account. The service and the list are
 * static, so all callers share them.
 */
#include "game/services/social/SocialLoginHelper.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/Debug.h"
#include "core/logging/LogText.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/PlayerData.h"
#include "game/player/sync/SyncManager.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/services/server/GameRequestController.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/IGameScreens.h"
#include "game/shell/windows/AccountWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/device/Outside.h"

namespace Quillmont::Game {
namespace {

// Gives the owning pointer by reference, so that SetService can put another service in its place.
std::unique_ptr<SocialService>& Service() {
    static std::unique_ptr<SocialService> service = std::make_unique<SocialService>();
    return service;
}

// Whoever signs in may do so from a window: these come on top of it, not after it.

void TellNoConnection(const SocialLoginHelper::OnLogin& onDone) {
    OpenInternetAlertWindow([onDone] { onDone(false); }, false);
}

// Without screens there is no loading to show or hide, and onDone runs at once so that the chain
// goes on.
void SetLoadingShown(bool isShown, Base::Action<> onDone) {
    if (auto* screens = IGameScreens::TryGet()) screens->SetLoadingShown(isShown, std::move(onDone));
    else onDone();
}

/// The account that the player leaves keeps all that was done with it. What can't be sent now he is asked about later.
void SendSave(Base::Action<> onDone) {
    SetLoadingShown(true, nullptr);
    // The flag from UpdateData is ignored: once it answers, the loading is hidden and onDone
    // follows, whether or not the save went out.
    const Base::Action<bool> hide = [onDone](bool) { SetLoadingShown(false, onDone); };
    if (SyncManager* sync = SyncManager::TryGet()) sync->UpdateData(true, hide);
    else hide(false);
}

/// Another account has another save.
void StartAnew() {
    if (IGameScreens* screens = IGameScreens::TryGet()) screens->DoSoftRestart(true, false);
}

} // namespace

// The former service is destroyed here, so a pointer that GetInstance gave for Facebook must not
// be kept across this call.
void SocialLoginHelper::SetService(std::unique_ptr<SocialService> service) {
    Service() = service ? std::move(service) : std::make_unique<SocialService>();
}

void SocialLoginHelper::Init() {
    const ControlClient* client = ControlLibrary::Client();
    // Cleared first so that Init can be repeated: a service that is no longer offered disappears,
    // and LoggedService stops counting it even if its sign-in is still remembered.
    _availablePlatforms.clear();
    const bool hasServer = !Core::ConfigurationData::Instance().Server().GetHostUrl().empty();
    if (hasServer && client && client->fbAuthorizeButtonsEnabled)
        _availablePlatforms.push_back(ESocialService::Facebook);
}

/// A service that can't begin must not keep the game from it.
void SocialLoginHelper::InitSocialServices(Done onDone) {
    if (!Available()) return onDone();
    // Shared because finish is copied into Initialize, yet the catch below must see what that copy
    // did. If onDone throws while Initialize is still running, the flag is already true and the
    // error is passed on, instead of onDone being run a second time.
    const auto hasBegun = std::make_shared<bool>(false);
    const auto finish = [onDone, hasBegun] {
        *hasBegun = true;
        const ControlClient* client = ControlLibrary::Client();
        Service()->SetAutoLogAppEvents(client && client->facebook.setAutoLogAppEventsEnabled);
        onDone();
    };
    // A service that has begun before is not initialized again, but finish still applies the
    // present setting for app events.
    if (Service()->IsInitialized()) return finish();
    try {
        Service()->Initialize(finish);
    } catch (const std::exception& error) {
        if (*hasBegun) throw; // what comes afterwards has failed
        Core::Debug::LogWarning(std::string("a social service does not begin: ") + error.what());
        finish();
    }
}

SocialService* SocialLoginHelper::GetInstance(ESocialService service) {
    // Apple gets one shared object that never signs anybody in, while None and Google get null.
    static InertSocialService apple;
    if (service == ESocialService::Facebook) return Service().get();
    return service == ESocialService::Apple ? &apple : nullptr;
}

ESocialService SocialLoginHelper::LoggedService() {
    // The first signed-in service in the offered order wins. With Apple and Facebook offered,
    // Apple's instance says no, so Facebook is asked next.
    for (const ESocialService service : _availablePlatforms)
        if (const SocialService* instance = GetInstance(service); instance && instance->IsLoggedIn()) return service;
    return ESocialService::None;
}

std::string SocialLoginHelper::ServerName(ESocialService service) {
    switch (service) {
    case ESocialService::None:
        return {};
    case ESocialService::Apple:
        return "apple";
    case ESocialService::Facebook:
        return "fb";
    // Leaves the switch for the throw below, as does a value outside the enum.
    case ESocialService::Google:
        break;
    }
    throw Base::Error("the server does not know this social service");
}

void SocialLoginHelper::Login(OnLogin onDone) {
    GameRequestController* session = GameRequestController::TryGet();
    if (!session || !Core::InternetChecker::IsConnectionAvailable()) return TellNoConnection(onDone);
    SetLoadingShown(true, nullptr);
    // With a session the loading stays up until SendSave hides it; without one it is hidden first,
    // and only then does the window about the connection open.
    session->TrySendInitRequest([onDone](bool hasSession) {
        if (hasSession) SendSave([onDone] { Choose(onDone); });
        else SetLoadingShown(false, [onDone] { TellNoConnection(onDone); });
    });
}

void SocialLoginHelper::Choose(const OnLogin& onDone) {
    const auto login = [onDone](ESocialService service) { LoginTo(service, onDone); };
    // A single offered service needs no question, so its sign-in starts without the window.
    if (_availablePlatforms.size() == 1) login(_availablePlatforms.front());
    else OpenSocialLoginWindow(login, false);
}

void SocialLoginHelper::LoginTo(ESocialService service, const OnLogin& onDone) {
    SocialService* chosen = GetInstance(service);
    if (!chosen) return onDone(false);
    chosen->Login([service, onDone](const SocialService::LoginResult& result) {
        // The state of the offered services decides here, not the fields of the result. A service
        // must therefore count as signed in before it calls back.
        if (!IsLoggedIn()) return Fail(service, result, onDone);
        // The id is stored and the caller told before the restart is asked for, so onDone is not
        // left waiting on a game that starts anew.
        Player::Get().Settings->SetSocialId(result.userId);
        onDone(true);
        StartAnew();
    });
}

void SocialLoginHelper::Fail(ESocialService service, const SocialService::LoginResult& result, const OnLogin& onDone) {
    // Cancelling is not logged as an error, but the analytics event and the end of the call below
    // follow in both cases.
    if (!result.isCancelled) {
        Core::Debug::LogErrorFormat("FB LoginResult Error={0}", Core::QuoteForLog(result.error));
        Core::Debug::LogErrorFormat("FB LoginResult RawResult={0}", Core::QuoteForLog(result.rawResult));
    }
    GameAnalyticsController::LogEvent(Records::CheckInMeta(service == ESocialService::Apple, "error", {}));
    // With a window manager onDone is left to the error window; without one it has to be called
    // here, or the caller would never hear the end.
    if (GameWindowManager::TryGet()) OpenSocialLoginErrorWindow([onDone] { onDone(false); }, false);
    else onDone(false);
}

void SocialLoginHelper::Logout() {
    if (!IsLoggedIn()) return;
    // The service is remembered before the save begins, and left only after it. The save thus goes
    // out while the old account is still signed in, and the id is cleared before the restart.
    SendSave([service = LoggedService()] {
        GetInstance(service)->Logout();
        Player::Get().Settings->SetSocialId({});
        StartAnew();
    });
}

void SocialLoginHelper::TryGiveLoginReward(Done onDone) {
    // Nobody signed in, or a reward already received: the caller goes on at once, with no window.
    if (!IsLoggedIn() || Player::Get().GetData().fbRewardReceived) return onDone();
    OpenSocialLoginRewardWindow(LoggedService(), false, std::move(onDone), true);
}

void SocialLoginHelper::OpenGroupId(const std::string& groupId) {
    // The app's own scheme is of use only where Facebook's Android app is installed; elsewhere the
    // same id is opened as a web page.
    const bool hasApp = Platform::Outside::Get().IsAppInstalled("com.facebook.katana");
    Platform::Outside::Get().OpenUrl((hasApp ? "fb://page/" : "https://www.facebook.com/") + groupId);
}

} // namespace Quillmont::Game

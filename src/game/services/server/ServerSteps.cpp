/*
 * Runs the server side of start-up: it owns the request controller and the ping controller, and
 * reads start-up values from the init response, with fallbacks where that has none.
 * CreateRequestController has to run before the init processes, the values from the response,
 * TryCheckAbTest and SetServerLocale, because these use _session without checking it. The social
 * steps are handed on to SocialLoginHelper.
 */
#include "game/services/server/ServerSteps.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/services/server/ServerAnswers.h"
#include "game/services/social/SocialLoginHelper.h"
#include "game/shell/AppContent.h"
#include "platform/device/Outside.h"

namespace Quillmont::Game {

ServerSteps::ServerSteps()
    : _fatalError(Core::RequestController::OnGetFatalError().Subscribe(
          [](int errorCode) { AppContent::Get().ShowFatalError(errorCode); })) {
    // Paired with TakeBack in the destructor and not with Dispose, so the answers stay in place
    // after an explicit Dispose until the object itself goes.
    ServerAnswers::Give();
}

ServerSteps::~ServerSteps() {
    Dispose();
    ServerAnswers::TakeBack();
}

std::string ServerSteps::AdvertisingId() {
    // A device that refuses the identifier must not stop start-up: the failure becomes a warning
    // and an empty text.
    try {
        return Platform::Outside::Get().RequestAdvertisingIdentifier();
    } catch (const std::exception& error) {
        Core::Debug::LogWarningFormat("RequestAdvertisingIdentifier NotAvailable, description={0}", error.what());
        return {};
    }
}

void ServerSteps::CreateRequestController() {
    const Player& player = Player::Get();
    _session = std::make_shared<GameRequestController>(player.PlayerId(), player.Settings->Locale(),
                                                       Core::ConfigurationData::Instance().Server().GetHostUrl());
    _session->Init(nullptr);
}

void ServerSteps::InitPingController() {
    // A repeated call keeps the controller that already runs; after Dispose a new one is made.
    if (_ping) return;
    _ping = std::make_unique<PingController>();
    _ping->Initialize();
}

void ServerSteps::Dispose() {
    _ping.reset();
    // The session is shared, so dropping this pointer alone might not end it; it is disposed
    // explicitly first. Both pointers are empty afterwards, which makes a second call, such as the
    // destructor's, do nothing.
    if (_session) _session->Dispose();
    _session.reset();
}

std::shared_ptr<ISyncGame> ServerSteps::SyncGame() { return ServerAnswers::MakeSyncGame(); }

int ServerSteps::BundleLoaderProcessCount() {
    const InitControlData* control = _session->InitResponseControl();
    return control ? control->bundleLoaderProcessCount : 0;
}

std::string ServerSteps::DownloadSizeFormat() {
    const InitControlData* control = _session->InitResponseControl();
    // Missing control data and an empty format both lead to the default of the base class.
    return control && !control->downloadSizeFormat.empty() ? control->downloadSizeFormat
                                                           : IServerSteps::DownloadSizeFormat();
}

std::optional<IServerSteps::AttributionWait> ServerSteps::GetAttributionWait() {
    const InitControlData* control = _session->InitResponseControl();
    // Without control data the caller still gets a value, a default-made wait, and not an empty
    // optional.
    if (!control) return AttributionWait();
    return AttributionWait{control->afAttributionWaitingTime, control->afAttributionErrorEnable};
}

void ServerSteps::SetServerLocale() { Player::Get().Settings->SetLocale(_session->AuthData().locale); }

void ServerSteps::InitSocialLogin() { SocialLoginHelper::Init(); }
void ServerSteps::InitSocialServices(Done onDone) { SocialLoginHelper::InitSocialServices(std::move(onDone)); }
void ServerSteps::TryGiveLoginReward(Done onDone) { SocialLoginHelper::TryGiveLoginReward(std::move(onDone)); }
bool ServerSteps::CanLogIn() { return SocialLoginHelper::Available() && !SocialLoginHelper::IsLoggedIn(); }
bool ServerSteps::FacebookOnly() { return SocialLoginHelper::FacebookOnly(); }
void ServerSteps::Login(Done onDone) {
    // The outcome is dropped: onDone runs after a failed sign-in just as after a successful one.
    SocialLoginHelper::Login([onDone](bool) { onDone(); });
}

} // namespace Quillmont::Game

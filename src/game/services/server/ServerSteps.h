#pragma once
#include "game/services/server/IServerSteps.h"
#include "game/services/server/GameRequestController.h"
#include "game/services/server/PingController.h"

namespace Quillmont::Game {

/// Start-up with the game's server. While it lives, the server also answers those who ask for the time, report what
/// players do, and hand out presents.
class ServerSteps final : public IServerSteps {
public:
    ServerSteps();
    ~ServerSteps();

    std::string AdvertisingId() override;

    void CreateRequestController() override;
    ProcessRef CreateInitProcess() override { return _session->InitProcess(); }
    ProcessRef CreateInitContinueProcess() override { return _session->InitContinueProcess(); }
    void InitPingController() override;
    void Dispose() override;
    int BundleLoaderProcessCount() override;
    std::string DownloadSizeFormat() override;
    std::shared_ptr<ISyncGame> SyncGame() override;

    std::optional<AttributionWait> GetAttributionWait() override;
    void TryCheckAbTest(Done onDone) override { _session->TryCheckAbTest(std::move(onDone)); }
    void SetServerLocale() override;

    void InitSocialLogin() override;
    void InitSocialServices(Done onDone) override;
    void TryGiveLoginReward(Done onDone) override;
    bool CanLogIn() override;
    bool FacebookOnly() override;
    void Login(Done onDone) override;

private:
    std::shared_ptr<GameRequestController> _session;
    std::unique_ptr<PingController> _ping;
    Base::Subscription _fatalError;
};

} // namespace Quillmont::Game

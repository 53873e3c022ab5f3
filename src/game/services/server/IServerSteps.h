#pragma once
#include "core/process/ProcessFactory.h"
#include "base/Door.h"
#include "game/player/sync/SyncGame.h"
#include <optional>

namespace Quillmont::Game {

/// What start-up asks of the game's server, the account and the services of the device. Whoever is asked to call back
/// does so once, whatever happens. The answers here are those of a game without a server.
class IServerSteps : public Base::Door<IServerSteps> {
public:
    using Done = Base::Action<>;
    using ProcessRef = std::shared_ptr<Core::Process>;
    virtual ~IServerSteps() = default;

    virtual std::string AdvertisingId() { return {}; }

    // The session. It is disposed before a restart that begins a new one.

    virtual void CreateRequestController() {}
    virtual ProcessRef CreateInitProcess() { return Core::ProcessFactory::CreateEmpty(); }
    /// The program's version, then the account and its save.
    virtual ProcessRef CreateInitContinueProcess() { return Core::ProcessFactory::CreateEmpty(); }
    virtual void InitPingController() {}
    virtual void Dispose() {}
    virtual int BundleLoaderProcessCount() { return 0; } ///< downloads at one time; 0 is the usual number
    virtual std::string DownloadSizeFormat() { return "MB"; }
    /// For the player of this session.
    virtual std::shared_ptr<ISyncGame> SyncGame() { return std::make_shared<ISyncGame>(); }

    /// How long to wait for news of the campaign that brought the player.
    struct AttributionWait {
        float seconds = 0; ///< above 0 in place of the usual
        bool isError = false;
    };
    virtual std::optional<AttributionWait> GetAttributionWait() { return std::nullopt; } ///< none: nobody will tell
    /// The player's test group, and the library that belongs to it.
    virtual void TryCheckAbTest(Done onDone) { onDone(); }
    virtual void SetServerLocale() {}

    // Signing in.

    virtual void InitSocialLogin() {} ///< in each start
    virtual void InitSocialServices(Done onDone) { onDone(); }
    virtual void TryGiveLoginReward(Done onDone) { onDone(); }
    virtual bool CanLogIn() { return false; } ///< there is a service, and the player is not signed in
    virtual bool FacebookOnly() { return false; }
    virtual void Login(Done onDone) { onDone(); }
};

} // namespace Quillmont::Game

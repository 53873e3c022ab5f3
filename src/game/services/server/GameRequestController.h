#pragma once
#include "core/process/Process.h"
#include "core/server/RequestController.h"
#include "game/services/server/GameResponses.h"

namespace Quillmont::Game {

/// The game's session with its server. Every request first begins the session and signs the player in; what can't be
/// done is tried once, and the request then goes out without it. Start-up makes one, and a new one after each restart
/// that begins afresh.
class GameRequestController final : public Core::RequestController {
public:
    using Done = Base::Action<>;
    using ProcessRef = std::shared_ptr<Core::Process>;

    GameRequestController(const std::string& playerId, const std::string& preferedLocale,
                          const std::string& initialServerUrl);
    /// Null without a session.
    static GameRequestController* TryGet() { return dynamic_cast<GameRequestController*>(RequestController::TryGet()); }

    ProcessRef InitProcess();
    /// Make it when it is to run: what it does depends on how the session began.
    ProcessRef InitContinueProcess();

    /// Begins the session unless it has begun. Who comes while that is done waits for it, and hears the same.
    void TrySendInitRequest(Base::Action<bool> onDone);
    /// Signs the player in and takes over the server's save. Who comes meanwhile waits, as above.
    void TrySendAuthorizeRequest(Base::Action<bool> onDone);
    /// Never ends for a game that is too old.
    void TryCheckAppVersion(Done onDone);
    /// Which library the player gets: see LibrarySwitch.
    void TryCheckAbTest(Done onDone);

    /// By numbers between dots; 0 for equal ones and for what can't be compared, which is then told.
    static int CompareAppVersions(const std::string& a, const std::string& b, bool& errorOccured);

    /// What the server has told when the session began. Null until then.
    const InitControlData* InitResponseControl() const { return _initResponseControl.get(); }
    std::shared_ptr<const InitControlData> SharedControl() const { return _initResponseControl; }
    using LibraryData = InitConnectionResponse::LibraryData;
    struct Libraries {
        LibraryData main, current, next; ///< without an address where the server knows none
        std::optional<std::vector<InitConnectionResponse::AbTestingItemData>> abTesting;
    };

    /// Presents that the player has not seen yet.
    std::vector<AuthorizeResponse::ResponseReward> rewards;

    void RedirectToMarketAndQuitApplication() const;
    /// Tells the player that the session is over; the game ends with that.
    static const Done& GetOnServerErrorAction();

private:
    static constexpr int FAILED_REQUEST_THRESHOLD = 1;

    void PerformInit(Done onDone) override;
    void PerformSend(const Core::Request& request, Done onDone) override;

    bool IsCurrent() const { return TryGet() == this; }
    using Waiting = std::vector<Base::Action<bool>>;
    static void Answer(Waiting& waiting, bool isSuccess);
    /// Whether this attempt is left out because the one before has failed.
    bool SkipsAfterFailure();
    void OnInitAnswer(const Core::RequestResult<InitConnectionResponse>& result);
    void TakeSession(const InitConnectionResponse& answer, std::uint64_t serverTime);
    void OnAuthorizeAnswer(const Core::RequestResult<AuthorizeResponse>& result);
    void Sync();
    bool CheckAppVersion();
    static bool CheckClientNeedUpdateForAb(const std::string& libraryUpdateVersion);

    Waiting _waitingForInit, _waitingForPlayer; ///< while the request is on its way
    int _currentFailedRequests = 0;
    bool _isInitRequestDone = false;
    bool _isAuthorized = false;
    bool _isNewUser = false;
    std::shared_ptr<const InitControlData> _initResponseControl;
    Libraries _libraries;
};

/// Lets developers play another version of the library. It is set before a restart and counts once.
struct LibraryHack {
    inline static bool enableLibraryHackModeOnUpdate = false;
    inline static bool disableLibraryHackModeOnUpdate = false; ///< back to what other players have
    inline static std::string initLibverHackLibrary, targetLibraryHackLibver;
    static void Clear();
};

} // namespace Quillmont::Game

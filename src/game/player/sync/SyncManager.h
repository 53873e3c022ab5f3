#pragma once
#include "base/Instance.h"
#include "core/scheduler/Juggler.h"
#include "game/player/sync/SyncGame.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {

/// Keeps the save and the server's copy of it in step. While it is active it sends what has changed, some time after
/// the last update or when the device comes online. Of two saves the payments are added up; what else differs is taken
/// from one of them. Where both devices have something to lose, the player chooses at the next start. Who signs in or
/// out gets the game of that account, and is asked before one that was played goes: no account's game is ever sent as
/// another's.
class SyncManager final : public Base::Instance<SyncManager>, public Base::Trackable, public Core::IPauseHandler {
public:
    using OnDone = Base::Action<bool>; ///< hears whether it ended without a failure

    using Retry = Base::Action<OnDone>;
    /// Keeps what it gets until it is time to try again.
    using RetryTrigger = Base::Action<Retry>;

    /// `autoSyncTime` are the seconds between two updates, 30 unless positive.
    SyncManager(ISyncGame& game, int autoSyncTime, RetryTrigger mandatoryUpdateRetryTrigger = nullptr);
    ~SyncManager();

    void Activate();
    /// An update under way ends as done; its answer is dropped. Until the next Activate the save stays the one it is.
    void Dispose();

    /// Sends what the server lacks, after a look at what it has. One at a time: who asks meanwhile shares the result.
    void UpdateData(bool force, OnDone onDone);
    /// An update that must succeed: the trigger says when it is tried again. Without one a failure ends it, too.
    void UpdateDataMandatory(Base::Action<> onDone);
    /// Decides between the save and the server's copy. With `isAuth` the start waits for it, but not until what has
    /// changed is sent.
    void Merge(const ResponseGame& server, OnDone onDone, std::uint32_t serverSessionId, bool isAuth);
    /// Sends the save as it is.
    void Sync(OnDone onDone);
    /// Lets the player end a conflict, between the two halves of start-up; true when the game must restart then.
    void Finalize(OnDone onDone);

private:
    void HandlePause(bool pauseStatus) override;
    void TimerSync();
    void StopTimer();
    static Platform::Routine WaitAndUpdate(SyncManager& manager);

    void HandleServerData(const SyncGetDataResponse* answer);
    void FinishUpdate(bool success);
    void FinishMandatoryUpdate(bool success, const Base::Action<>& onDone);
    /// Whether the player must choose between the save and the server's copy; else which of them stays.
    enum class EChoice { Ask, Local, Server };
    EChoice Choose(const ResponseGame& server) const;
    EChoice ChooseAccount(const ResponseGame& server) const;
    void EndConflict(bool useLocal, OnDone onSent);

    ISyncGame& _game;
    float _autoSyncTime;
    RetryTrigger _mandatoryUpdateRetryTrigger;
    bool _isMandatoryUpdating = false; ///< it waits for the trigger
    Platform::RoutineHandle _timer;
    Base::Subscription _onlineStatus;
    bool _isActive = false;
    bool _isHeld = false; ///< it was active: a level is played, or the player signs in
    bool _isUpdating = false;
    std::uint64_t _updateNumber = 0; ///< answers to an earlier one are late
    std::vector<OnDone> _syncCallbacks;
    std::optional<ResponseGame> _conflict; ///< changed on another device while this one had unsent changes
};

} // namespace Quillmont::Game

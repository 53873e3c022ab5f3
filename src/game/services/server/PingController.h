#pragma once
#include "base/Instance.h"
#include "core/scheduler/Juggler.h"
#include "core/server/Response.h"

namespace Quillmont::Game {

/// Estimates the server's time. Every answer of the server tells it; in between the estimate follows the device's
/// clock, but never by more than a little at once: whoever moves that clock gains nothing. So it lags behind after a
/// pause, until the server has answered, who is asked at once.
class PingController final : public Base::Instance<PingController>,
                             public Base::Trackable,
                             public Core::IUpdateHandler,
                             public Core::IPauseHandler {
public:
    ~PingController();

    /// Listens to the session that there is now, and asks the server whenever it has told nothing for a while.
    void Initialize();

    std::uint64_t LastReceivedServerTime() const { return _lastReceivedServerTime; } ///< milliseconds; 0: none yet
    /// 0 while unknown, and moved as testers have moved the clock.
    std::uint64_t ApproximateServerTimeMs() const;
    std::int64_t ApproximateServerTimeSec() const {
        return static_cast<std::int64_t>(ApproximateServerTimeMs() / 1000);
    }

    Base::Event<> OnServerStampUpdate; ///< each time the estimate moves on by itself

private:
    static constexpr int DEFAULT_SYNC_TIME = 30; ///< seconds

    void OnSystemGet(const Core::Response::SystemData& system);
    void Update() override;
    void HandlePause(bool pauseStatus) override;
    static Platform::Routine Ping(PingController& controller);
    bool NeedsPing() const;

    int _syncTime = DEFAULT_SYNC_TIME;
    Platform::RoutineHandle _pingRoutine;
    Base::Subscription _systemGet;
    std::int64_t _lastServerTimeSyncTimestamp = 0; ///< the device's time of the last answer or step
    std::uint64_t _clientDelta = 0;                ///< seconds since the last answer
    std::uint64_t _lastReceivedServerTime = 0;
};

} // namespace Quillmont::Game

/*
 * Keeps a running estimate of the server's time. An answer that carries a time sets the base,
 * Update then adds seconds of the device's clock in limited steps, and a routine pings when the
 * base has grown old. Update is registered only by the first such answer, so until then the
 * estimate is 0.
 */
#include "game/services/server/PingController.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/PlayerData.h"
#include "game/services/server/GameRequests.h"

namespace Quillmont::Game {
namespace {

constexpr std::uint64_t DEFAULT_TIME_DELTA_VALUE = 1; ///< seconds

/// The most that one step of the estimate may add, in seconds.
std::uint64_t LongestStep() {
    const ControlClient* client = ControlLibrary::Client();
    // Fractions are dropped: 2.7 gives 2, while 0.5, a negative value or a missing client ends as
    // the default of 1.
    const auto longest = static_cast<std::uint64_t>(client ? std::max(0.0f, client->maxTimeDelta) : 0);
    return longest > 0 ? longest : DEFAULT_TIME_DELTA_VALUE;
}

} // namespace

PingController::~PingController() {
    // The routine loops forever on a reference to this object, so it has to end first.
    if (_pingRoutine) Core::Juggler::StopRoutine(_pingRoutine);
    Core::Juggler::RemoveUpdateHandler(*this);
    Core::Juggler::RemovePauseHandler(*this);
}

void PingController::Initialize() {
    const ControlClient* client = ControlLibrary::Client();
    if (client && client->pingSyncTime > 0) _syncTime = client->pingSyncTime;
    if (auto* session = Core::RequestController::TryGet())
        _systemGet = session->OnSystemGet.Subscribe(Bind(this, &PingController::OnSystemGet));
    Core::Juggler::AddPauseHandler(*this);
    _pingRoutine = Core::Juggler::StartRoutine(Ping(*this));
}

void PingController::OnSystemGet(const Core::Response::SystemData& system) {
    if (system.time == 0) return;
    // Must come before the new time is stored: 0 marks the first answer, and the handler is to be
    // added once.
    if (_lastReceivedServerTime == 0) Core::Juggler::AddUpdateHandler(*this);
    _lastServerTimeSyncTimestamp = IGameClock::Get().Now();
    _clientDelta = 0;
    _lastReceivedServerTime = system.time;
}

/// A clock that was set back counts like one that was set forward.
void PingController::Update() {
    const std::int64_t now = IGameClock::Get().Now();
    const auto elapsed = static_cast<std::uint64_t>(now - _lastServerTimeSyncTimestamp);
    if (elapsed == 0) return;
    // For a clock set back by 10 seconds the unsigned difference is 2^64 - 10, which min cuts down
    // to one longest step.
    _clientDelta += std::min(LongestStep(), elapsed);
    _lastServerTimeSyncTimestamp = now;
    OnServerStampUpdate.Raise();
}

void PingController::HandlePause(bool pauseStatus) {
    if (!pauseStatus && Core::InternetChecker::IsConnectionAvailable()) PingRequest::Send();
}

std::uint64_t PingController::ApproximateServerTimeMs() const {
    if (_lastReceivedServerTime == 0) return 0;
    Player* player = Player::TryGet();
    const auto hack = static_cast<std::uint64_t>(player ? player->GetData().timeHack : 0);
    return _lastReceivedServerTime + (_clientDelta + hack) * 1000;
}

bool PingController::NeedsPing() const {
    const std::uint64_t now = ApproximateServerTimeMs();
    return now == 0 || now - _lastReceivedServerTime >= static_cast<std::uint64_t>(_syncTime) * 1000;
}

Platform::Routine PingController::Ping(PingController& controller) {
    for (;;) {
        if (Core::InternetChecker::IsConnectionAvailable() && controller.NeedsPing()) PingRequest::Send();
        // With 30 seconds, an answer one second after a check lets the next check find about 29
        // and send nothing; the ping then goes out at the one after.
        co_await Platform::WaitReal{static_cast<float>(controller._syncTime)};
    }
}

} // namespace Quillmont::Game

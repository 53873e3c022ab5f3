/*
 * Keeps the real lives in the save and a fake copy for the screen, and turns elapsed time into
 * lives. All waiting is measured from lastAutoIncrementStamp, which TakePeriods moves on by whole
 * periods. Init settles the time away from the game; after that Update does so while the timer
 * runs, which is needed only while lives are missing or infinite. ReloadData must come before
 * Init, and both before the rest.
 */
#include "game/player/economy/LiveController.h"
#include "game/player/economy/IEconomyLog.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/Price.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

int Now() { return static_cast<int>(IGameClock::Get().ServerOrDeviceNow()); }

} // namespace

void LiveController::ReloadData(Save::PlayerData& data) {
    _livesData = &data.lives;
    // Starts from the present state, so that Update reports only an end that comes after loading.
    _lastInfiniteLives = IsInfinite();
    if (_livesData->maxCount == 0) SetDefaultMaxLivesCount();
    // Copied after the default maximum is filled in, so both sets begin equal.
    _fakeLivesData = data.lives;
}

void LiveController::Clear() {
    DeactivateTimer();
    _livesData = nullptr;
    _fakeLivesData = {};
}

void LiveController::Init() {
    const ControlClient* control = ControlLibrary::Client();
    // Has to be known before TakePeriods, which measures the waiting time with it.
    _autoIncrementPeriod = control ? control->lives.autoIncrementTime : 0;
    if (const int periods = TakePeriods()) {
        const int old = Count();
        // Written directly and not through ChangeLiveDatas, which would refuse it while lives are
        // infinite.
        _livesData->count = std::min(old + periods, _livesData->maxCount);
        _fakeLivesData.count = Count();
        IEconomyLog::Get().DropChanged({"lives_restore_offline", "reward", 0, 0, Count() - old});
    }
    if (HasWork()) ActivateTimer();
}

void LiveController::Dispose() { Clear(); }

bool LiveController::IsInfinite() const { return Now() < _livesData->infiniteLivesEndStamp; }

int LiveController::InfiniteLivesTimeLeft() const { return std::max(_livesData->infiniteLivesEndStamp - Now(), 0); }

int LiveController::GetTimeToAutoIncrement(bool allowNegative) const {
    if (IsFull()) return 0;
    const int left = _livesData->lastAutoIncrementStamp + _autoIncrementPeriod - Now();
    return allowNegative ? left : std::max(left, 0);
}

bool LiveController::HasEnough(const PriceItem& item) const { return HasEnough(item.value); }

void LiveController::ChangeRealLivesData(int delta, bool forced) {
    if (!forced && !CanChange(delta)) return;
    // The wait begins when the lives stop being full. With an old stamp the life just spent could
    // come back at the next tick. The check has to precede the new count.
    if (delta < 0 && IsFull()) _livesData->lastAutoIncrementStamp = Now();
    _livesData->count = std::max(std::min(Count() + delta, _livesData->maxCount), 0);
    if (delta != 0) DispatchInternalDataChanged();
    if (HasWork()) ActivateTimer();
}

void LiveController::ChangeFakeLivesData(int delta, bool forced) {
    if (!forced && !CanChange(delta)) return;
    // The limit is the saved maximum, as SyncDatas does not renew the one in the fake copy.
    _fakeLivesData.count = std::max(std::min(FakeCount() + delta, _livesData->maxCount), 0);
    if (delta != 0) OnFakeChanged.Raise();
}

void LiveController::ChangeLiveDatas(int delta, bool forced) {
    ChangeRealLivesData(delta, forced);
    ChangeFakeLivesData(delta, forced);
}

void LiveController::SyncDatas() {
    const int maxCount = _fakeLivesData.maxCount;
    _fakeLivesData = *_livesData;
    _fakeLivesData.maxCount = maxCount;
}

void LiveController::ReserveLife() {
    ChangeLiveDatas(-1, false);
    // While lives are infinite the call above took nothing, so there is nothing in reserve.
    _hasReservedLife = !IsInfinite();
    DispatchInternalDataChanged();
}

void LiveController::UnreserveLife(bool isWin) {
    // A win returns the life that ReserveLife took. For a loss it is gone already and is only
    // reported here.
    if (isWin) ChangeLiveDatas(1, false);
    else IEconomyLog::Get().DropChanged({"lives_spent", "spend", 0, 0, -1});
    DispatchInternalDataChanged();
}

void LiveController::AddInfiniteLives(int seconds) {
    if (seconds <= 0) return;
    // Time still left is extended: with 300 seconds to go, 600 more make 900. An end that has
    // passed counts from now instead.
    _livesData->infiniteLivesEndStamp = (IsInfinite() ? _livesData->infiniteLivesEndStamp : Now()) + seconds;
    _lastInfiniteLives = true;
    ActivateTimer();
    // Lives are infinite by now, so this works only because FillLives forces its change.
    FillLives();
    DispatchInternalDataChanged();
}

void LiveController::SetDefaultMaxLivesCount() {
    const ControlClient* control = ControlLibrary::Client();
    if (control && control->lives.max > 0) ChangeLivesMaxCount(control->lives.max);
}

void LiveController::ChangeLivesMaxCount(int maxCount) {
    if (IsFull()) _livesData->lastAutoIncrementStamp = Now(); // the first new life takes its whole time
    _livesData->maxCount = maxCount;
    if (maxCount < Count()) {
        _livesData->count = maxCount;
        // The lives are full after the cut, so this stops the timer unless they are infinite.
        Update();
    }
    if (HasWork()) ActivateTimer();
    OnFakeChanged.Raise();
    DispatchInternalDataChanged();
}

int LiveController::TakePeriods() {
    const int now = Now();
    const int ahead = _livesData->lastAutoIncrementStamp - now;
    // Until the server's time is known, a stamp up to one period ahead is left alone; once it is
    // known, no stamp may lie ahead.
    if (ahead > _autoIncrementPeriod || (ahead > 0 && IGameClock::Get().ServerNow()))
        _livesData->lastAutoIncrementStamp = now; // left by a device whose clock was ahead
    // With a period of 600, a stamp of 1000 and a time of 2300, 700 are over. That makes 700 / 600
    // + 1 = 2 periods and a stamp of 2200, so the remaining 100 seconds count towards the next
    // life.
    const int over = now - _livesData->lastAutoIncrementStamp - _autoIncrementPeriod;
    if (over < 0) return 0;
    // A period of 0 would divide by zero; it counts as one period for each call.
    const int periods = (_autoIncrementPeriod ? over / _autoIncrementPeriod : 0) + 1;
    _livesData->lastAutoIncrementStamp += _autoIncrementPeriod * periods;
    return periods;
}

int LiveController::RestoreLives() {
    if (IsFull()) return 0;
    const int lives = std::min(TakePeriods(), CountToFull());
    if (lives > 0) ChangeLiveDatas(lives, false);
    return lives;
}

void LiveController::Update() {
    // Infinite lives run out by the clock alone, with no call to mark it. Comparing with the last
    // known state dispatches the end once.
    if (_lastInfiniteLives && !IsInfinite()) {
        _lastInfiniteLives = false;
        DispatchInternalDataChanged();
    }
    if (RestoreLives() == 1) IEconomyLog::Get().DropChanged({"lives_restore_online", "reward", 0, 0, 1});
    if (!HasWork()) DeactivateTimer();
    OnTick.Raise();
}

void LiveController::HandlePause(bool pauseStatus) {
    if (pauseStatus) return;
    RestoreLives();
    if (HasWork()) ActivateTimer();
}

void LiveController::ActivateTimer() {
    // Many paths ask for the timer; the flag makes sure that the handlers are added once until
    // they are removed.
    if (std::exchange(_isTimerActive, true)) return;
    Core::Juggler::AddUpdateHandler(*this);
    Core::Juggler::AddPauseHandler(*this);
}

void LiveController::DeactivateTimer() {
    if (!std::exchange(_isTimerActive, false)) return;
    Core::Juggler::RemoveUpdateHandler(*this);
    Core::Juggler::RemovePauseHandler(*this);
}

} // namespace Quillmont::Game

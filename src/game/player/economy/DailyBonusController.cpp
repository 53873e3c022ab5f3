/*
 * Runs a series of daily rewards against the server's time. Each update refreshes that time, tries
 * to load the window, ends or starts a run, and logs a day that can be taken. The run lives in the
 * save as an item id, a start time, a day index and the next pickup time, where an id of 0 means
 * that no run is on. PickupBonus moves the index on, and CompleteDailyBonus closes the run when
 * its days or its time are used up. Init needs the save from ReloadData, and both requests are
 * answered later through callbacks.
 */
#include "game/player/economy/DailyBonusController.h"
#include "core/library/BundleLibrary.h"
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/IEconomyLog.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/PlayerData.h"
#include "platform/loop/Time.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

constexpr int SECONDS_PER_DAY = Core::TimeUtil::SECONDS_PER_DAY;
constexpr int PICKUP_HOUR = 7;
constexpr double RETRY_SECONDS = 10; ///< between two questions that get no good answer

Core::BundleLibItem* WindowBundle() {
    const ControlClient* control = ControlLibrary::Client();
    return control ? Core::BundleLibrary::Get().GetItem(control->dailyBonusWindowBundle) : nullptr;
}

} // namespace

void DailyBonusController::ReloadData(Save::PlayerData& data) { _data = &data.dailyBonus; }

void DailyBonusController::Clear() {
    // Dropped before the flags are reset: no answer will come to lower them, and an _isAsking left
    // true would stop TryGetServerTime from asking after the next Init.
    DropCallbacks();
    _data = nullptr;
    _isAsking = _isWindowLoading = _isWindowReady = false;
    if (std::exchange(_isTimerActive, false)) Core::Juggler::RemoveUpdateHandler(*this);
}

void DailyBonusController::Init() {
    if (CurrentLibItemId() != 0 && !HasCurrentDay()) CompleteDailyBonus();
    // Without a window to show, the update handler is not registered here, so no run starts.
    if (!WindowBundle()) return;
    _windowShowedOnStart = false;
    _nextAsk = _nextLoad = 0;
    TryGetServerTime();
    if (!std::exchange(_isTimerActive, true)) Core::Juggler::AddUpdateHandler(*this);
}

const DailyLibItem* DailyBonusController::CurrentDailyLibItem() const {
    return DailyLibrary::Get().GetItem(CurrentLibItemId());
}

/// A later library may have fewer days, or other runs.
bool DailyBonusController::HasCurrentDay() const {
    const DailyLibItem* item = CurrentDailyLibItem();
    // With 7 days, index 6 is the last that counts; 7 means that all were taken.
    return item && std::cmp_less(CurrentDayIndex(), item->days.size());
}

const std::vector<DropData>& DailyBonusController::CurrentDailyDropData() const {
    // Needs a run whose day the library has: Days reads the library item without a null check, and
    // at throws for an index past the end.
    return Days().at(static_cast<std::size_t>(CurrentDayIndex())).dayDrop;
}

int DailyBonusController::EndTime() const {
    const DailyLibItem* item = CurrentDailyLibItem();
    // A start of 1000000 with 7 days ends at 1000000 + 604800 = 1604800. If the start is later
    // than the server's time, the end stays a full 7 days ahead until the server catches up.
    return std::min(_data->startTime, _serverTime) + (item ? item->durationInDays : 0) * SECONDS_PER_DAY;
}

int DailyBonusController::PickupTime() const {
    // The farthest stamp that SetPickupTime can make: at midnight it is 24 + 7 = 31 hours ahead.
    // Anything beyond that came from another clock and counts as due now.
    constexpr int LONGEST = SECONDS_PER_DAY + PICKUP_HOUR * Core::TimeUtil::SECONDS_PER_HOUR;
    return _serverTime != 0 && _data->pickupTime > _serverTime + LONGEST ? _serverTime : _data->pickupTime;
}

bool DailyBonusController::IsAvailableTakeBonus() const { return HasCurrentDay() && _serverTime >= PickupTime(); }

bool DailyBonusController::CanShowWinOnStart() const {
    return !_windowShowedOnStart && IsReadyToShow() && IsAvailableTakeBonus();
}

bool DailyBonusController::CanShowNotification() const { return IsAvailableTakeBonus() && PickupTime() < EndTime(); }

void DailyBonusController::Update() {
    TryGetServerTime();
    TryLoadWindow();
    if (!_serverTime) return;
    // Before TryLog, so that a run started in this update is logged at once and an ended one is
    // not.
    CheckCurrentDaily();
    TryLog();
}

void DailyBonusController::TryGetServerTime() {
    const IGameClock& clock = IGameClock::Get();
    // 0 means that the server's time is not known yet. The last good value then stays in
    // _serverTime.
    if (const std::int64_t now = clock.ServerNow()) {
        _serverTime = static_cast<int>(now);
        return;
    }
    // One question at a time, and the next no sooner than 10 seconds after the last answer;
    // otherwise each update would send another.
    if (_isAsking || Platform::Time::RealNow() < _nextAsk) return;
    _isAsking = true;
    clock.AskServer(Bind(this, [this] {
        _isAsking = false;
        _nextAsk = Platform::Time::RealNow() + RETRY_SECONDS;
    }));
}

void DailyBonusController::TryLoadWindow() {
    if (_isWindowReady || _isWindowLoading || Platform::Time::RealNow() < _nextLoad) return;
    Core::BundleLibItem* bundle = WindowBundle();
    if (!bundle) return;
    _isWindowLoading = true;
    IEconomyGame::Get().LoadBundle(*bundle, Bind(this, [this](bool isLoaded) {
        _isWindowLoading = false;
        _isWindowReady = isLoaded;
        _nextLoad = Platform::Time::RealNow() + RETRY_SECONDS;
    }));
}

void DailyBonusController::CheckCurrentDaily() {
    if (CurrentLibItemId() != 0) {
        // The next run is looked for in a later update, once the id is 0.
        if (_serverTime > EndTime()) CompleteDailyBonus();
    } else if (const DailyLibItem* item = GetHighPriorityItemWithTargeting()) {
        StartDailyBonus(*item);
        _windowShowedOnStart = false;
    }
}

const DailyLibItem* DailyBonusController::GetHighPriorityItemWithTargeting() const {
    const DailyLibItem* best = nullptr;
    for (const DailyLibItem& item : DailyLibrary::Get().EnumerateItems()) {
        // Equal priorities keep the earlier item: of 1, 3 and 3 the second wins, if the player
        // fits its targeting.
        if (best && item.priority <= best->priority) continue;
        const bool isOver = std::ranges::find(_data->completedItems, item.id) != _data->completedItems.end();
        if ((!isOver || item.repeat) && Player::Get().CheckTargeting(item.targeting)) best = &item;
    }
    return best;
}

void DailyBonusController::StartDailyBonus(const DailyLibItem& item) {
    _data->libItemId = item.id;
    _data->startTime = _serverTime;
    OnStartDaily.Raise();
}

void DailyBonusController::CompleteDailyBonus() {
    auto& completed = _data->completedItems;
    if (std::ranges::find(completed, CurrentLibItemId()) == completed.end()) completed.push_back(CurrentLibItemId());
    // Raised while the id and day are still set, so listeners can read which run ends. The pickup
    // time is left alone, so a run that follows the same day has no reward to take before the next
    // morning.
    OnEndDaily.Raise();
    _data->currentDayIndex = 0;
    _data->libItemId = 0;
    _data->startTime = 0;
    DispatchInternalDataChanged();
}

void DailyBonusController::TryLog() {
    if (!IsAvailableTakeBonus()) return;
    // The item and day are saved together, so a day is logged once even if the game is started
    // again before it is taken.
    if (_data->lastLogDailyId == CurrentLibItemId() && _data->lastLogDay == CurrentDay()) return;
    IEconomyLog::Get().DailyBonusAvailable(CurrentLibItemId(), CurrentDay());
    _data->lastLogDailyId = CurrentLibItemId();
    _data->lastLogDay = CurrentDay();
    DispatchInternalDataChanged();
}

void DailyBonusController::PickupBonus(bool onlyLastPickupTime) {
    SetPickupTime();
    if (onlyLastPickupTime) return;
    // Read the drops before this call, because the index moves here. In a run of 7 days, taking
    // the last one turns 6 into 7, HasCurrentDay fails and the run is completed.
    ++_data->currentDayIndex;
    if (CurrentLibItemId() != 0 && !HasCurrentDay()) CompleteDailyBonus();
    DispatchInternalDataChanged();
}

void DailyBonusController::SetPickupTime() {
    const Core::DateTime local = Core::TimeUtil::TimestampToDateTime(_serverTime);
    const int secondOfDay = (local.hour * 60 + local.minute) * 60 + local.second;
    // Goes to the coming midnight, then 7 hours on. At 22:00 that is 2 + 7 = 9 hours; at 05:00 it
    // is 19 + 7 = 26 hours, so a pickup before 7 skips that same morning.
    _data->pickupTime = _serverTime + SECONDS_PER_DAY - secondOfDay + PICKUP_HOUR * Core::TimeUtil::SECONDS_PER_HOUR;
    DispatchInternalDataChanged();
}

void DailyBonusController::DebugReset() {
    if (CurrentLibItemId() == 0) return;
    OnEndDaily.Raise();
    _data->pickupTime = 0;
    _data->currentDayIndex = 0;
    // The same run begins again from its first day, and its id is not added to the completed
    // items.
    _data->startTime = _serverTime;
    DispatchInternalDataChanged();
}

void DailyBonusController::DebugComplete() {
    // The check keeps 0, which stands for no run, out of the completed items.
    if (CurrentLibItemId() != 0) CompleteDailyBonus();
}

void DailyBonusController::DebugResetTimer() {
    _data->pickupTime = 0;
    DispatchInternalDataChanged();
}

} // namespace Quillmont::Game

/*
 * Runs one kind of event on the dates in its save record. `Init` picks the library's item,
 * compares its begin with the saved one and either keeps the progress or starts a season afresh.
 * After that `TryOn` and `TryOff` are asked with the server's time: they open and close the event,
 * and move its begin on by whole periods. A `bankId` of 0 means that no item has been granted to
 * the player for this time, and `SetCurrentBankId` is where targeting decides that. Subclasses
 * change the steps through virtual methods.
 */
#include "game/player/events/BaseEventController.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/IEventsGame.h"
#include "game/player/library/ControlLibrary.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {
namespace {

int Now() { return EventsController::CurrentTime(); }

// Ends are added up in 64 bits and cut to what the save can hold, so a very long event doesn't
// overflow into the past.
int ToSeconds(std::int64_t time) {
    return static_cast<int>(std::min<std::int64_t>(time, std::numeric_limits<int>::max()));
}

/// Its time is over, or still to come. As long as nobody knows what time it is, it counts as running.
bool IsIdle(const Save::EventItem& saved) {
    // The begin belongs to the time and the end doesn't: from 100 to 200 it runs at 100 and is
    // over at 200.
    const bool runs = Now() >= saved.beginEventDateLastIteration && Now() < saved.stateEndServerTime;
    return !runs && EventsController::IsTimeKnown();
}

} // namespace

// --- Which season it is

void BaseEventController::FindAllLibItems() { _allLibItems = GameEventsManager::GetAllActiveLibItems(_eventType); }

EventLibItem* BaseEventController::FindItem(int id) const {
    const auto found = std::ranges::find(_allLibItems, id, &EventLibItem::id);
    return found == _allLibItems.end() ? nullptr : *found;
}

void BaseEventController::Init() {
    FindAllLibItems();
    // Read before the search, which sets an id that the library no longer has to 0. The lost id
    // still differs from that of the item found, so the old progress is reset.
    const int bankId = _eventSaveItem->bankId;
    _libItem = FindSuitableLibItem();
    if (!_libItem) return;
    // The order matters: `TakeSeason` may clear `bankId`, `SetCurrentBankId` then grants it anew,
    // and `CompleteDates` fills in an end that a reset left at 0.
    TakeSeason(bankId != 0 && bankId != _libItem->id);
    SetCurrentBankId();
    CompleteDates();
}

void BaseEventController::Reinit() {
    if (!_libItem) return;
    TakeSeason(true);
    CompleteDates();
}

/// A time that runs keeps its item; otherwise the dates decide. A device's clock alone changes no season.
EventLibItem* BaseEventController::FindSuitableLibItem() {
    Save::EventItem& saved = *_eventSaveItem;
    EventLibItem* item = FindItem(saved.bankId);
    if (saved.bankId != 0 && !item) {
        Core::Debug::LogWarning(Base::Format("EventController: libItem of id {0} does not exist!", saved.bankId));
        saved.bankId = 0;
    }
    // A single item needs no choice, so its dates aren't looked at here.
    if (_allLibItems.size() == 1) return _allLibItems.front();
    if (!item || IsIdle(saved))
        if (EventLibItem* current = GameEventsManager::GetCurrentLibItem(_allLibItems)) return current;
    if (!item)
        Core::Debug::LogWarning(
            Base::Format("EventController: libItem of eventType {0} does not exist!", Platform::NameOf(_eventType)));
    return item;
}

/// Of a time that runs, and would also run with the new begin.
void BaseEventController::MoveBegin() {
    // Works on a copy, and keeps it only if the event would still run. Begin 1000 with a period
    // from 1600, moved to 1050, gives a period from 1650. If the copy is rejected, the begins
    // still differ and `TakeSeason` starts a new season.
    Save::EventItem moved = *_eventSaveItem;
    moved.beginEventDateLastIteration += _beginServerDate - moved.beginEventDate;
    moved.beginEventDate = _beginServerDate;
    moved.stateEndServerTime = ToSeconds(std::int64_t{moved.beginEventDateLastIteration} + Duration());
    if (!IsIdle(moved)) *_eventSaveItem = moved;
}

/// Another item, or a begin that is far from the old one, is another season; another end is only that.
void BaseEventController::TakeSeason(bool isOtherItem) {
    Save::EventItem& saved = *_eventSaveItem;
    _beginServerDate = EventTimes::BeginTime(*_libItem);
    // An item without a date goes on from the begin in the save, or it would look like another
    // season at each start of the game.
    if (_beginServerDate == 0 && !isOtherItem) _beginServerDate = saved.beginEventDate;
    if (!isOtherItem && saved.isActiveState) MoveBegin();
    if (isOtherItem || _beginServerDate != saved.beginEventDate) {
        saved.beginEventDate = saved.beginEventDateLastIteration = _beginServerDate;
        // Without an id the player has to pass the targeting of the new season before he takes
        // part.
        saved.bankId = 0;
        ResetSaveData();
    } else if (saved.isActiveState) {
        saved.stateEndServerTime = ToSeconds(IterationEnd());
    }
}

void BaseEventController::CompleteDates() {
    Save::EventItem& saved = *_eventSaveItem;
    if (saved.beginEventDateLastIteration == 0) saved.isActiveState = false;
    // An end of 0 is what `ResetSaveData` leaves. It is worked out from the begin, and the event
    // waits for `TryOn`.
    if (saved.stateEndServerTime != 0) return;
    saved.stateEndServerTime = ToSeconds(std::int64_t{_beginServerDate} + Duration());
    saved.isActiveState = false;
}

// Between two times the item may be exchanged for the one that is current. `Reinit` then clears
// `bankId`, so the targeting below is that of the new item. While a time runs, the item stays and
// an id once granted isn't checked again.
bool BaseEventController::SetCurrentBankId() {
    Save::EventItem& saved = *_eventSaveItem;
    if (_allLibItems.size() > 1 && IsIdle(saved)) {
        EventLibItem* item = GameEventsManager::GetCurrentLibItem(_allLibItems);
        if (!item) item = saved.bankId != 0 ? FindItem(saved.bankId) : _libItem;
        const bool isOther = item != _libItem || (saved.bankId != 0 && saved.bankId != item->id);
        _libItem = item;
        if (!item) return false;
        if (isOther) Reinit();
    }
    if (saved.bankId != 0) return true;
    if (!Player::Get().CheckTargeting(_libItem->targeting)) return false;
    saved.bankId = _libItem->id;
    return true;
}

// --- Whether it runs

int BaseEventController::Duration() const { return _libItem ? EventTimes::Duration(*_libItem) : 0; }

// A negative pause counts as none.
int BaseEventController::Cooldown() const { return _libItem ? std::max(EventTimes::Iteration(*_libItem), 0) : 0; }

/// Until the server's time is known the device's has to do. No clock makes it longer than it is.
int BaseEventController::GetLeftTime() const {
    if (!_eventSaveItem) return 0;
    const int now = Now() > 0 ? Now() : static_cast<int>(IGameClock::Get().Now());
    const int left = std::max(_eventSaveItem->stateEndServerTime - now, 0);
    // With a clock that is behind, the difference can exceed the whole event: 4600 seconds left of
    // one that lasts 3600 are shown as 3600.
    return _libItem ? std::min(left, Duration()) : left;
}

bool BaseEventController::IsActive() const {
    return Core::InternetChecker::IsConnectionAvailable() && IsActiveNoCheckConnection();
}

bool BaseEventController::IsActiveNoCheckConnection() const {
    return _libItem && _eventSaveItem && HasBankId() && _eventSaveItem->isActiveState && !IsTimeExpired();
}

bool BaseEventController::CanChangeState() const {
    if (!_libItem) return false;
    const int level = _libItem->event.startOnLevel;
    // A `startOnLevel` of 0 sets no limit.
    if (level != 0 && std::cmp_less(Player::Get().Levels->CurrentLevelOrder(), level)) return false;
    return HasBankId();
}

std::int64_t BaseEventController::IterationEnd() const {
    return std::int64_t{_eventSaveItem->beginEventDateLastIteration} + Duration();
}

bool BaseEventController::TryOn(int serverTime) {
    Save::EventItem& saved = *_eventSaveItem;
    // `SetCurrentBankId` stands before `CanChangeState` because it may change the item whose level
    // is checked, and because it grants the id that the check asks for. A time of -1 begins
    // nothing.
    if (saved.isActiveState || !_libItem || !SetCurrentBankId() || !CanChangeState() || serverTime == -1) return false;
    if (serverTime >= IterationEnd()) TryBeginNewIteration(serverTime);
    if (_beginServerDate == 0 && saved.beginEventDate == 0 && saved.beginEventDateLastIteration == 0) {
        if (serverTime <= 0) return false; // its only time would begin long ago
        // One second back, so that the event has already begun in the check below.
        saved.beginEventDate = saved.beginEventDateLastIteration = Now() - 1;
    }
    const bool isNow = serverTime >= saved.beginEventDateLastIteration && serverTime < IterationEnd();
    if (!isNow || !HasBankId()) return false; // a new time may be for others
    saved.stateEndServerTime = ToSeconds(IterationEnd());
    return TurnOnEvent();
}

bool BaseEventController::TryOff(int serverTime) {
    const Save::EventItem& saved = *_eventSaveItem;
    if (!saved.isActiveState || !CanChangeState() || serverTime == -1) return false;
    if (serverTime < IterationEnd()) return false;
    // Taken before `TurnOff`, whose virtual steps may change the record. The reset also sets the
    // saved end to 0, and `SetOver` puts this one back.
    const int end = ToSeconds(IterationEnd());
    const bool hasChanged = TurnOff();
    // An event that returns goes straight to the period in which the time lies. If its pause still
    // lasts, nothing moves and `TryOn` asks again later.
    if (Returns()) TryBeginNewIteration(serverTime);
    else SetOver(end);
    return hasChanged;
}

/// Only a season may wait for its begin.
bool BaseEventController::IsAheadOf(int time) const {
    // An event that doesn't run is ahead only if its item has no date, since a season that waits
    // for its day is quite in order.
    if (!_eventSaveItem || time >= _eventSaveItem->beginEventDateLastIteration) return false;
    return _eventSaveItem->isActiveState || (_libItem && EventTimes::BeginTime(*_libItem) == 0);
}

void BaseEventController::ComeBackTo(int time) {
    if (!_libItem || !IsAheadOf(time)) return;
    Save::EventItem& saved = *_eventSaveItem;
    const int season = EventTimes::BeginTime(*_libItem);
    if (season != 0 && IsFinished()) return EndEarly(time); // it need not come again
    // A season loses its progress here and waits for its date. An event without one stays on,
    // keeps its progress and gets a full duration from now.
    if (season != 0) TurnOff();
    _beginServerDate = season != 0 ? season : time - 1;
    saved.beginEventDate = saved.beginEventDateLastIteration = _beginServerDate;
    saved.stateEndServerTime = ToSeconds(IterationEnd());
    DispatchInternalDataChanged();
}

/// Moves the begin to that of the period in which the time lies, unless that is still the present one.
void BaseEventController::TryBeginNewIteration(int time) {
    Save::EventItem& saved = *_eventSaveItem;
    // Nothing moves until the pause has passed as well.
    if (!Returns() || time <= 0 || time < IterationEnd() + Cooldown()) return;
    if (saved.beginEventDate == 0 && saved.beginEventDateLastIteration == 0) {
        saved.beginEventDate = saved.beginEventDateLastIteration = Now() - 1;
    } else if (const std::int64_t period = std::int64_t{Duration()} + Cooldown(); period != 0) {
        const std::int64_t passed = std::int64_t{time} - saved.beginEventDateLastIteration;
        // Only whole periods are added. With a duration of 100, a pause of 50 and a begin at 1000,
        // a time of 1320 has passed 320; the rest of 320 by 150 is 20, so the new begin is 1300.
        saved.beginEventDateLastIteration += static_cast<int>(passed - passed % period);
    }
    saved.stateEndServerTime = ToSeconds(IterationEnd());
    // Each period asks the targeting again, so a player who took part before may be left out.
    saved.bankId = 0;
    SetCurrentBankId();
    DispatchInternalDataChanged();
}

bool BaseEventController::TurnOnEvent() {
    if (std::exchange(_eventSaveItem->isActiveState, true)) return false;
    DispatchInternalDataChanged();
    return true;
}

void BaseEventController::TurnOffEvent() {
    if (std::exchange(_eventSaveItem->isActiveState, false)) DispatchInternalDataChanged();
}

bool BaseEventController::TurnOff() {
    if (!_eventSaveItem->isActiveState) return false;
    // First the switch, then the reset: the reset clears the same flag, and `TurnOffEvent` would
    // find nothing to turn off.
    TurnOffEvent();
    ResetSaveData();
    return true;
}

void BaseEventController::ForceDeactivation() {
    // An event whose end has passed keeps that end, so its pause doesn't start late.
    if (_eventSaveItem && _eventSaveItem->isActiveState) EndEarly(std::min(Now(), _eventSaveItem->stateEndServerTime));
}

void BaseEventController::EndEarly(int time) {
    TurnOff();
    SetOver(time);
}

/// The pause begins. Without a return it began so long ago that no longer season brings it back.
void BaseEventController::SetOver(int time) {
    // The begin is set back so that `IterationEnd` gives this very time. Ended at 1040 with a
    // duration of 100, it begins at 940, and after a pause of 50 it may return at 1090. The 1
    // isn't 0 because zero dates mean an event that has never begun.
    _eventSaveItem->beginEventDateLastIteration = Returns() ? time - Duration() : 1;
    _eventSaveItem->stateEndServerTime = time;
    DispatchInternalDataChanged();
}

bool BaseEventController::Returns() const {
    return EventTimes::Iteration(*_libItem) != EventLibItem::EventData::NoIteration;
}

void BaseEventController::ResetSaveData() {
    if (!_eventSaveItem) return;
    _eventSaveItem->lastWindowShowTime = 0;
    _eventSaveItem->isActiveState = false;
    _eventSaveItem->stateEndServerTime = 0;
    _eventSaveItem->showedWindow = false;
    DispatchInternalDataChanged();
}

void BaseEventController::TakeAwayCurrency(int currencyId) {
    MoneyController& money = *Player::Get().Money;
    // Real and shown amounts are kept apart, so each is taken down by its own count.
    money.ChangeRealMoneyData(currencyId, -money.GetCurrencyCount(currencyId));
    money.ChangeFakeMoneyData(currencyId, -money.GetFakeCurrencyCount(currencyId));
}

/// A season may come while the game runs, and find nobody who waits for it.
void BaseEventController::OnUpdateCall() {
    // `Init` runs before the listeners are called, so they hear the time left of the new season.
    if (!_libItem && GameEventsManager::GetCurrentLibItem(_allLibItems)) Init();
    OnTick.Raise();
    OnUpdate.Raise(GetLeftTime());
    if (IsTimeExpired()) OnTimerExpired.Raise();
}

// --- Its window

bool BaseEventController::ShowWindow() const {
    const ControlClient* control = ControlLibrary::Client();
    // The save remembers a window for good. If the control data asks for offers on start, it may
    // open once more in each session.
    return !_eventSaveItem->showedWindow || (control && control->showOffersOnStart && !_wasShownInSession);
}

void BaseEventController::ShowEventWindow(bool manual, Done onDone) {
    IEventsGame::Get().OpenWindow(_eventType, manual, std::move(onDone));
}

void BaseEventController::OnShowEventWindow() {
    _wasShownInSession = true;
    _eventSaveItem->showedWindow = true;
    _eventSaveItem->lastWindowShowTime = Now();
    DispatchInternalDataChanged();
}

} // namespace Quillmont::Game

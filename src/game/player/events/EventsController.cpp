/*
 * Owns the controllers of the events, one per kind, and drives them from a frame update that does
 * its work once in 60 calls. A pass refreshes the cached server time, turns events off and then
 * on, moves events between the active and the inactive list, and loads bundles. Both lists point
 * into _events, which is filled in the constructor and keeps its order. An event may start only if
 * its library item names none of the active ones as incompatible, so the state of the active list
 * decides what can begin. Init() has to run before the updates, as it builds the lists and
 * registers the handler.
 */
#include "game/player/events/EventsController.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LevelController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/CollectionEventController.h"
#include "game/player/events/GachaEventController.h"
#include "game/player/events/IEventsLog.h"
#include "game/player/events/MegaBoostEventController.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "game/player/events/StickerAlbumEventController.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/rules/ClockTrial.h"

namespace Quillmont::Game {

// The order has to match the numbers of EventType: GetEventController() uses the type as an index,
// and the accessors below cast what they get without a check.
EventsController::EventsController() {
    _events.push_back(std::make_unique<MysteryCaseEventController>());
    _events.push_back(std::make_unique<CollectionEventController>());
    _events.push_back(std::make_unique<StickerAlbumEventController>());
    _events.push_back(std::make_unique<BattlePassDecorEventController>());
    _events.push_back(std::make_unique<MegaBoostEventController>());
    _events.push_back(std::make_unique<GachaEventController>());
    // A change inside one event is passed on as a change of this controller, so listeners need
    // only one subscription.
    for (const auto& event : _events)
        event->OnInternalDataChanged.Add(Bind(this, &EventsController::DispatchInternalDataChanged));
}

// The Juggler is given a reference to this object, so it has to be taken out before the object
// goes.
EventsController::~EventsController() { StopTimer(); }

BaseEventController* EventsController::GetEventController(EventType type) const {
    // A negative number turns into a huge one here, so the single comparison below covers both
    // ends.
    const auto place = static_cast<std::size_t>(type);
    return place < _events.size() ? _events[place].get() : nullptr;
}

MysteryCaseEventController& EventsController::MysteryCaseEvent() const {
    return static_cast<MysteryCaseEventController&>(*GetEventController(EventType::MysteryCase));
}
CollectionEventController& EventsController::CollectionEvent() const {
    return static_cast<CollectionEventController&>(*GetEventController(EventType::Collection));
}
StickerAlbumEventController& EventsController::StickerAlbumEvent() const {
    return static_cast<StickerAlbumEventController&>(*GetEventController(EventType::StickerAlbum));
}
BattlePassDecorEventController& EventsController::BattlePassDecorEvent() const {
    return static_cast<BattlePassDecorEventController&>(*GetEventController(EventType::BattlePassDecor));
}
MegaBoostEventController& EventsController::MegaBoostEvent() const {
    return static_cast<MegaBoostEventController&>(*GetEventController(EventType::MegaBoost));
}
GachaEventController& EventsController::GachaEvent() const {
    return static_cast<GachaEventController&>(*GetEventController(EventType::Gacha));
}

// --- Life

void EventsController::ReloadData(Save::PlayerData& data) {
    for (const auto& event : _events) event->ReloadData(data);
}

void EventsController::Init() {
    const std::int64_t serverTime = IGameClock::Get().ServerNow();
    // An answer of 0 is stored as -1, which makes CurrentTime() use the device's clock. This comes
    // before the events' Init(), so that they find the new time.
    _cachedServerTime = serverTime ? static_cast<int>(serverTime) : -1;
    _tryTakenCasheBundles = false;
    for (const auto& event : _events) event->Init();
    // Needs the events initialised, since it sorts them by IsActive().
    ActiveAndInactiveEventsOnInit();
    // The flag keeps a repeated Init() from registering the handler twice.
    if (!std::exchange(_isTimerActive, true)) Core::Juggler::AddUpdateHandler(*this);
}

void EventsController::StopTimer() {
    if (std::exchange(_isTimerActive, false)) Core::Juggler::RemoveUpdateHandler(*this);
}

void EventsController::Clear() {
    // Stopped first, so that no update runs over events that are being emptied. Init() starts it
    // again.
    StopTimer();
    for (const auto& event : _events) event->Clear();
    _activeEvents.clear();
    _inactiveEvents.clear();
}

void EventsController::Dispose() {
    StopTimer();
    for (const auto& event : _events) event->Dispose();
    _activeEvents.clear();
    _inactiveEvents.clear();
}

int EventsController::CurrentTime() {
    const Player* player = Player::TryGet();
    const bool isKnown = player && player->Events && player->Events->_cachedServerTime != -1;
    return isKnown ? player->Events->_cachedServerTime : static_cast<int>(IGameClock::Get().Now());
}

// The server is asked anew, while the comparison with the events uses the cached time. Without a
// player only the server's answer counts.
bool EventsController::IsTimeKnown() {
    const Player* player = Player::TryGet();
    const bool isBehind = player && player->Events && player->Events->IsAnyAheadOf(CurrentTime());
    return IGameClock::Get().ServerNow() != 0 && !isBehind;
}

bool EventsController::IsAnyAheadOf(int time) const {
    return std::ranges::any_of(_events, [=](const auto& event) { return event->IsAheadOf(time); });
}

// While the trial refuses, TryChangeEventsState() leaves the events as they are. If it agrees
// although the time is behind, the events first get ComeBackTo() with it, and only then are
// TryOff() and TryOn() called with the same time.
bool EventsController::MayJudgeBy(int time) const {
    static constexpr ClockTrial TRIAL("eventsClockBehindSince");
    if (time <= 0) return true; // nothing happens by that
    const bool isBehind = IsAnyAheadOf(time);
    if (!TRIAL.MayJudgeBy(time, isBehind)) return false;
    if (isBehind)
        for (const auto& event : _events) event->ComeBackTo(time);
    return true;
}

// --- Levels

void EventsController::OnLevelStarted(const LevelLibItem& level) {
    if (StickerAlbumEvent().IsReadyToShow()) StickerAlbumEvent().OnLevelStarted(level);
}

bool EventsController::OnLevelWon(const LevelLibItem& level) {
    // Comes before the album, whose early return would otherwise skip the collection.
    if (CollectionEvent().IsReadyToShow())
        CollectionEvent().OnLevelWon(Player::Get().Levels->StatisticsWithoutMagicTime(),
                                     level.HardnessCurrencyMultiplier());
    if (!StickerAlbumEvent().IsReadyToShow()) return false;
    // The answer is kept across the album's own OnLevelWon(), which runs whether or not a sticker
    // was given.
    const bool hasSticker = StickerAlbumEvent().TryGiveSticker(StickerType::Regular, &level);
    StickerAlbumEvent().OnLevelWon(level);
    return hasSticker;
}

void EventsController::OnLevelEnded() { MegaBoostEvent().ClearAttempCount(); }

// --- What happens once in a while

void EventsController::Update() {
    // The count starts at 0, so the first call does its work at once. It is then set to 59, the
    // next 59 calls return here, and the 60th works again.
    if (--_skipFrameCount >= 0) return;
    _skipFrameCount = UPDATE_SKIP_FRAME_COUNT;
    _cachedServerTime = static_cast<int>(IGameClock::Get().ServerNow());
    for (const auto& event : _events) event->OnUpdateCall();
    // States change before the lists are checked, so an event turned on now can enter the active
    // list and have its bundles loaded in the same pass.
    TryChangeEventsState();
    CheckActiveStates();
    CheckInactiveStates();
    LoadBundles();
}

void EventsController::TryChangeEventsState() {
    const int now = CurrentTime();
    if (!MayJudgeBy(now)) return;
    bool hasChanged = false;
    // The assignment with |= calls TryOff() on each event; a short-circuiting || would stop asking
    // after the first change. Ends are handled before starts.
    for (const auto& event : _events) hasChanged |= event->TryOff(now);
    // The active list is not updated until later in the pass, so an event that has just been
    // turned off still keeps incompatible ones from starting now.
    for (const auto& event : _events)
        if (TestEventActivityAllowed(*event)) hasChanged |= event->TryOn(now);
    if (hasChanged) IEventsLog::Get().EventsChanged();
}

/// Events that were turned on since the lists were made do not exclude others yet.
bool EventsController::TestEventActivityAllowed(const BaseEventController& event) const {
    if (!event.LibItem()) return false;
    // Only the list of the event that is asked about counts. If A names B but B does not name A, B
    // may start beside A.
    const std::vector<int>& others = event.LibItem()->incompatibility;
    return std::ranges::none_of(_activeEvents, [&](const BaseEventController* active) {
        return active->LibItem() && std::ranges::find(others, active->LibItem()->id) != others.end();
    });
}

namespace {

/// The first one that belongs into the other list; others follow the next time.
void MoveOne(std::vector<BaseEventController*>& from, std::vector<BaseEventController*>& to, bool isActive) {
    const auto found =
        std::ranges::find_if(from, [=](const BaseEventController* event) { return event->IsActive() == isActive; });
    if (found == from.end()) return;
    // Added at the end to keep the order of arrival, and copied before the erase makes the
    // iterator invalid.
    to.push_back(*found);
    from.erase(found);
}

} // namespace

void EventsController::CheckActiveStates() { MoveOne(_activeEvents, _inactiveEvents, false); }
void EventsController::CheckInactiveStates() { MoveOne(_inactiveEvents, _activeEvents, true); }

void EventsController::ActiveAndInactiveEventsOnInit() {
    _activeEvents.clear();
    _inactiveEvents.clear();
    for (const auto& event : _events)
        if (event->IsActive()) _activeEvents.push_back(event.get());
    const bool isBehind = IsAnyAheadOf(CurrentTime()); // then nothing ends
    // Going backwards keeps the places still to be visited intact after an erase, and lets the
    // later kind give way. If two active events name each other, the later one is tested first and
    // forced off; the earlier one then finds no rival and stays.
    for (std::size_t i = isBehind ? 0 : _activeEvents.size(); i-- > 0;) {
        if (TestEventActivityAllowed(*_activeEvents[i])) continue;
        _activeEvents[i]->ForceDeactivation();
        _activeEvents.erase(_activeEvents.begin() + static_cast<std::ptrdiff_t>(i));
    }
    // Takes in those just forced off as well, so that an event is in exactly one of the two lists.
    for (const auto& event : _events)
        if (std::ranges::find(_activeEvents, event.get()) == _activeEvents.end())
            _inactiveEvents.push_back(event.get());
}

void EventsController::LoadBundles() {
    for (BaseEventController* event : _activeEvents) event->LoadBundles(false);
    // The flag is set before the connection is looked at, so the loop below can run only in the
    // first pass after Init(), and only without a connection.
    if (std::exchange(_tryTakenCasheBundles, true) || Core::InternetChecker::IsConnectionAvailable()) return;
    // These are inactive events whose save still says that they run.
    for (BaseEventController* event : _inactiveEvents)
        if (event->EventSaveItem() && event->EventSaveItem()->isActiveState) event->LoadBundles(true);
}

} // namespace Quillmont::Game

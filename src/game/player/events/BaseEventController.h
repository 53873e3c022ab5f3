#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/events/GameEventsManager.h"
#include "game/player/events/IHomeEvents.h"
#include "game/player/save/EventItems.h"

namespace Quillmont::Game {

/// Hears how many seconds are left. Who joins twice hears it once.
class TimeLeftEvent : public Base::Event<int> {
public:
    void Add(Handler handler) {
        Remove(handler);
        Event::Add(std::move(handler));
    }
};

/// One kind of event: a part of the library's seasons, and of the save. It begins at a date, or when the player may
/// first take part, lasts a while, and may return after a pause. Its times begin at the first begin plus whole periods,
/// unless one was ended early: the pause after that one begins at once.
///
/// All times are seconds, by `EventsController::CurrentTime`. Only the events controller begins and ends events.
class BaseEventController : public PlayerSubcontroller, public IHomeEvent {
public:
    using Done = Base::Action<>;

    // While the game runs, about once a second.

    Base::Event<> OnTick;
    TimeLeftEvent OnUpdate;
    Base::Event<> OnTimerExpired; ///< as long as its time is up

    void ReloadData(Save::PlayerData& data) override { _eventSaveItem = &GetSaveData(data); }
    void Clear() override { _eventSaveItem = nullptr; }
    void Init() override;
    void Dispose() override { Clear(); }

    EventType GetEventType() const { return _eventType; }
    EventLibItem* LibItem() const { return _libItem; } ///< null when the library has none for now
    const GameEventsManager::Items& AllLibItems() const { return _allLibItems; } ///< of the kind
    Save::EventItem* EventSaveItem() const { return _eventSaveItem; }            ///< null after `Clear`

    virtual int Duration() const;
    virtual int Cooldown() const;                     ///< the pause between two times
    virtual bool IsFinished() const { return false; } ///< the player has achieved all
    virtual int GetLeftTime() const;
    virtual bool IsTimeExpired() const { return GetLeftTime() < 1; }

    virtual bool IsActive() const;
    virtual bool IsActiveNoCheckConnection() const;
    bool IsReadyToShow() const override { return IsActive(); }
    virtual bool IsReadyToShowNoConnection() const { return IsActiveNoCheckConnection(); }

    // Its window.

    virtual bool ShowWindow() const; ///< it should open by itself
    /// The home asks so: it has been shown as often as it wants to be.
    bool WasEverShown() const final { return !ShowWindow(); }
    bool WasShownInSession() const final { return _wasShownInSession; }
    virtual void ShowEventWindow(bool manual, Done onDone);
    virtual void OnShowEventWindow();
    void OpenWindow(bool manual, Done onDone) final { ShowEventWindow(manual, std::move(onDone)); }
    void OnWindowShown() final { OnShowEventWindow(); }

    // For the events controller. The first two answer whether anything has changed.

    virtual bool TryOn(int serverTime);
    virtual bool TryOff(int serverTime);
    void ForceDeactivation(); ///< its time counts as over: another event excludes it
    /// It runs, and would only begin later: this clock is behind, or was ahead when it began.
    bool IsAheadOf(int time) const;
    /// The clock was ahead then. A season waits for its day; an event without dates goes on as if it had begun now.
    void ComeBackTo(int time);
    virtual void OnUpdateCall();
    virtual void LoadBundles(bool fromNoConnection) = 0;

    void DebugResetEvent() { ResetSaveData(); }

protected:
    explicit BaseEventController(EventType type) : _eventType(type) {}

    virtual Save::EventItem& GetSaveData(Save::PlayerData& data) const = 0;
    virtual bool TurnOnEvent();
    virtual void TurnOffEvent();
    /// Another time of it, or another season: as if the player had never taken part.
    virtual void ResetSaveData();
    virtual void Reinit(); ///< the item is another one

    bool HasBankId() const { return !_eventSaveItem || _eventSaveItem->bankId != 0; }
    bool CanChangeState() const;
    /// Its time is over now, and its pause begins.
    void EndEarly(int time);
    EventLibItem* FindItem(int id) const;
    void SetLibItem(EventLibItem* item) { _libItem = item; }
    void FindAllLibItems();
    bool TurnOff(); ///< and forgets what the player did
    /// What is left of a currency that the next time knows nothing of.
    static void TakeAwayCurrency(int currencyId);

private:
    EventLibItem* FindSuitableLibItem();
    void MoveBegin();
    void TakeSeason(bool isOtherItem);
    void CompleteDates();
    /// Which item this time belongs to. False when the player may not take part.
    bool SetCurrentBankId();
    void TryBeginNewIteration(int time);
    void SetOver(int time);
    bool Returns() const;
    std::int64_t IterationEnd() const;

    EventType _eventType;
    Save::EventItem* _eventSaveItem = nullptr;
    EventLibItem* _libItem = nullptr;
    GameEventsManager::Items _allLibItems;
    int _beginServerDate = 0; ///< 0 while an event without dates has never begun
    bool _wasShownInSession = false;
};

} // namespace Quillmont::Game

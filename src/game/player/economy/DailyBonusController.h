#pragma once
#include "core/scheduler/Juggler.h"
#include "game/player/PlayerSubcontroller.h"
#include "game/player/economy/Drops.h"
#include "game/player/library/RewardLibraries.h"
#include "game/player/save/ProgressData.h"

namespace Quillmont::Game {

/// A run of days with a reward for each. A day may be taken from 7 o'clock on the morning after the last one. All times
/// are the server's: until that is known, no run begins, and none ends but one that the library has no day for.
class DailyBonusController final : public PlayerSubcontroller, public Core::IUpdateHandler {
public:
    Base::Event<> OnStartDaily, OnEndDaily;

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override;
    void Init() override;
    void Dispose() override { Clear(); }

    int CurrentDayIndex() const { return _data->currentDayIndex; }
    int CurrentDay() const { return CurrentDayIndex() + 1; }
    int CurrentLibItemId() const { return _data->libItemId; } ///< 0: there is no run
    const DailyLibItem* CurrentDailyLibItem() const;
    const std::vector<DailyLibItem::Day>& Days() const { return CurrentDailyLibItem()->days; }
    Drops CurrentDailyDrops() const { return Drops::Known(CurrentDailyDropData()); }
    const std::vector<DropData>& CurrentDailyDropData() const;

    /// What the window shows is loaded.
    bool IsReadyToShow() const { return _isWindowReady; }
    bool IsAvailable() const { return IsReadyToShow() && CurrentLibItemId() != 0; }
    bool IsAvailableTakeBonus() const;
    bool CanShowWinOnStart() const;
    void SetWindowShowed() { _windowShowedOnStart = true; }
    bool CanShowNotification() const;
    int TimeToTakeDay() const { return PickupTime() - _serverTime; }
    int TimeToEnd() const { return EndTime() - _serverTime; }

    /// Goes on to the next day; whoever calls gives the reward.
    void PickupBonus(bool onlyLastPickupTime);
    void SetPickupTime();

    void DebugReset();
    void DebugComplete();
    void DebugResetTimer();

private:
    void Update() override;
    void TryGetServerTime();
    void TryLoadWindow();
    void CheckCurrentDaily();
    void TryLog();
    const DailyLibItem* GetHighPriorityItemWithTargeting() const;
    bool HasCurrentDay() const;
    void StartDailyBonus(const DailyLibItem& item);
    void CompleteDailyBonus();
    // A clock that was ahead leaves stamps that are still to come. They count as now, and stay: maybe it is behind
    // today.
    int EndTime() const;
    int PickupTime() const;

    Save::DailyBonusData* _data = nullptr;
    int _serverTime = 0;                ///< 0 until it is known
    double _nextAsk = 0, _nextLoad = 0; ///< in real time
    bool _isAsking = false;
    bool _isTimerActive = false;
    bool _isWindowLoading = false, _isWindowReady = false;
    bool _windowShowedOnStart = false;
};

} // namespace Quillmont::Game

#pragma once
#include "core/scheduler/Juggler.h"
#include "game/player/PlayerSubcontroller.h"
#include "game/player/save/WalletData.h"

namespace Quillmont::Game {

struct PriceItem;

/// The player's lives: one is taken for each level and given back for a win, others return with time, and for some
/// while there may be no end of them. Times follow the server. As with money, a fake count is what the screen shows.
class LiveController final : public PlayerSubcontroller, public Core::IUpdateHandler, public Core::IPauseHandler {
public:
    Base::Event<> OnTick, OnFakeChanged;

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override;
    void Init() override;
    void Dispose() override;

    int Count() const { return _livesData->count; }
    int FakeCount() const { return _fakeLivesData.count; }
    int CountToFull() const { return _livesData->maxCount - _livesData->count; }
    int GetCurrentLiveMaxValue() const { return _livesData->maxCount; }
    bool IsFull() const { return CountToFull() == 0; }
    bool IsInfinite() const;
    int InfiniteLivesTimeLeft() const; ///< seconds
    int GetInfinityLiveDurationInMinutes() const { return InfiniteLivesTimeLeft() / 60; }
    int GetTimeToAutoIncrement(bool allowNegative) const; ///< seconds; 0 when there is nothing to wait for

    bool HasEnough(const PriceItem& item) const;
    bool HasEnough(int amount) const { return Count() >= amount; }
    bool CanChange(int delta) const { return delta != 0 && !IsInfinite(); }

    // While lives are infinite only a forced change changes anything.
    void ChangeRealLivesData(int delta, bool forced);
    void ChangeFakeLivesData(int delta, bool forced);
    void ChangeLiveDatas(int delta, bool forced);
    void ChangeInfiniteLivesData() { OnFakeChanged.Raise(); }
    void DispatchFakeChanged() { OnFakeChanged.Raise(); }
    void SyncDatas();

    void ReserveLife(); ///< for a level that begins
    void UnreserveLife(bool isWin);
    bool HasReservedLife() const { return _hasReservedLife; }

    void FillLives() { ChangeLiveDatas(CountToFull(), true); }
    void AddInfiniteLives(int seconds);
    void SetDefaultMaxLivesCount();
    void ChangeLivesMaxCount(int maxCount);
    /// Gives back what time has brought; answers how many lives.
    int RestoreLives();

    void ActivateTimer();
    void DeactivateTimer();

private:
    void Update() override;
    void HandlePause(bool pauseStatus) override;

    bool HasWork() const { return Count() < _livesData->maxCount || IsInfinite(); }
    /// How many periods have ended since the stamp, which moves on by them.
    int TakePeriods();

    Save::LivesData* _livesData = nullptr;
    Save::LivesData _fakeLivesData;
    int _autoIncrementPeriod = 0; ///< seconds
    bool _isTimerActive = false;
    bool _lastInfiniteLives = false;
    bool _hasReservedLife = false;
};

} // namespace Quillmont::Game

#pragma once
#include "game/player/economy/Drops.h"
#include "game/player/events/WithBundlesEventController.h"

namespace Quillmont::Game {

struct MarketLibItem;

/// A climb from level to level, each with closed cases to choose from. What a won case held is added to the winnings
/// of the run; a lost one puts them at risk, and the player may pay to go on. A run costs a fee or a free attempt, of
/// which a new one comes after a while.
///
/// The window plays: it begins with `UseFreeAttempt`, or the fee and `OweRun`, and then `ResetEventData`. Each case
/// is followed by `OnCaseOpened`, that of a won level also by `UpdateGainedRewards` and `LevelUp`, until
/// `TopLevelReached`. The run ends with `GiveReward`.
class MysteryCaseEventController final : public WithBundlesAndSaveEventController<Save::MysteryCaseEventItem> {
public:
    static constexpr int NUMBER_OF_REWARDS = 3; ///< of a level that may be lost
    using Range = EventLibItem::MysteryCaseRangeRewards;

    MysteryCaseEventController() : WithBundlesAndSaveEventController(EventType::MysteryCase) {}

    void Init() override;
    void Clear() override;
    bool IsActive() const override { return WithBundlesEventController::IsActive() && !IsFinished(); }
    bool IsFinished() const override;
    bool ShowWindow() const override;
    void OnUpdateCall() override;

    // The levels.

    const std::vector<Range>& RangeRewards() const { return LibItem()->event.levelRewards; }
    int CurrentRange() const { return _currentRange; }
    int CurrentLevel() const { return _currentLevel; }
    int GuaranteedRewardLevelInCurrentRange() const { return Current().guaranteedRewardLevel; }
    int LastLevelInCurrentRange() const { return Current().finalLevel; }
    float WinProbability() const { return Current().chanceWinning; }
    int TopLevel() const { return RangeRewards().back().finalLevel; }
    bool TopLevelReached() const { return _currentLevel == TopLevel(); }
    bool GuaranteedWinLevel() const;
    bool CheckLevelIsGuaranteed(int level) const;
    int RangeByLevel(int level) const; ///< fails above the top
    int FinalMoneyReward() const;      ///< hard money

    // The run. It is forgotten when the game ends, but for what was won for sure.

    void ResetEventData(bool checkTime); ///< begins a new one
    void TryLuck();                      ///< fills the cases of the present level
    void LevelUp();

    bool PlayerWonLevelReward() const { return _hasWon; }
    const DropItem& CurrentLevelReward() const { return _levelReward; }                   ///< of a level that was won
    const std::vector<DropItem>& CurrentLevelRestRewards() const { return _restRewards; } ///< in the other cases
    const Drops& GainedRewardsDrops() const { return _gained; }
    void UpdateGainedRewards(const DropItem& item);
    void GainFinalReward(); ///< on top of that of the last level
    /// What was gained so far can't be lost any more, whatever happens to the game or the event.
    void CopyGainedRewardsInUnclaimedReward();
    std::vector<DropData> UnclaimedReward() const;
    void ResetUnclaimedReward();
    /// Ends the run: the player gets what it brought, and sees it.
    void GiveReward(Done onDone);
    /// What was saved when the event was over already.
    void HandOver(const Drops& gains, int grandPrize, Done onDone) const;
    /// Of runs that broke off: the player has it from now on, and is to see it.
    Drops TakeUnclaimedRewards();

    // What it costs.

    bool FreeAttemptIsAvailable() const; ///< or a run is owed
    int FreeAttemptRecoveryTime() const { return LibItem()->event.lifeRecoveryTime; }
    int GetTimeUntilNextFreeAttempt() const;
    Base::Event<> ReceivedFreeAttempt;
    void UseFreeAttempt();
    /// It was paid for. Whatever breaks it off before the first case is opened, it costs nothing to begin it again.
    void OweRun();
    bool IsRunOwed() const { return DerivedSaveItem() && DerivedSaveItem()->isRunOwed; }
    void OnCaseOpened() { DerivedSaveItem()->isRunOwed = false; } ///< saved with what became of it
    /// A window of the event closes: the next free attempt comes so long after that.
    void TrySetNextFreeAttempStamp();
    bool CurrentAttemptIsFree = false;

    const MarketLibItem* CurrentAttemptMarketLibItem() const; ///< pays for going on after a loss
    void IncreaseAttemptCounter() { ++_attemptCounter; }

    // For testers.

    bool DebugLevelWin = false, DebugLevelLose = false;
    Base::Event<> DebugRewardsUpdated; ///< the cases were filled
    void DebugUpdateRewards(bool hasWon);
    void DebugResetTutorial();

protected:
    Save::MysteryCaseEventItem& Record(Save::PlayerData& data) const override;
    void ResetSaveData() override;

private:
    const Range& Current() const { return RangeRewards().at(static_cast<std::size_t>(_currentRange)); }
    void GenerateLevelRewards();
    void RecoverFreeAttempt();
    void TryGiveFreeAttempt();
    void TryUpdateNextFreeAttemptTimestamp();
    void PayOutUnclaimedReward();

    int _currentRange = 0, _currentLevel = 0;
    int _attemptCounter = 0;     ///< how often the player has paid to go on
    bool _freeAttempUse = false; ///< and the time until the next one has not begun
    bool _hasWon = false;
    bool _hasFinalReward = false;
    DropItem _levelReward;
    std::vector<DropItem> _restRewards;
    Drops _gained;
    Drops _paidOut; ///< the player has it and has not seen it
};

} // namespace Quillmont::Game

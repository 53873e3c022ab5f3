/*
 * Draws the outcome and contents of each level before a case is opened, and keeps the winnings of
 * the run in memory with a copy in the save. ResetEventData and LevelUp both lead through TryLuck
 * to GenerateLevelRewards. Gains are copied to unclaimedDrop, from which PayOutUnclaimedReward can
 * pay a run that was cut short. Beside this runs the timer of free attempts:
 * lastFreeAttemptTimestamp holds the moment the next one is due, and it is moved on from the
 * update call, from a reset or when a window closes.
 */
#include "game/player/events/MysteryCaseEventController.h"
#include "base/Random.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/events/IEventsGame.h"
#include "game/player/events/IEventsLog.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {

namespace {

/// Free attempts, unlike the event, can't wait for the server to tell the time.
int Now() { return static_cast<int>(IGameClock::Get().ServerOrDeviceNow()); }

} // namespace

Save::MysteryCaseEventItem& MysteryCaseEventController::Record(Save::PlayerData& data) const {
    return data.mysteryCaseEventItem;
}

void MysteryCaseEventController::Init() {
    WithBundlesEventController::Init();
    if (!LibItem()) return;
    // True leaves unclaimed winnings in the save, where TakeUnclaimedRewards can still find them.
    ResetEventData(true);
    DispatchInternalDataChanged();
}

void MysteryCaseEventController::Clear() {
    // Needs the save and the library item, so it comes before the base clears.
    TrySetNextFreeAttempStamp();
    WithBundlesEventController::Clear();
}

bool MysteryCaseEventController::IsFinished() const { return DerivedSaveItem() && DerivedSaveItem()->isFinished; }

bool MysteryCaseEventController::ShowWindow() const {
    return WithBundlesEventController::ShowWindow() || (FreeAttemptIsAvailable() && !WasShownInSession());
}

void MysteryCaseEventController::ResetSaveData() {
    Save::MysteryCaseEventItem* saved = DerivedSaveItem();
    if (!saved) return;
    // Must precede the reset, while the report can still name the level that was reached.
    PayOutUnclaimedReward();
    ResetEventData(true);
    saved->freeAttemptIsAvailable = true;
    saved->isFinished = false;
    // Overwrites what ResetEventData has just worked out, so the pauses count from the beginning
    // of the event.
    saved->lastFreeAttemptTimestamp = saved->beginEventDate;
    WithBundlesEventController::ResetSaveData();
}

// --- The levels

bool MysteryCaseEventController::GuaranteedWinLevel() const {
    return _currentLevel == 1 || _currentLevel == GuaranteedRewardLevelInCurrentRange();
}

bool MysteryCaseEventController::CheckLevelIsGuaranteed(int level) const {
    return level == 1 ||
           std::ranges::find(RangeRewards(), level, &Range::guaranteedRewardLevel) != RangeRewards().end();
}

int MysteryCaseEventController::RangeByLevel(int level) const {
    const auto& ranges = RangeRewards();
    // Takes the first range that ends at or above the level, so the ranges must be in ascending
    // order. With final levels 5, 10 and 15, level 6 gives index 1.
    const auto found = std::ranges::find_if(ranges, [=](const Range& range) { return range.finalLevel >= level; });
    if (found == ranges.end())
        throw Base::Error("MysteryCaseEventController::RangeByLevel - Level is greater than top level");
    return static_cast<int>(found - ranges.begin());
}

int MysteryCaseEventController::FinalMoneyReward() const {
    const std::vector<DropData>& reward = LibItem()->event.finalReward;
    // Only the first entry of the final reward counts, and of it only the hard money.
    return reward.empty() ? 0 : reward.front().GetCurrencyCount(CurrencyLibrary::HARD_ID);
}

// --- The run

void MysteryCaseEventController::ResetEventData(bool checkTime) {
    Save::MysteryCaseEventItem& saved = *DerivedSaveItem();
    if (!checkTime) PayOutUnclaimedReward(); // of a run that the game broke off
    _gained = {};
    _restRewards.clear();
    _currentRange = _attemptCounter = 0;
    _hasFinalReward = false;
    if (saved.lastFreeAttemptTimestamp == 0) saved.lastFreeAttemptTimestamp = saved.beginEventDateLastIteration;
    // Without ranges the run stays empty, and no level is drawn.
    if (!LibItem() || RangeRewards().empty()) return;
    _currentLevel = RangeRewards().front().firstLevel;
    if (checkTime) TryUpdateNextFreeAttemptTimestamp();
    TryLuck();
}

void MysteryCaseEventController::TryLuck() {
    // DebugLevelLose beats even a guaranteed level. Otherwise the random value must be below the
    // chance: at 0.5, a 0.49 wins and a 0.5 loses.
    _hasWon =
        !DebugLevelLose && (GuaranteedWinLevel() || DebugLevelWin || Base::Random::Shared().Value() < WinProbability());
    GenerateLevelRewards();
}

/// A level that can't be lost may hold the same thing several times.
void MysteryCaseEventController::GenerateLevelRewards() {
    std::vector<DropData> categories = Current().reward;
    std::vector<Drops> rewards;
    if (!GuaranteedWinLevel() || DebugLevelLose) {
        const int count = std::min(NUMBER_OF_REWARDS, static_cast<int>(categories.size()));
        rewards = CategoryDrop::GetSequenceOfRewards(categories, count);
    } else if (!categories.empty()) {
        // The bound is inclusive, so a guaranteed level gets four rewards, one more than
        // NUMBER_OF_REWARDS.
        for (int i = 0; i <= NUMBER_OF_REWARDS; ++i) rewards.push_back(CategoryDrop::GetReward(categories));
        CategoryDrop::ShuffledDropItems(rewards);
    }
    _levelReward = {};
    _restRewards.clear();
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const Drops::Items items = rewards[i].GetAllDropItems();
        if (items.empty()) continue;
        // The first reward is the prize of a won level. With A, B and C, a win puts A into
        // _levelReward and B and C into the rest; after a loss all three are in the rest.
        if (i == 0 && _hasWon) _levelReward = items.front();
        else _restRewards.push_back(items.front());
    }
    DebugRewardsUpdated.Raise();
}

void MysteryCaseEventController::LevelUp() {
    // The top level must not enter a new range, because Current() would throw for an index past
    // the last one. With ranges 1 to 5 and 6 to 10, level 5 leads to range index 1 and level 6.
    if (_currentLevel == LastLevelInCurrentRange() && !TopLevelReached()) {
        ++_currentRange;
        _currentLevel = Current().firstLevel;
    } else {
        ++_currentLevel;
    }
    TryLuck();
}

void MysteryCaseEventController::UpdateGainedRewards(const DropItem& item) {
    _gained.AddToDrops(item.ConvertToDropData());
    CopyGainedRewardsInUnclaimedReward();
}

void MysteryCaseEventController::GainFinalReward() {
    // Remembered so that GiveReward can tell this part of the hard money from the rest.
    _hasFinalReward = true;
    UpdateGainedRewards(DropItem::Money(CurrencyLibrary::HARD_ID, FinalMoneyReward()));
}

void MysteryCaseEventController::CopyGainedRewardsInUnclaimedReward() {
    // Replaces the saved list with the whole total, so copying twice doesn't double anything.
    DerivedSaveItem()->unclaimedDrop = _gained.GetAllDropDatas();
    DispatchInternalDataChanged();
}

std::vector<DropData> MysteryCaseEventController::UnclaimedReward() const {
    const Save::MysteryCaseEventItem* saved = DerivedSaveItem();
    return saved ? saved->unclaimedDrop.value_or(std::vector<DropData>()) : std::vector<DropData>();
}

void MysteryCaseEventController::ResetUnclaimedReward() {
    DerivedSaveItem()->unclaimedDrop.emplace();
    DispatchInternalDataChanged();
}

void MysteryCaseEventController::GiveReward(Done onDone) {
    if (_gained.IsEmpty()) return onDone();
    // The saved copy goes before the gains are handed over, or a later payout would give them a
    // second time.
    ResetUnclaimedReward();
    // The grand prize is already within the gains: 50 won on the way and a final 100 are passed as
    // 150, with 100 as grandPrize.
    const int grandPrize = std::exchange(_hasFinalReward, false) ? FinalMoneyReward() : 0;
    HandOver(std::exchange(_gained, {}), grandPrize, std::move(onDone));
}

void MysteryCaseEventController::HandOver(const Drops& gains, int grandPrize, Done onDone) const {
    IEventsLog::Get().RewardClaimed({"mystery_case", "mystery_case", _currentLevel}, gains);
    IEventsGame::Get().GiveMysteryCaseReward(gains, grandPrize, std::move(onDone));
}

/// The event ends, and what was won in it must not end with it.
void MysteryCaseEventController::PayOutUnclaimedReward() {
    const Drops unclaimed = Drops::Known(UnclaimedReward());
    if (unclaimed.IsEmpty()) return;
    // Emptied before the drops are applied, so the same winnings are not paid again by the next
    // call.
    ResetUnclaimedReward();
    IEventsLog::Get().RewardClaimed({"mystery_case", "mystery_case", _currentLevel}, unclaimed);
    unclaimed.ApplyDrops(true);
    // Several payouts add up here until TakeUnclaimedRewards fetches them for showing.
    _paidOut.AddToDrops(unclaimed.GetAllDropDatas());
}

Drops MysteryCaseEventController::TakeUnclaimedRewards() {
    PayOutUnclaimedReward();
    return std::exchange(_paidOut, {});
}

// --- What it costs

bool MysteryCaseEventController::FreeAttemptIsAvailable() const {
    return IsRunOwed() || (DerivedSaveItem() && DerivedSaveItem()->freeAttemptIsAvailable);
}

int MysteryCaseEventController::GetTimeUntilNextFreeAttempt() const {
    return std::max(DerivedSaveItem()->lastFreeAttemptTimestamp - Now(), 0);
}

void MysteryCaseEventController::OnUpdateCall() {
    // Until the server's time is known, updates give no attempt, though Now() would fall back to
    // the device.
    if (LibItem() && IGameClock::Get().ServerNow() != 0) RecoverFreeAttempt();
    WithBundlesEventController::OnUpdateCall();
}

/// Who used one before the server's time was known may have had any time on his device.
void MysteryCaseEventController::RecoverFreeAttempt() {
    // A wait longer than one full pause is cut to one: with a pause of 3600 seconds, 90000
    // remaining become 3600.
    if (!FreeAttemptIsAvailable() && GetTimeUntilNextFreeAttempt() > FreeAttemptRecoveryTime()) {
        DerivedSaveItem()->lastFreeAttemptTimestamp = Now() + FreeAttemptRecoveryTime();
        DispatchInternalDataChanged();
    }
    if (GetTimeUntilNextFreeAttempt() > 0) return;
    TryGiveFreeAttempt();
    TryUpdateNextFreeAttemptTimestamp();
    // Raised whenever the wait runs out, also when the previous free attempt is still unused.
    ReceivedFreeAttempt.Raise();
}

void MysteryCaseEventController::TryGiveFreeAttempt() {
    // Attempts don't pile up; if one is there already, the window isn't made to open again.
    if (std::exchange(DerivedSaveItem()->freeAttemptIsAvailable, true)) return;
    DerivedSaveItem()->showedWindow = false; // it opens by itself again
    DispatchInternalDataChanged();
}

/// A device whose clock is wrong would push it far away.
void MysteryCaseEventController::TryUpdateNextFreeAttemptTimestamp() {
    if (IGameClock::Get().ServerNow() == 0) return;
    int& next = DerivedSaveItem()->lastFreeAttemptTimestamp;
    const int passed = Now() - next;
    if (passed < 0) return;
    TryGiveFreeAttempt();
    // Skips all the pauses that have passed and lands on the first due time after now. With next
    // at 1000, a pause of 300 and now at 1700, 700 / 300 + 1 is 3, so next becomes 1900. A pause
    // of 0 is left out, as it would divide by zero.
    if (const int pause = FreeAttemptRecoveryTime(); pause > 0) next += pause * (passed / pause + 1);
}

void MysteryCaseEventController::UseFreeAttempt() {
    // A run that is owed is played first and doesn't use up the free attempt.
    if (IsRunOwed()) return;
    _freeAttempUse = true;
    DerivedSaveItem()->freeAttemptIsAvailable = false;
    // Also announces the change to freeAttemptIsAvailable made just above.
    OweRun();
}

void MysteryCaseEventController::OweRun() {
    DerivedSaveItem()->isRunOwed = true;
    DispatchInternalDataChanged();
}

void MysteryCaseEventController::TrySetNextFreeAttempStamp() {
    // The flag is taken last, so it survives when the save or library item is absent. Once taken,
    // closing another window doesn't push the time back again.
    if (!DerivedSaveItem() || !LibItem() || !std::exchange(_freeAttempUse, false)) return;
    DerivedSaveItem()->lastFreeAttemptTimestamp = Now() + FreeAttemptRecoveryTime();
    DispatchInternalDataChanged();
}

const MarketLibItem* MysteryCaseEventController::CurrentAttemptMarketLibItem() const {
    if (_attemptCounter < 0) throw Base::Error("MysteryCaseEventController: attempts counter is less than zero");
    // The counter is added to the first id, so the ids must be consecutive; from the fifth on, the
    // item stays the same.
    return MarketLibrary::Get().GetItem(std::min(MarketLibrary::ID_MYSTERY_CASE_ADDITIONAL_TRY_1 + _attemptCounter,
                                                 MarketLibrary::ID_MYSTERY_CASE_ADDITIONAL_TRY_5));
}

// --- For testers

void MysteryCaseEventController::DebugUpdateRewards(bool hasWon) {
    // Sets the outcome without TryLuck and fills the cases of the same level again.
    _hasWon = hasWon;
    GenerateLevelRewards();
}

void MysteryCaseEventController::DebugResetTutorial() {
    DerivedSaveItem()->showedBillsOnceBefore = false;
    DispatchInternalDataChanged();
}

} // namespace Quillmont::Game

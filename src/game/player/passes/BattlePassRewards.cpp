/*
 * Works out what the stages and big prizes of a pass give, and keeps note of what was taken. While
 * the pass runs, AddCollectedItem and GiveBigPrize note a reward, save, and apply it to the
 * player. When it ends, TakeOwedRewards goes through what was reached and not taken and returns
 * plain drops, which the controller stores. Both ways share the saved lists of collected stages
 * and the count of big prizes.
 */
#include "game/player/library/EconomyLibraries.h"
#include "game/player/passes/BattlePass.h"
#include <numeric>

namespace Quillmont::Game {

// --- Of the stages

const RewardByStep* BattlePass::GetReward(int index) const {
    return index < 0 || index > LastStage() ? nullptr : &_libItem.rewardsByStep[static_cast<std::size_t>(index)];
}

Drops BattlePass::GetDrop(int index, bool getFreeDrop) const {
    const RewardByStep* step = GetReward(index);
    const Drops drops = step ? Drops::Known(getFreeDrop ? NotPaid(*step) : step->paid) : Drops();
    // A taken reward is answered whole: its items are owned by now, and WithoutOwned would count
    // them as such.
    return CheckItemIsTaken(index, getFreeDrop) ? drops : drops.WithoutOwned();
}

int BattlePass::GemsOnTheWay() const {
    int gems = 0;
    for (int stage = 0; stage <= LastStage(); ++stage)
        for (const bool isFree : {true, false})
            gems += GetDrop(stage, isFree).GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value;
    return gems;
}

const std::vector<int>& BattlePass::Collected(bool isFreeItem) const {
    return isFreeItem ? _data.collectedFreeEventItemNumbers : _data.collectedPaidEventItemNumbers;
}

bool BattlePass::CheckItemIsTaken(int indexItem, bool isFreeItem) const {
    const RewardByStep* step = GetReward(indexItem);
    // A side with nothing on it, or a stage out of range, counts as taken, so it never keeps the
    // pass from finishing.
    if (!step || (isFreeItem ? NotPaid(*step) : step->paid).empty()) return true;
    return std::ranges::find(Collected(isFreeItem), indexItem) != Collected(isFreeItem).end();
}

void BattlePass::NoteCollected(int indexItem, bool isFreeItem) {
    (isFreeItem ? _data.collectedFreeEventItemNumbers : _data.collectedPaidEventItemNumbers).push_back(indexItem);
}

bool BattlePass::AddCollectedItem(int indexItem, bool isFreeItem, bool autoSetSkins, EPaidBy paidBy) {
    // A reward paid by a film does not need an active pass, only that _save is set.
    const bool mayTake = paidBy == EPaidBy::Films ? _save != nullptr : IsActive() && (isFreeItem || IsPurchased());
    if (!mayTake || indexItem > CurrentStage() || CheckItemIsTaken(indexItem, isFreeItem)) return false;
    // Read before the stage is noted, as GetDrop answers differently for a taken one. Noting and
    // saving come before the drops are applied, so a repeated call is refused.
    const Drops drops = GetDrop(indexItem, isFreeItem);
    const std::string_view status = !isFreeItem                                  ? "paid"
                                    : ThisIsNotPaidForAds(*GetReward(indexItem)) ? "free_ads"
                                                                                 : "free";
    NoteCollected(indexItem, isFreeItem);
    WriteData();
    IPassGame::Get().LogStepReward(*this, drops, status, indexItem);
    drops.ApplyRealDrops(autoSetSkins);
    // The paid line counts even if it was not bought, so a pass with unbought rewards is not
    // finished here.
    if (IsActive() && !HasBigPrize() && !HasNotCollectedItems(true, true)) Finish();
    return true;
}

bool BattlePass::HasNotCollectedItems(bool allStages, bool includePurchased) const {
    const int last = allStages ? LastStage() : CurrentStage();
    for (int step = 0; step <= last; ++step)
        if (!CheckItemIsTaken(step, true) || ((includePurchased || IsPurchased()) && !CheckItemIsTaken(step, false)))
            return true;
    return false;
}

bool BattlePass::HasCollectedAnyEventItems() const { return !Collected(true).empty() || !Collected(false).empty(); }

bool BattlePass::HasAdItems() const { return std::ranges::any_of(RewardsByStep(), ThisIsNotPaidForAds); }

bool BattlePass::IsOneStripeType() const {
    return std::ranges::none_of(RewardsByStep(),
                                [](const auto& step) { return !step.paid.empty() && !step.free.empty(); });
}

BattlePass::Drop BattlePass::TakeOwedRewards() {
    Drop owed;
    const auto add = [&owed](const Drop& drop) { owed.insert(owed.end(), drop.begin(), drop.end()); };
    for (int index = 0, last = CurrentStage(); index <= last; ++index) {
        const RewardByStep& step = *GetReward(index);
        // What films would have paid for is not owed to a player without the paid line; a buyer
        // gets it.
        if (!CheckItemIsTaken(index, true) && !ShouldGetNotPaidForAds(step, IsPurchased())) {
            add(NotPaid(step));
            NoteCollected(index, true);
        }
        if (IsPurchased() && !CheckItemIsTaken(index, false)) {
            add(step.paid);
            NoteCollected(index, false);
        }
    }
    while (IsPurchased() && CanTakeBigPrize()) add(GiveBigPrizeDropDataOnly());
    WriteData();
    return owed;
}

// --- Big prizes

/// Prizes that cost nothing would never end.
bool BattlePass::AreBigPrizesSound() const {
    const auto& prizes = _libItem.mainPrize;
    const auto cost = [](const BattlePassBigPrizeData& prize) { return prize.ticketPrices; };
    // Prices 0 and 5 will do, since the 5 uses up tickets in each round; 0 and 0 would keep the
    // loop in TakeOwedRewards going. An empty list is not sound either.
    return std::ranges::any_of(prizes, [&](const auto& prize) { return cost(prize) > 0; }) &&
           std::ranges::none_of(prizes, [&](const auto& prize) { return cost(prize) < 0; });
}

const BattlePassBigPrizeData& BattlePass::CurrentBigPrize() const {
    static const BattlePassBigPrizeData none;
    const auto& prizes = _libItem.mainPrize;
    // The prizes go round: with 3 of them and 4 taken, the next is index 1.
    return prizes.empty() ? none : prizes[static_cast<std::size_t>(TakenBigPrizes()) % prizes.size()];
}

int BattlePass::BigPrizeTicketsCount() const {
    const auto& prizes = _libItem.mainPrize;
    if (prizes.empty()) return 0;
    const auto costOf = [&prizes](int count) {
        return std::accumulate(prizes.begin(), prizes.begin() + count, std::int64_t(0),
                               [](std::int64_t sum, const auto& prize) { return sum + prize.ticketPrices; });
    };
    const int count = static_cast<int>(prizes.size());
    // Whole rounds first, then the begun one: with prices 10, 20 and 30, 4 taken prizes cost 60 +
    // 10 = 70. At 190 tickets and a maximum of 100, 190 - 100 + 10 - 70 leaves 30. The first price
    // is added back, so exactly 100 tickets with none taken leave 10, enough for the first prize.
    const std::int64_t spent = TakenBigPrizes() / count * costOf(count) + costOf(TakenBigPrizes() % count);
    return static_cast<int>(std::int64_t(TicketsCount()) - MaxTicketsCount() + prizes[0].ticketPrices - spent);
}

bool BattlePass::CanTakeBigPrize() const {
    return HasBigPrize() && HasCollectAllTickets() && BigPrizeTicketsCount() >= TicketPrices();
}

const BattlePass::Drop& BattlePass::GiveBigPrizeDropDataOnly() {
    // Fetched before the count goes up, which moves CurrentBigPrize on to the next.
    const Drop& drop = CurrentBigPrize().drop;
    ++_data.takenBigPrizes;
    WriteData();
    return drop;
}

bool BattlePass::GiveBigPrize() {
    if (!IsActive() || !CanTakeBigPrize()) return false;
    const Drops drops = Drops::Known(GiveBigPrizeDropDataOnly());
    drops.ApplyRealDrops(true);
    IPassGame::Get().ShowBigPrize(drops);
    IPassGame::Get().LogBigPrize(*this, drops);
    return true;
}

} // namespace Quillmont::Game

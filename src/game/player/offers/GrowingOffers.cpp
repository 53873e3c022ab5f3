/*
 * Runs offers with one pack each, whose progress builds up in the saved record: coins in the money
 * box, levels in the piggy bank. Activation sets the counters to zero and the Add methods raise
 * them. Reaching a mark clears the flag that the window was seen, so it is wanted again until
 * OnWindowShown sets it. A purchase settles the pack's buy counts and ends the show.
 */
#include "game/player/offers/GrowingOffers.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/rules/LastLevel.h"
#include "game/player/rules/LevelShowRanges.h"

namespace Quillmont::Game {

using Save::SpecialOfferItem;

/// What has grown belongs to the offer, whichever pack the library sells it with now.
bool GrowingSpecialOfferController::TestDataIsConsistent() {
    // A record with id 5 takes id 8 when the library now sells pack 8. An id of 0 is left alone,
    // and without a pack the check below fails.
    if (Data().bankId != 0 && Pack()) Data().bankId = Pack()->id;
    return BaseSpecialOfferController::TestDataIsConsistent() && Pack() && Data().bankId == Pack()->id;
}

void GrowingSpecialOfferController::ResetDataConsistency() {
    BaseSpecialOfferController::ResetDataConsistency();
    ForgetCounters();
}

void GrowingSpecialOfferController::ActivatePrepared() {
    BaseSpecialOfferController::ActivatePrepared();
    WantWindowAgain();
}

bool GrowingSpecialOfferController::IsStillOfUse() const { return CanBeBought() || !AreAllLevelsWon(); }

void GrowingSpecialOfferController::OnWindowShown() {
    BaseSpecialOfferController::OnWindowShown();
    Data().windowShowedInCurrentCondition = true;
}

void GrowingSpecialOfferController::OnBought() {
    SetCurrentMainBankItem(Pack()->id);
    OfferRecords::ItemState& state = OfferRecords::TakeState(Data().boughtBankItems, Pack()->id);
    // Raising both counts to the same number leaves IsBought false: 2 and 2 become 3 and 3.
    state.fullBuyCount = ++state.buyCount;
    EndWithPurchase();
}

bool GrowingSpecialOfferController::OnPackBought(int) {
    OnBought();
    return true;
}

// --- Money box

const BankLibItem* MoneyBoxSpecialOfferController::PrepareNextMainBankItemForActivation() {
    return Pack() && IsForPlayer(*Pack()) ? Pack() : nullptr;
}

void MoneyBoxSpecialOfferController::ActivatePrepared() {
    GrowingSpecialOfferController::ActivatePrepared();
    Data().crystalsInMoneyBox = Data().prevCrystalsInMoneyBox = 0;
}

Drops MoneyBoxSpecialOfferController::GoodsOf(const BankLibItem& pack) const {
    Drops goods = GrowingSpecialOfferController::GoodsOf(pack);
    goods.AddUpDropPart(DropItem::Money(CurrencyLibrary::HARD_ID, CollectedCoinCount()));
    return goods;
}

void MoneyBoxSpecialOfferController::AddCollectedCoinCount(int count) {
    const int before = CollectedCoinCount(), after = before + count;
    Data().crystalsInMoneyBox = after;
    // A mark counts only in the step that crosses it: from 90 to 110 reaches 100, from 100 to 110
    // does not.
    for (const int mark : {MinCurrency(), MaxCurrency()})
        if (before < mark && mark <= after) WantWindowAgain();
    Offers().SaveState();
}

// --- Piggy bank

PiggyBankSpecialOfferController::PiggyBankSpecialOfferController(SpecialOffersController& offers, BankType type)
    : GrowingSpecialOfferController(offers, type),
      FirstCheckPoint(ControlLibrary::Client()->piggyBank.firstCheckPoint),
      SecondCheckPoint(ControlLibrary::Client()->piggyBank.secondCheckPoint),
      MaxCount(ControlLibrary::Client()->piggyBank.lastCheckPoint) {}

const BankLibItem* PiggyBankSpecialOfferController::PrepareNextMainBankItemForActivation() {
    const bool isDue = Pack() && IsForPlayer(*Pack()) && CheckAndUpdateLevelShowRange(*Pack()) && CheckLimits(*Pack());
    return isDue ? Pack() : nullptr;
}

void PiggyBankSpecialOfferController::ActivatePrepared() {
    GrowingSpecialOfferController::ActivatePrepared();
    Data().prevLevelCount = Data().currentLevelCount = 0;
}

void PiggyBankSpecialOfferController::AddLevelCount() {
    // The inner max keeps the upper bound from falling below 0, which std::clamp forbids. With a
    // MaxCount of 10, a count of 10 stays 10, and the test for growth below keeps a full bank from
    // wanting its window again.
    const int before = CurrentLevelCount(), after = std::clamp(before + 1, 0, std::max(0, MaxCount));
    Data().currentLevelCount = after;
    if (after > before && IsCheckPoint(after)) WantWindowAgain();
    Offers().SaveState();
}

void PiggyBankSpecialOfferController::OnProgressShowed() {
    Data().prevLevelCount = Data().currentLevelCount;
    Offers().SaveState();
}

} // namespace Quillmont::Game

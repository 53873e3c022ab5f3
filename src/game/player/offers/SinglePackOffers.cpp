/*
 * Chooses the pack that a one-pack offer sells, records its purchase and decides how long some of
 * those offers run. The common path takes the first suitable pack, and a purchase raises its
 * counts in the saved record before the show ends. The subscription keeps a count of days and the
 * stamp of the last reward in that record. How many presents wait is worked out from both, so that
 * number has to be read before the presents are taken.
 */
#include "game/player/offers/SinglePackOffers.h"
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/passes/IHomePasses.h"
#include "game/player/rules/LevelShowRanges.h"

namespace Quillmont::Game {

using Core::TimeUtil;
using Save::SpecialOfferItem;

const BankLibItem* SinglePackSpecialOfferController::PrepareNextMainBankItemForActivation() {
    for (const BankLibItem* pack : BankItems()) {
        // The level range stands last, so CheckAndUpdateLevelShowRange runs only for a pack that
        // targeting and IsEnabled have let through.
        const auto isMeant = [&] {
            return Player::Get().CheckTargeting(pack->targeting) && IsEnabled(*pack) &&
                   CheckAndUpdateLevelShowRange(*pack);
        };
        if (Passes(*pack, isMeant) && CheckLimits(*pack)) return pack;
    }
    return nullptr;
}

void SinglePackSpecialOfferController::OnBought(int bankItemId) {
    SetCurrentMainBankItem(bankItemId);
    OfferRecords::ItemState& state = OfferRecords::TakeState(Data().boughtBankItems, bankItemId);
    state.fullBuyCount = ++state.buyCount;
    EndWithPurchase(ForcesUpdate());
}

bool SinglePackSpecialOfferController::OnPackBought(int packId) {
    OnBought(packId);
    return true;
}

void CoinsForBeginnersSpecialOfferController::LoadFromData() {
    SinglePackSpecialOfferController::LoadFromData();
    // Init turns the first-start mark off once the offers are loaded, so loading them again on the
    // same controller leaves the saved flag alone.
    if (Offers().IsFirstStart()) Data().windowShowed = false;
}

/// Something for the room is put up where nothing was chosen yet.
bool FirstPaySpecialOfferController::OnPackBought(int packId) {
    const Drops goods = GoodsOf(*BankLibrary::Get().GetItem(packId));
    const auto* skin = goods.decorSkins.empty() ? nullptr : DecorSkinLibrary::Get().GetItem(goods.decorSkins[0].id);
    const DecorLibItem* decor = skin ? skin->Decor() : nullptr;
    DecorController& rooms = *Player::Get().Decor;
    if (decor && rooms.IsLocked(decor->scenePath)) rooms.SetState(decor->scenePath, "Var_1");
    return SinglePackSpecialOfferController::OnPackBought(packId);
}

// --- Something for the room

void DecorSkinConversionSpecialOfferController::LoadFromData() {
    constexpr int PACK_OF_PASS = 46;
    SinglePackSpecialOfferController::LoadFromData();
    _endsWithPass = Data().bankId == PACK_OF_PASS;
}

void DecorSkinConversionSpecialOfferController::ActivatePrepared() {
    _endsWithPass = true;
    SinglePackSpecialOfferController::ActivatePrepared();
}

// Counted from the start of the show, so that the offer ends with the pass: shown at 4,000 with a
// pass that ends at 10,000, it lasts 6,000. Without that pass, or with one that began after the
// show, the usual duration holds.
std::int64_t DecorSkinConversionSpecialOfferController::CurrentDuration() const {
    constexpr int PASS = 6;
    const IHomePass* pass = _endsWithPass ? IHomePasses::Get().Pass(false) : nullptr;
    const bool isOfPass = pass && IOfferGame::Get().PassId(*pass) == PASS && pass->StartStamp() <= Data().beginShowTime;
    if (!isOfPass) return SinglePackSpecialOfferController::CurrentDuration();
    return pass->EndStamp() < ServerNow() ? 0 : pass->EndStamp() - Data().beginShowTime;
}

// --- A subscription

namespace {

constexpr std::int64_t DAY = 24LL * 60 * 60 * 1000;

/// Milliseconds on the player's clock.
std::int64_t Local(std::int64_t timestamp) {
    return TimeUtil::TimestampToDateTime(static_cast<double>(timestamp)).ToMilliseconds();
}

} // namespace

const BankLibItem* SubscriptionOfferController::PrepareNextMainBankItemForActivation() {
    return Pack() && IsForPlayer(*Pack()) ? Pack() : nullptr;
}

void SubscriptionOfferController::OnBought() {
    SetCurrentMainBankItem(Pack()->id);
    OfferRecords::ItemState& state = OfferRecords::TakeState(Data().boughtBankItems, Pack()->id);
    state.fullBuyCount = ++state.buyCount;
    // Stands for today's reward, so CanGetDailyReward stays false until the next calendar day.
    Data().lastDailyRewardTimestamp = IGameClock::Get().Now();
    Data().dailyRewardCounter = 1; // the day of the purchase counts
    EndWithPurchase();
}

bool SubscriptionOfferController::OnPackBought(int) {
    OnBought();
    return true;
}

// A clock set back before the last reward gives nothing, and neither does the same calendar day.
// In a 7-day pack no more follow once the counter stands at 7.
bool SubscriptionOfferController::CanGetDailyReward() const {
    const std::int64_t now = IGameClock::Get().Now(), last = Data().lastDailyRewardTimestamp;
    return Pack() && Data().dailyRewardCounter < Pack()->countDays && now >= last && !TimeUtil::IsSameDay(last, now);
}

// Compares day numbers, not spans of 24 hours: a reward at 23:00 on day 100 and a look at 01:00 on
// day 101 differ by 1. A time before the last reward comes out as 0, not as a negative number.
int SubscriptionOfferController::GetDaysDifference(std::int64_t timestamp) const {
    const std::int64_t now = Local(timestamp), timeOfDay = now % DAY;
    const std::int64_t end = Local(Data().beginBuyTime) + (Pack() ? Pack()->countDays : 0) * DAY - timeOfDay;
    const std::int64_t days = std::min(now, end) / DAY - Local(Data().lastDailyRewardTimestamp) / DAY;
    return static_cast<int>(std::max<std::int64_t>(0, days));
}

/// The day of the purchase was one of them.
int SubscriptionOfferController::WaitingPresents() const {
    if (!CanGetDailyReward()) return 0;
    // A 7-day pack with 5 days counted has 2 left, so 3 days of absence still give 2.
    return std::min(GetDaysDifference(IGameClock::Get().Now()), Pack()->countDays - Data().dailyRewardCounter);
}

bool SubscriptionOfferController::TryGetDailyReward() {
    const std::int64_t now = IGameClock::Get().Now();
    SpecialOfferItem& data = Data();
    // The difference is read before the stamp moves; the other way round it would be 0.
    data.dailyRewardCounter += GetDaysDifference(now);
    data.lastDailyRewardTimestamp = now;
    const bool isUsedUp = Pack() && data.dailyRewardCounter >= Pack()->countDays;
    if (isUsedUp) {
        data.beginShowTime = static_cast<int>(now);
        data.beginBuyTime = data.dailyRewardCounter = 0;
        data.lastDailyRewardTimestamp = 0;
    }
    SavePurchase();
    return isUsedUp;
}

} // namespace Quillmont::Game

/*
 * Prices the next mega boost attempt, takes the payment for it, or lets an advertisement stand in.
 * All answers come from the event at the moment of the call. Paying has two steps: TryBeginPaying
 * checks, and Pay looks the attempt up again and buys it.
 */
#include "game/ui/level/MegaBoostTrade.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/BankLibraries.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/EventNames.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/IMegaBoostEvent.h"
#include "game/ui/windows/CanWatchAd.h"

namespace Quillmont::Game {

/// None once it is over, which may be before the last bees of a won level have arrived.
IMegaBoostEvent* MegaBoostTrade::Event() { return ILevelEvents::Get().MegaBoost(); }

bool MegaBoostTrade::Free() const { return !Event() || Event()->Free(); }
bool MegaBoostTrade::ActiveForHard() const { return Event() && Event()->ActiveForHard(); }

const MarketLibItem* MegaBoostTrade::NextAttempt() { return Event() ? Event()->BuyAttemptMarketItem() : nullptr; }

// 0 also stands for having no attempt to buy, as when the event is over.
int MegaBoostTrade::HardPrice() const {
    const MarketLibItem* item = NextAttempt();
    return item ? item->Price().GetHard() : 0;
}

Purchase MegaBoostTrade::PurchaseOf(const MarketLibItem& attempt) {
    return {.cost = attempt.Price(), .place = {std::string(GamePlaceTag::InsideLevel), "megaboost_buy"}, .give = [] {
                Event()->OnAttempBuy();
            }};
}

// Nothing is charged here. Too little to pay with opens the bank and still answers false, so the
// caller has to try again afterwards.
bool MegaBoostTrade::TryBeginPaying() {
    const MarketLibItem* attempt = NextAttempt();
    if (!attempt) return false;
    if (PurchaseOf(*attempt).CanPay()) return true;
    OpenBankWindow("", "", false, nullptr, false);
    return false;
}

void MegaBoostTrade::Pay() {
    if (const MarketLibItem* attempt = NextAttempt()) PurchaseOf(*attempt).Buy();
}

void MegaBoostTrade::WatchAd(Base::Action<bool> onDone) {
    if (!CanWatchAd(EAdsPlace::MegaBoost)) return onDone(false);
    Player::Get().Ads->ShowAd(EAdsPlace::MegaBoost, {}, [onDone](const ShowAdResult& result) {
        // Started is not an end, so onDone waits for the next result; of the others, Watched alone
        // counts as true.
        if (result.Status != EAdStatus::Started) onDone(result.Status == EAdStatus::Watched);
    });
}

// The use is counted for the player even when the event has already gone.
void MegaBoostTrade::OnMegaBoostActivated() {
    if (Event()) Event()->OnMegaBoostActivated();
    Player::Get().Levels->AddMegaUsed(1);
}

} // namespace Quillmont::Game

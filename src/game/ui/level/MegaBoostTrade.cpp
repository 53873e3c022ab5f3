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

IMegaBoostEvent& MegaBoostTrade::Event() {
    if (IMegaBoostEvent* event = ILevelEvents::Get().MegaBoost()) return *event;
    throw Base::Error("the event of the mega boost has gone");
}

bool MegaBoostTrade::Free() const { return Event().Free(); }
bool MegaBoostTrade::ActiveForHard() const { return Event().ActiveForHard(); }

int MegaBoostTrade::HardPrice() const {
    const MarketLibItem* item = Event().BuyAttemptMarketItem();
    return item ? item->Price().GetHard() : 0;
}

Purchase MegaBoostTrade::Attempt() {
    return {.cost = Event().BuyAttemptMarketItem()->Price(),
            .place = {std::string(GamePlaceTag::InsideLevel), "megaboost_buy"},
            .give = [] { Event().OnAttempBuy(); }};
}

bool MegaBoostTrade::TryBeginPaying() {
    if (!Event().BuyAttemptMarketItem()) return false;
    if (Attempt().CanPay()) return true;
    OpenBankWindow("", "", false, nullptr, false);
    return false;
}

void MegaBoostTrade::Pay() { Attempt().Buy(); }

void MegaBoostTrade::WatchAd(Base::Action<bool> onDone) {
    if (!CanWatchAd(EAdsPlace::MegaBoost)) return onDone(false);
    Player::Get().Ads->ShowAd(EAdsPlace::MegaBoost, {}, [onDone](const ShowAdResult& result) {
        if (result.Status != EAdStatus::Started) onDone(result.Status == EAdStatus::Watched);
    });
}

void MegaBoostTrade::OnMegaBoostActivated() {
    Event().OnMegaBoostActivated();
    Player::Get().Levels->AddMegaUsed(1);
}

} // namespace Quillmont::Game

/*
 * Names the JSON keys of special offers and of the counts of shows by level range.
 * SpecialOfferData lists its offers, each of which lists its bought items in turn, so a field
 * added at one depth needs a change in that struct's Fields alone.
 */
#include "game/player/save/OfferData.h"

namespace Quillmont::Game::Save {

void SpecialOfferItem::ItemState::Fields(Base::JsonFields& f) {
    f("itemId", itemId)("buyCount", buyCount)("showCount", showCount)("fullBuyCount", fullBuyCount);
}

void SpecialOfferItem::Fields(Base::JsonFields& f) {
    // The single ids and the lists next to them are separate keys, and neither is derived from the
    // other here.
    f("type", type)("bankId", bankId)("bankIds", bankIds)("marketIds", marketIds)("marketId", marketId);
    f("beginShowTime", beginShowTime)("beginBuyTime", beginBuyTime);
    f("windowShowedInCurrentCondition", windowShowedInCurrentCondition)("crystalsInMoneyBox", crystalsInMoneyBox);
    // The escape makes the odd letter visible. A Latin C looks the same but would make another
    // key, under which the stored amount would not be found.
    f("prev\u0421rystalsInMoneyBox", prevCrystalsInMoneyBox); // with a Cyrillic letter, as in every stored save
    f("prevLevelCount", prevLevelCount)("currentLevelCount", currentLevelCount);
    f("lastDailyRewardTimestamp", lastDailyRewardTimestamp)("dailyRewardCounter", dailyRewardCounter);
    f("windowShowed", windowShowed)("wasMissed", wasMissed)("lastWindowShowTimeStemp", lastWindowShowTimeStemp);
    f("boughtBankItems", boughtBankItems)("boughtMarketItems", boughtMarketItems);
}

void SpecialOfferData::Fields(Base::JsonFields& f) {
    f("offers", offers)("lastActiveOffersMainBankIds", lastActiveOffersMainBankIds);
}

void LevelRangeShowItem::Fields(Base::JsonFields& f) {
    f("bankId", bankId)("currentNumOfShows", currentNumOfShows)("currentMin", currentMin)("currentMax", currentMax);
}

void LevelRangeShowsData::Fields(Base::JsonFields& f) { f("levelRangeShowItems", levelRangeShowItems); }

} // namespace Quillmont::Game::Save

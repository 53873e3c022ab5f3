/*
 * Binds a battle pass and the parts nested in it to JSON keys. Each part lists its own keys, so
 * the pass names a part by a single key and leaves its contents to that part.
 */
#include "game/player/library/BattlePassLibrary.h"

namespace Quillmont::Game {

void BattlePassTimeData::Date::Fields(Base::JsonFields& f) { f("day", day)("month", month); }
void RewardByStep::Fields(Base::JsonFields& f) { f("price", price)("free", free)("paid", paid)("promo", promo); }
void BattlePassBigPrizeData::Fields(Base::JsonFields& f) { f("ticketPrices", ticketPrices)("drop", drop); }

BattlePassLibrary::BattlePassLibrary() : BaseItemListLibrary("battlepass", false) {}

void BattlePassTimeData::Fields(Base::JsonFields& f) {
    // The begin and end dates are nested objects with a day and a month, without a year.
    f("type", type)("begin", begin)("end", end)("duration", duration)("durationInDays", durationInDays)("order", order);
}

void BattlePassLibItem::Fields(Base::JsonFields& f) {
    // Without this call the keys of the base item would be left out.
    BaseLibItem::Fields(f);
    f("title", title)("targeting", targeting)("battlepassData", battlepassData)("beginDate", beginDate);
    f("endDate", endDate)("rewardsByStep", rewardsByStep)("mainPrize", mainPrize)("priorityDecor", priorityDecor);
    f("priceUnlock", priceUnlock)("costBuyingStages", costBuyingStages)("uiBundle", uiBundle)("artBundle", artBundle);
    f("firstColor", firstColor)("secondColor", secondColor)("thirdColor", thirdColor)("centralDecor", centralDecor);
    f("adsForPaidUnlock", adsForPaidUnlock)("headerText", headerText);
    f("firstEdition", firstEdition);
}

} // namespace Quillmont::Game

#include "game/player/library/BattlePassLibrary.h"

namespace Quillmont::Game {

void BattlePassTimeData::Fields(Base::JsonFields& f) {
    f("type", type)("begin", begin)("end", end)("duration", duration)("durationInDays", durationInDays)("order", order);
}

void BattlePassLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("title", title)("targeting", targeting)("battlepassData", battlepassData)("beginDate", beginDate);
    f("endDate", endDate)("rewardsByStep", rewardsByStep)("mainPrize", mainPrize)("priorityDecor", priorityDecor);
    f("priceUnlock", priceUnlock)("costBuyingStages", costBuyingStages)("uiBundle", uiBundle)("artBundle", artBundle);
    f("firstColor", firstColor)("secondColor", secondColor)("thirdColor", thirdColor)("centralDecor", centralDecor);
    f("adsForPaidUnlock", adsForPaidUnlock)("headerText", headerText);
}

} // namespace Quillmont::Game

#include "game/player/library/BattlePassLibrary.h"
#include "core/library/BundleLibrary.h"
#include "core/logging/Debug.h"
#include "game/player/passes/IPassGame.h"

namespace Quillmont::Game {

BattlePassType BattlePassTypeHelper::GetType(std::string_view text) {
    if (text == "base") return BattlePassType::Base;
    if (text == "short") return BattlePassType::Short;
    Core::Debug::LogError("BattlePass type is Invalid!");
    return BattlePassType::Invalid;
}

std::string_view BattlePassTypeHelper::NameForLogs(BattlePassType type) {
    if (type == BattlePassType::Base) return "battlepass";
    if (type == BattlePassType::Short) return "bpw";
    Core::Debug::LogError("BattlePass type is Invalid!");
    return "BATTLE_PASS_INVALID";
}

bool RewardByStep::ThisIsNotPaidForAds() const { return !promo.empty() && IPassGame::Get().AreStepAdsPossible(); }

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

const Core::BundleLibItem* BattlePassLibItem::UIBundleLibItem() const {
    return Core::BundleLibrary::Get().GetItem(uiBundle);
}
const Core::BundleLibItem* BattlePassLibItem::ArtBundleLibItem() const {
    return Core::BundleLibrary::Get().GetItem(artBundle);
}

} // namespace Quillmont::Game

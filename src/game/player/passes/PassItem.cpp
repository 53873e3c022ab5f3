/*
 * Reads the kind and the bundles of a pass from its library item, and decides which reward of a
 * stage belongs to the line that needs no purchase.
 */
#include "game/player/passes/PassItem.h"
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

const Core::BundleLibItem* UIBundleLibItem(const BattlePassLibItem& item) {
    return Core::BundleLibrary::Get().GetItem(item.uiBundle);
}

const Core::BundleLibItem* ArtBundleLibItem(const BattlePassLibItem& item) {
    return Core::BundleLibrary::Get().GetItem(item.artBundle);
}

bool ThisIsNotPaidForAds(const RewardByStep& step) {
    // Asked anew each time, so a stage can change between its promo and free rewards while the
    // pass runs.
    return !step.promo.empty() && IPassGame::Get().AreStepAdsPossible();
}

const std::vector<DropData>& NotPaid(const RewardByStep& step) {
    return ThisIsNotPaidForAds(step) ? step.promo : step.free;
}

bool ShouldGetNotPaidForAds(const RewardByStep& step, bool isPurchased) {
    // A buyer gets the promo reward without a film.
    return !isPurchased && ThisIsNotPaidForAds(step);
}

} // namespace Quillmont::Game

#pragma once
#include "game/player/library/BattlePassLibrary.h"
#include "game/player/save/BattlePassSaveData.h"

namespace Quillmont::Core {
class BundleLibItem;
}

namespace Quillmont::Game {

// What the rules read out of a battle pass as the library has it.

namespace BattlePassTypeHelper {
BattlePassType GetType(std::string_view text);
std::string_view NameForLogs(BattlePassType type);
} // namespace BattlePassTypeHelper

inline BattlePassType TypeOf(const BattlePassLibItem& item) {
    return BattlePassTypeHelper::GetType(item.battlepassData.type);
}
/// A pass comes back under new ids, since nobody plays one twice. Whoever names the first means all of them.
inline int FirstEditionOf(const BattlePassLibItem& item) { return item.firstEdition ? item.firstEdition : item.id; }
const Core::BundleLibItem* UIBundleLibItem(const BattlePassLibItem& item);
const Core::BundleLibItem* ArtBundleLibItem(const BattlePassLibItem& item);

// These ask whether advertisements can pay for rewards of a pass at present.

bool ThisIsNotPaidForAds(const RewardByStep& step);
const std::vector<DropData>& NotPaid(const RewardByStep& step);
/// Only an advertisement opens it.
bool ShouldGetNotPaidForAds(const RewardByStep& step, bool isPurchased);

} // namespace Quillmont::Game

/*
 * Turns a reward into the list that windows show, light things first.
 */
#include "game/player/economy/UIDropData.h"
#include "game/player/economy/DropKinds.h"
#include <algorithm>

namespace Quillmont::Game {

std::vector<UIDropData> ToUIDrops(const Drops& drops) {
    std::vector<UIDropData> shown;
    ForEachDrop(drops, [&](const DropKind& kind, const DropItem& item) {
        // Only money is left out for a value of zero; other kinds are listed even then.
        if (kind.place == EDropPlace::Money && item.value == 0) return;
        shown.push_back({item, kind.label ? kind.label(item) : std::string(),
                         kind.type == DropItem::UNLIMITED_BOOST_DROP, kind.weight});
    });
    // Things of equal weight keep the order in which `ForEachDrop` gave them.
    std::ranges::stable_sort(shown, {}, &UIDropData::weight);
    return shown;
}

} // namespace Quillmont::Game

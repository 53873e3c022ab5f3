#pragma once
#include "game/player/economy/Drops.h"

namespace Quillmont::Game {

/// One thing of a reward as players see it.
struct UIDropData {
    DropItem dropItem;
    std::string label;       ///< "x3", "15 min" or an amount
    bool isInfinite = false; ///< a boost without limit
    int weight = 0;          ///< light ones are shown first
};

/// Pictures are those that each `dropItem` names; skins have theirs in the library.
std::vector<UIDropData> ToUIDrops(const Drops& drops);

} // namespace Quillmont::Game

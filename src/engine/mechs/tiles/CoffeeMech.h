#pragma once
#include "engine/mechs/tiles/ElementTileMech.h"

namespace Quillmont::Match3 {

struct CoffeeRules : ElementTileRules {
    static constexpr int ID = MechId::COFFEE;
    static constexpr int LEVEL_COUNT = 3;
    int DeathLockTime(const GoalBook&) const { return 600; }
};

/// Cups of coffee: whatever hits them empties them a little.
using CoffeeMech = HinderingTiles<ElementTileMech<LevelTile, CoffeeRules>>;

} // namespace Quillmont::Match3

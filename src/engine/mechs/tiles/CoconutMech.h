#pragma once
#include "engine/mechs/tiles/ElementTileMech.h"

namespace Quillmont::Match3 {

/// How long the cell of something stays closed that shows a longer end once no goal waits for it.
inline int GetCollectedTileLockTime(const GoalBook& goal) { return goal.IsDone() ? 500 : 50; }

struct CoconutRules : ElementTileRules {
    static constexpr int ID = MechId::COCONUT;
    static constexpr int LEVEL_COUNT = 3;
    bool Accepts(const LevelTile&, const Hit& hit) const { return hit.IsStrong(); }
    int DeathLockTime(const GoalBook& goal) const { return GetCollectedTileLockTime(goal); }
};

/// Coconuts: a match beside them leaves them cold.
using CoconutMech = HinderingTiles<ElementTileMech<LevelTile, CoconutRules>>;

} // namespace Quillmont::Match3

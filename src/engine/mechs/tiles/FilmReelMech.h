#pragma once
#include "engine/mechs/tiles/CoconutMech.h"

namespace Quillmont::Match3 {

struct FilmReelRules : ElementTileRules {
    static constexpr int ID = MechId::FILM_REEL;
    static constexpr int LEVEL_COUNT = 3;

    void Load(const ElementTileLevelMech& data) { _feelsEveryHit = data.altMode; }
    bool Accepts(const LevelTile& tile, const Hit& hit) const {
        return hit.IsStrong() || tile.level == 1 || _feelsEveryHit;
    }
    int DeathLockTime(const GoalBook& goal) const { return GetCollectedTileLockTime(goal); }

private:
    bool _feelsEveryHit = false;
};

/// Film reels: a match beside them takes only the last turn of film, unless the level says otherwise.
using FilmReelMech = HinderingTiles<ElementTileMech<LevelTile, FilmReelRules>>;

} // namespace Quillmont::Match3

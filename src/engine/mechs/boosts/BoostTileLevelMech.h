#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

/// The cells that hold a bomb, a jet or a colour bomb at the start, each cell once. Each of the three mechs has data of
/// its own: ask the level for it by the mech's id.
class BoostTileLevelMech : public BaseLevelMech {
public:
    std::vector<GridCell> tilePoses;
};

/// The timing of the flights is set by the caller; 0 leaves the mech's own.
class JetLevelMech : public BoostTileLevelMech {
public:
    int durationCoef1 = 0;
    int durationCoef2 = 0;
    int maxTotalDuration1 = 0;
    int maxTotalDuration2 = 0;
};

class LineLevelMech : public BaseLevelMech {
public:
    struct Tile {
        GridCell pos;
        GridOrient orient;
    };
    std::vector<Tile> tiles;
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class WaterLevelMech : public BaseLevelMech {
public:
    struct Tile {
        GridCell pos;
        std::optional<int> colorId; ///< none leaves it to the painter
        GridDir waterDir;           ///< UP for cans, DOWN for sponges
    };
    int maxCansOnBoard = 0; ///< that generators may bring it to; here 0 means none at all
    int maxSpongesOnBoard = 0;
    int waterRow = 0; ///< the first row under water
    std::vector<Tile> tiles;
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

/// The simple tiles that a level starts with. Every other cell gets one too, but for those in `noTilePoses`.
class SimpleTileLevelMech : public BaseLevelMech {
public:
    struct Tile {
        GridCell pos;
        std::optional<int> colorId; ///< none leaves the colour to the painter
    };
    std::vector<Tile> tiles;
    std::vector<GridCell> noTilePoses;
};

} // namespace Quillmont::Match3

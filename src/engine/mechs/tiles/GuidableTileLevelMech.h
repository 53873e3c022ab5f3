#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

/// Tiles that the player brings to receiver cells: the keys and the ducks, each with data of its own.
class GuidableTileLevelMech : public BaseLevelMech {
public:
    int maxTotalTiles = 0;
    int maxTilesOnBoard = 0;
    std::vector<GridCell> tilePoses;
    std::vector<GridCell> receiverPoses;
};

} // namespace Quillmont::Match3

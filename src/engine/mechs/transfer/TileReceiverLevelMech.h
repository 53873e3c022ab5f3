#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

/// Tiles, and what they are to fly to.
class TileReceiverLevelMech : public BaseLevelMech {
public:
    struct LevelTile {
        GridCell pos;
        std::optional<int> colorId; ///< none: the painter chooses
    };
    struct Receiver {
        GridRect rect;
        int groupId = 0;
        int count = 0; ///< what the kind counts: books at the start, food that fish still need
    };
    int maxTilesOnBoard = 0; ///< below 1 means no limit
    std::vector<LevelTile> tiles;
    std::vector<Receiver> receivers;
};

} // namespace Quillmont::Match3

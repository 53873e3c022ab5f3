#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class DonutBoxLevelMech : public BaseLevelMech {
public:
    static constexpr int BOX_INNER_DONUT_COUNT = 9;

    struct Box {
        GridRect rect;
        int level; ///< how many layers lie over the donuts, and one more
    };
    std::vector<Box> boxes;
    int maxTotalDonuts = 0; ///< those in boxes, too
    int maxDonutsOnBoard = 0;
    std::vector<GridCell> donutPoses; ///< of loose ones
};

} // namespace Quillmont::Match3

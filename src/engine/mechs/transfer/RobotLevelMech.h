#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class RobotLevelMech : public BaseLevelMech {
public:
    struct Battery {
        GridCell pos;
        std::optional<int> colorId;
    };
    int maxBatteriesOnBoard = 0; ///< below 1 means no limit
    std::vector<Battery> batteries;
    std::vector<std::vector<GridCell>> roads; ///< one for each robot, which starts at the first cell
};

} // namespace Quillmont::Match3

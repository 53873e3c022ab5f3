#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3Core {

/// The rectangle of the board and the cells in play, in the order of the file.
class BoardLevelMech : public BaseLevelMech {
public:
    GridRect area;
    std::vector<GridCell> enabledCells;
};

} // namespace Quillmont::Match3Core

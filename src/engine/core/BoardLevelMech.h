#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3Core {

/// The rectangle of the board and the cells in play, in the order of the file.
class BoardLevelMech : public BaseLevelMech {
public:
    GridRect area;
    std::vector<GridCell> enabledCells;
    GridVector editorCellDelta; ///< where the board lies in the editor
};

} // namespace Quillmont::Match3Core

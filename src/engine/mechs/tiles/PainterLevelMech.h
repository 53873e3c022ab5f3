#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {

/// Cells whose tiles and objects keep their colours in common: what has one colour here gets one colour in the game.
class PainterLevelMech : public Match3Core::BaseLevelMech {
public:
    std::vector<Match3Core::GridCell> colorGroupMarkedCells;
};

} // namespace Quillmont::Match3

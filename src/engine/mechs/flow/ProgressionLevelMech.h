#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {

/// The pages that a level scrolls through; there is always one.
class ProgressionLevelMech : public Match3Core::BaseLevelMech {
public:
    std::vector<Match3Core::GridRect> pages;
};

} // namespace Quillmont::Match3

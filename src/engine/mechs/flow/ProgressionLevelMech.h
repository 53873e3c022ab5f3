#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {

/// The pages that a level scrolls through; there is always one.
class ProgressionLevelMech : public Match3Core::BaseLevelMech {
public:
    std::vector<Match3Core::GridRect> pages;
    bool isSingleMode = false; ///< how the editor shows them; a round does not ask
};

} // namespace Quillmont::Match3

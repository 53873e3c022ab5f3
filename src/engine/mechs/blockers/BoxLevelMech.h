#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

/// The boxes of a level, plain or coloured; each kind of box has data of its own.
class BoxLevelMech : public BaseLevelMech {
public:
    struct Box {
        GridCell pos;
        int level = 0;                   ///< how many layers
        std::optional<int> colorId = {}; ///< of coloured boxes only
    };
    std::vector<Box> boxes;
};

} // namespace Quillmont::Match3

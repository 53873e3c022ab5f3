#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

/// The rulers of a level, or its towels; each have data of their own.
class RollingLevelMech : public BaseLevelMech {
public:
    struct Object {
        GridCell headPos;
        GridDir headDir; ///< from the head along the object
        int length;
        int variation = 0;               ///< of rulers: how it looks
        std::optional<int> colorId = {}; ///< of towels; none for any colour
    };
    std::vector<Object> objects;
};

} // namespace Quillmont::Match3

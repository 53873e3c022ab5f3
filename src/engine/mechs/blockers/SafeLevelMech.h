#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class SafeLevelMech : public BaseLevelMech {
public:
    struct Safe {
        GridRect rect;
        int level; ///< how many hits it takes
    };
    std::vector<Safe> safes;
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class LianaLevelMech : public BaseLevelMech {
public:
    struct LianaFlower {
        GridCell pos;
        int level; ///< how many hits it takes
    };
    struct Liana {
        std::vector<LianaFlower> flowers; ///< along the stem
        bool isClosed;                    ///< the stem's ends meet
        int variation;                    ///< how it looks
    };
    std::vector<Liana> lianas;
};

} // namespace Quillmont::Match3

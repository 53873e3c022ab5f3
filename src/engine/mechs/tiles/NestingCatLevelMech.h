#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class NestingCatLevelMech : public BaseLevelMech {
public:
    struct Cat {
        GridCell pos;
        std::vector<std::optional<int>> colorIds; ///< from the outermost cat inwards; none is drawn
    };
    std::vector<Cat> cats;
};

} // namespace Quillmont::Match3

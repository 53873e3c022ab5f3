#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {

/// Elements that grow over the board: the bushes and the foliage, each with data of its own.
class SpreadableElementLevelMech : public Match3Core::BaseLevelMech {
public:
    struct Element {
        Match3Core::GridCell pos;
        int level;
    };
    std::vector<Element> elements;
};

} // namespace Quillmont::Match3

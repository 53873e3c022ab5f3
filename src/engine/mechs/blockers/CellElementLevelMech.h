#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

/// Elements in single cells that only differ in how many hits they take.
class CellElementLevelMech : public BaseLevelMech {
public:
    struct Element {
        GridCell pos;
        int level;
        int variation; ///< how it looks; 0 for any
    };
    std::vector<Element> elements;
};

} // namespace Quillmont::Match3

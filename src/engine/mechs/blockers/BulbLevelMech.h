#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class BulbLevelMech : public BaseLevelMech {
public:
    struct StandSlot {
        GridCell pos;
        bool lightIsOn;
    };
    struct Stand {
        std::vector<StandSlot> slots; ///< along the cable
        bool isClosed;                ///< the cable's ends meet
    };
    std::vector<Stand> stands;
};

} // namespace Quillmont::Match3

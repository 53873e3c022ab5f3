#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {

class SwapLevelMech : public Match3Core::BaseLevelMech {
public:
    int swapDuration = 0; ///< in ms, set by the caller; 0 leaves the mech's own
};

} // namespace Quillmont::Match3

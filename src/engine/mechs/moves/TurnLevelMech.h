#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {

class TurnLevelMech : public Match3Core::BaseLevelMech {
public:
    int turnCount = 0;
    int turnCountOverride = 0; ///< set by the caller; 0 leaves the level's own count

    int StartTurnCount() const { return turnCountOverride > 0 ? turnCountOverride : turnCount; }
};

} // namespace Quillmont::Match3

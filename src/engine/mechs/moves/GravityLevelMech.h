#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {

/// How fast tiles fall, set by the caller; 0 leaves the mech's own speed.
class GravityLevelMech : public Match3Core::BaseLevelMech {
public:
    /// Takes what a replay can keep, so that the tuned round and its replay fall alike: millionths, and both above 0
    /// or none.
    void Tune(float newMaxVel, float newAcc);

    float maxVel = 0; ///< in cells a millisecond
    float acc = 0;    ///< in cells a millisecond, a millisecond
};

} // namespace Quillmont::Match3

/*
 * Rounds the given fall speed and acceleration and keeps them only as a pair.
 */
#include "engine/mechs/moves/GravityLevelMech.h"
#include "engine/core/LevelData.h"
#include "engine/core/ReplayData.h"

namespace Quillmont::Match3 {

extern const LevelDataKind GRAVITY_DATA{MakeLevelMech<GravityLevelMech>};

void GravityLevelMech::Tune(float newMaxVel, float newAcc) {
    maxVel = BaseReplayDataWriter::RoundFloat(newMaxVel);
    acc = BaseReplayDataWriter::RoundFloat(newAcc);
    // Tested after rounding, which may leave 0; the negated form also catches NaN.
    if (!(maxVel > 0 && acc > 0)) maxVel = acc = 0;
}

} // namespace Quillmont::Match3

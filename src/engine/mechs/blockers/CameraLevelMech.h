/*
 * Holds the places of a level's cameras between reading and CameraMech::Load.
 */
#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {

class CameraLevelMech : public Match3Core::BaseLevelMech {
public:
    std::vector<Match3Core::GridCell> cameraPoses;
};

} // namespace Quillmont::Match3

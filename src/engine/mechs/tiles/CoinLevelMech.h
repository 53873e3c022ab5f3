/*
 * Holds the coin data of a level between reading it and CoinMech::Load.
 */
#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {

class CoinLevelMech : public Match3Core::BaseLevelMech {
public:
    int maxCoinsOnBoard = 0;
    std::vector<Match3Core::GridCell> coinPoses;
};

} // namespace Quillmont::Match3

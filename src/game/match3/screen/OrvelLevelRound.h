#pragma once
#include "game/match3/Names.h"

namespace Quillmont::Game::M3 {

/// A round with what is counted for the end of the level and for statistics.
class OrvelLevelRound final : public LevelRound {
public:
    struct Counts {
        int totalKeyDropCount = 0, totalCoinDropCount = 0, magicTimeCoinDropCount = 0;
        int hintedTurnCount = 0; ///< turns that followed the hint
        bool recommendedSeedMode = false;
    } counts;

    void Clear() {
        counts = {};
        LevelRound::Clear();
    }
};

} // namespace Quillmont::Game::M3

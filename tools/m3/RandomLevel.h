#pragma once
#include "m3/LevelDraft.h"

namespace Quillmont::M3Tool {

/// What a random level is made of.
struct RandomLevelOptions {
    int rowCount = 9; ///< more than 11 are played page by page
    int colCount = 9;
    int colorCount = 4;
    int holePercent = 0;  ///< of the cells that are not in the top row
    int boostPercent = 0; ///< of the new tiles
    int turnCount = 25;
    int tileGoalCount = 1000;      ///< of the first colour; more than anyone reaches
    std::vector<int> mechIds = {}; ///< elements beside the plain tiles: see LevelParts.h
};

/// Options that make boards of many shapes, with up to three kinds of elements that get along.
RandomLevelOptions ChooseOptions(Base::Random& random);
/// A board with generators above every column, the elements, and some simple tiles to collect.
LevelDraft DraftRandomLevel(const RandomLevelOptions& options, Base::Random& random);

} // namespace Quillmont::M3Tool

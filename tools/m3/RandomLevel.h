#pragma once
#include "base/Random.h"
#include <string>

namespace Quillmont::M3Tool {

/// What a random level is made of.
struct RandomLevelOptions {
    int rowCount = 9;
    int colCount = 9;
    int colorCount = 4;
    int holePercent = 0; ///< of the cells that are not in the top row
    int boostPercent = 0; ///< of the new tiles
    int turnCount = 25;
};

/// Options that make boards of many shapes.
RandomLevelOptions ChooseOptions(Base::Random& random);
/// The text of a level file: a board with generators above every open column, and simple tiles to collect.
std::string MakeRandomLevel(const RandomLevelOptions& options, Base::Random& random);

} // namespace Quillmont::M3Tool

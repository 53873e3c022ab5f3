#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class KiteLevelMech : public BaseLevelMech {
public:
    struct Kite {
        GridCell pos;
        std::optional<int> colorId; ///< none leaves it to the painter
    };
    int maxKitesOnBoard = 0; ///< below 1 without limit
    std::vector<Kite> kites;
    std::vector<GridCell> generatorPoses;
    float generationProbability = 0; ///< a turn, for each generator
};

} // namespace Quillmont::Match3

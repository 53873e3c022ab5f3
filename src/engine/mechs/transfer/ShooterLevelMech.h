#pragma once
#include "engine/rules/Tile.h"

namespace Quillmont::Match3 {

/// Where a launcher would rather shoot, and where it must not.
struct AimingMarks {
    std::vector<GridCell> prohibited;
    std::vector<GridCell> preferred;
};

class TvLevelMech : public BaseLevelMech {
public:
    struct Tv {
        GridRect rect;
        TileVariant tileVariant;
        int tileCount;
        AimingMarks marks;
    };
    std::vector<Tv> tvs;
};

class LollipopBoxLevelMech : public BaseLevelMech {
public:
    struct Box {
        GridCell pos;
        int level;
        std::vector<int> itemColors; ///< 0: any colour of the level; below 0: a plain lollipop
        AimingMarks marks;
    };
    std::vector<Box> boxes;
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/rules/StateKeeper.h"
#include "engine/rules/Tile.h"

/// A snapshot of a resting round. It is good for that round alone: every tile comes back at its own address, so what
/// points to tiles and cells is kept as it is.
namespace Quillmont::Match3 {

struct MechApiState {
    struct ExistentTile {
        Tile* place;
        std::unique_ptr<Tile> content;
    };
    std::int64_t randomizerSeed = 0;
    std::vector<ExistentTile> existentTiles; ///< in the order of making
    MechState fields;
};

struct RoundState {
    int nextRegularUpdatesTimeStamp = 0;
    int timeLinePassedTime = 0;
    MechApiState api;
    std::vector<MechState> mechs; ///< in the order of the round's
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/core/M3Randomizer.h"
#include "engine/rules/BoardCell.h"
#include <span>

namespace Quillmont::Match3 {

/// Spreads the hits that an object of several cells takes over these cells, so that jets come to all of them: one each,
/// and the rest by chance, a draw a hit. `hitCount` is the field of the cells that keeps them.
inline void SpreadHitCounts(std::span<BoardCell* const> cells, int BoardCell::*hitCount, int count,
                            M3Randomizer& random) {
    for (BoardCell* cell : cells) {
        if (count < 1) return;
        ++(cell->*hitCount);
        --count;
    }
    for (; count > 0; --count) ++(random.ChooseFromList(cells)->*hitCount);
}

} // namespace Quillmont::Match3

#pragma once
#include <array>

namespace Quillmont::Match3 {

/// What the bonus phase at the end of a round takes for a boost tile: a line, a jet, a bomb, a colour bomb.
struct MagicTimePrices {
    std::array<int, 4> turns = {1, 2, 3, 4};
    std::array<int, 4> coins = {1, 2, 3, 4};
    friend bool operator==(const MagicTimePrices&, const MagicTimePrices&) = default;
};

} // namespace Quillmont::Match3

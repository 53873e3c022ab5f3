#pragma once
#include "engine/core/GridVector.h"
#include <string_view>

namespace Quillmont::Match3 {

/// A cell by its way from another: "LU" is one step left and one up, "" the cell itself.
constexpr Match3Core::GridVector CellWay(std::string_view steps) {
    Match3Core::GridVector way;
    for (char step : steps) {
        way.deltaRow += (step == 'D') - (step == 'U');
        way.deltaCol += (step == 'R') - (step == 'L');
    }
    return way;
}

} // namespace Quillmont::Match3

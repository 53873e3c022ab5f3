#pragma once
#include "base/Json.h"

namespace Quillmont::Bake {

/// Shapes that are worked out, as SVG elements.

/// One corner of a rounded area of cells, around the grid node in the middle. `code` says which of the four cells
/// belong to it: 1 up-left, 2 up-right, 4 down-left, 8 down-right.
/// {"code": 9, "radius": 20, "hollow": 12, "grow": 6, "style": "fill='#fff'"}: `hollow` is the radius where the area
/// bends inward, `grow` moves the edge outward.
std::string AreaShape(const Base::Json& how);

/// Jagged lines from the middle outward. {"count": 5, "reach": 40, "seed": 3, "width": 3, "style": "stroke='#000'"}
std::string CrackShape(const Base::Json& how);

} // namespace Quillmont::Bake

#pragma once
#include "baker/pictures/Picture.h"

namespace Quillmont::Bake {

/// From a drawing's own units (y down) to pixels: scale, turn, mirror and move.
struct Placement {
    double xx = 1, yx = 0, xy = 0, yy = 1, x0 = 0, y0 = 0;

    Placement Then(const Placement& inner) const; ///< the inner one applies first
    static Placement Move(double x, double y) { return {1, 0, 0, 1, x, y}; }
    static Placement Scale(double x, double y) { return {x, 0, 0, y, 0, 0}; }
    static Placement Turn(double degrees); ///< clockwise on the screen
    double Length(double units) const;     ///< a length's mean size in pixels
};

/// Draws SVG elements. Beside plain SVG a fill or stroke may say
///     down(#top,#bottom)   right(#left,#right)   round(#middle,#rim)   turn(DEGREES,#from,#to)
/// with any number of colours, each with an offset if wanted: `#fff 30%`; and an opacity: `#fff8`-like with eight
/// digits.
Picture DrawSvg(const std::string& elements, const Placement& placement, int width, int height);

} // namespace Quillmont::Bake

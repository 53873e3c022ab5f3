#pragma once
#include "baker/pictures/Picture.h"

namespace Quillmont::Bake {

/// What can happen to a drawn layer. All lengths are in pixels.

void Blur(Picture& picture, double radius);
void Fade(Picture& picture, double alpha);

struct Shadow {
    double x = 0, y = 0, blur = 0, grow = 0;
    Colour colour;
};
/// Behind the picture: a shadow, a glow (no offset) or, with `grow` and no blur, an outline.
void CastShadow(Picture& picture, const Shadow& shadow);
/// On the picture, along its edge: an inner shadow or a rim of light.
void CastInward(Picture& picture, const Shadow& shadow);
/// Nothing but the shape, in one colour.
void Flatten(Picture& picture, const Colour& colour);

struct Recolour {
    double hue = 0;    ///< turned by these degrees
    double toHue = -1; ///< or set to this one
    double chroma = 1; ///< 0 is grey
    double light = 0;  ///< added, -1 to 1
    double contrast = 1;
    double fromHue = 0, untilHue = 360; ///< only colours between these change
};
void ChangeColours(Picture& picture, const Recolour& change);

void KeepInside(Picture& picture, const Picture& mask);
void CutOut(Picture& picture, const Picture& mask);

} // namespace Quillmont::Bake

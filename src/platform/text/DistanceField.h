#pragma once
#include "platform/draw/Texture.h"

namespace Quillmont::Platform {

/// Turns a drawn shape (one byte a pixel: how much of it is covered) into distances from its edge: 0.5 of the range is
/// the edge, more is inside, the ends lie `spread` pixels away. The picture is twice as fine as the field and grows by
/// `spread` field pixels on each side.
Pixels MakeDistanceField(const Pixels& shape, int spread);

} // namespace Quillmont::Platform

#pragma once
#include "platform/draw/Mesh.h"

namespace Quillmont::Platform {

/// The way in which a picture fills up.
enum class EFill { Right, Left, Up, Down, Clockwise, CounterClockwise };

/// Adds of `whole`, which lies in `place`, the part that is filled. A turning fill begins at the top.
void AddFilled(Mesh& mesh, const Mesh& whole, Rect place, EFill way, float part);

} // namespace Quillmont::Platform

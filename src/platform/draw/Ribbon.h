#pragma once
#include "platform/draw/Mesh.h"

namespace Quillmont::Platform {

struct RibbonPoint {
    Vec3 place;
    float width = 1;
    PackedColor color;
};

/// A band through points, with round corners, whose edges fade over the width `fade`.
void AddRibbon(Mesh& mesh, std::span<const RibbonPoint> points, bool closed, float fade);

} // namespace Quillmont::Platform

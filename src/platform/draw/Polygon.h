#pragma once
#include "platform/draw/Mesh.h"
#include <array>

namespace Quillmont::Platform {

/// A plane and what lies before it, where `At` is above 0.
struct HalfSpace {
    Vec3 normal;
    float offset = 0;
    float At(const Vertex& vertex) const { return Dot(normal, vertex.position) + offset; }
};

/// A triangle, and what is left of it while it is cut.
class Polygon {
public:
    Polygon() = default;
    Polygon(std::span<const Vertex> vertices, std::span<const std::uint16_t, 3> triangle);

    bool IsEmpty() const { return _count < 3; }
    std::span<const Vertex> Corners() const { return {_corners.data(), _count}; }
    Polygon Before(const HalfSpace& side) const;

private:
    std::array<Vertex, 16> _corners;
    std::size_t _count = 0;
};

} // namespace Quillmont::Platform

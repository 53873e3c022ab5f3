/*
 * Cuts a triangle along half spaces, one at a time. Each cut returns a new polygon and leaves the
 * old one alone, so cuts can be chained.
 */
#include "platform/draw/Polygon.h"

namespace Quillmont::Platform {
namespace {

Vertex Between(const Vertex& a, const Vertex& b, float t) {
    const auto mix = [t](int from, int to) {
        return static_cast<std::uint8_t>(static_cast<float>(from) + static_cast<float>(to - from) * t + 0.5f);
    };
    // Starting from `a` also takes over its edge and softness, which are not mixed.
    Vertex v = a;
    v.position = Lerp(a.position, b.position, t);
    v.uv = Lerp(a.uv, b.uv, t);
    v.color.r = mix(a.color.r, b.color.r);
    v.color.g = mix(a.color.g, b.color.g);
    v.color.b = mix(a.color.b, b.color.b);
    v.color.a = mix(a.color.a, b.color.a);
    return v;
}

} // namespace

Polygon::Polygon(std::span<const Vertex> vertices, std::span<const std::uint16_t, 3> triangle) : _count(3) {
    for (std::size_t i = 0; i < 3; ++i) _corners[i] = vertices[triangle[i]];
}

Polygon Polygon::Before(const HalfSpace& side) const {
    Polygon part;
    for (std::size_t i = 0; i < _count; ++i) {
        const Vertex &a = _corners[i], &b = _corners[(i + 1) % _count];
        const float from = side.At(a), to = side.At(b);
        // A corner exactly on the border is kept and makes no crossing, so it is not added twice.
        // Distances 3 and -1 cross at 0.75 of the way.
        if (from >= 0) part._corners[part._count++] = a;
        if ((from < 0 && to > 0) || (from > 0 && to < 0))
            part._corners[part._count++] = Between(a, b, from / (from - to));
        // One edge adds at most two corners; stops when there is no room for them.
        if (part._count + 2 > part._corners.size()) break;
    }
    return part;
}

} // namespace Quillmont::Platform

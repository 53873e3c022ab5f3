#include "platform/ui/FillShape.h"
#include <array>

namespace Quillmont::Platform {
namespace {

/// Keeps what lies in the direction of its normal.
struct Line {
    Vec2 normal;
    Vec2 through;
    float At(const Vertex& v) const {
        return normal.x * (v.position.x - through.x) + normal.y * (v.position.y - through.y);
    }
};

struct Polygon {
    std::array<Vertex, 8> points;
    std::size_t count = 0;
};

Polygon Cut(const Polygon& polygon, const Line& line) {
    Polygon left;
    for (std::size_t i = 0; i < polygon.count; ++i) {
        const Vertex &a = polygon.points[i], &b = polygon.points[(i + 1) % polygon.count];
        const float from = line.At(a), to = line.At(b);
        if (from >= 0) left.points[left.count++] = a;
        if ((from < 0) == (to < 0)) continue;
        Vertex& between = left.points[left.count++] = a;
        between.position = Lerp(a.position, b.position, from / (from - to));
        between.uv = Lerp(a.uv, b.uv, from / (from - to));
    }
    return left;
}

void AddPart(Mesh& mesh, const Mesh& whole, std::initializer_list<Line> lines) {
    const auto& indices = whole.Indices();
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        Polygon polygon;
        polygon.count = 3;
        for (std::size_t corner = 0; corner < 3; ++corner)
            polygon.points[corner] = whole.Vertices()[indices[i + corner]];
        for (const Line& line : lines) polygon = Cut(polygon, line);
        if (polygon.count < 3) continue;
        const std::uint16_t first = mesh.AddVertices({polygon.points.data(), polygon.count});
        for (std::uint16_t corner = 2; corner < polygon.count; ++corner)
            mesh.AddTriangle(first, static_cast<std::uint16_t>(first + corner - 1),
                             static_cast<std::uint16_t>(first + corner));
    }
}

void AddTurned(Mesh& mesh, const Mesh& whole, Vec2 middle, float part, float side) {
    constexpr float FULL_TURN = 6.28318531f;
    const float angle = part * FULL_TURN;
    const Line beforeHand{{-side * std::cos(angle), std::sin(angle)}, middle};
    const Line firstHalf{{side, 0}, middle}, secondHalf{{-side, 0}, middle};
    if (part <= 0.5f) return AddPart(mesh, whole, {firstHalf, beforeHand});
    AddPart(mesh, whole, {firstHalf});
    AddPart(mesh, whole, {secondHalf, beforeHand});
}

} // namespace

void AddFilled(Mesh& mesh, const Mesh& whole, Rect place, EFill way, float part) {
    if (part <= 0) return;
    const Vec2 low{place.x, place.y}, high{place.XMax(), place.YMax()}, filled = place.Size() * part;
    switch (way) {
    case EFill::Right:
        return AddPart(mesh, whole, {{{-1, 0}, low + filled}});
    case EFill::Left:
        return AddPart(mesh, whole, {{{1, 0}, high - filled}});
    case EFill::Up:
        return AddPart(mesh, whole, {{{0, -1}, low + filled}});
    case EFill::Down:
        return AddPart(mesh, whole, {{{0, 1}, high - filled}});
    case EFill::Clockwise:
        return AddTurned(mesh, whole, place.Center(), part, 1);
    case EFill::CounterClockwise:
        return AddTurned(mesh, whole, place.Center(), part, -1);
    }
}

} // namespace Quillmont::Platform

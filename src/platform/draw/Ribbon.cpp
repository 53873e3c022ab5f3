/*
 * Turns a line of points into a band of triangles with soft edges. An end or a gentle corner
 * becomes one row of four vertices across the band, a sharp corner a fan of rows, and neighbouring
 * rows are then joined. The joining finds rows by counting in fours from the first, so nothing
 * else may be added to the mesh in between.
 */
#include "platform/draw/Ribbon.h"
#include "platform/draw/Texture.h"

namespace Quillmont::Platform {
namespace {

constexpr float ROUND_STEP = 0.5f; ///< sharper corners, in radians, are made of several cuts
constexpr int LANES = 4;           ///< vertices across: faded, full, full, faded

float AngleOf(Vec2 way) { return std::atan2(way.y, way.x); }

void AddCut(Mesh& mesh, const RibbonPoint& point, float angle, float fade, float stretch) {
    constexpr Vec2 MIDDLE{0.5f, 0.5f}; // of the white texture
    // Width 10 and fade 2 give 4 and 6, so the fade straddles the edge. Width 1 and fade 2 give 0
    // and 1.5, and the strength drops to 1 / 1.5, about 0.67.
    const float half = point.width / 2, inner = std::max(0.f, half - fade / 2), outer = half + fade / 2;
    const Vec2 across{-std::sin(angle) * stretch, std::cos(angle) * stretch};
    // Narrower than its fading edges: fainter instead.
    const float strength = std::min(1.f, outer > 0 ? point.width / outer : 0);
    const PackedColor full = strength < 1 ? point.color * PackedColor(Color{1, 1, 1, strength}) : point.color;
    const PackedColor none = PackedColor(Color{0, 0, 0, 0});
    const auto at = [&](float side) { return point.place + Vec3(across * side); };
    const std::array<Vertex, LANES> cut{Vertex{at(outer), MIDDLE, none}, Vertex{at(inner), MIDDLE, full},
                                        Vertex{at(-inner), MIDDLE, full}, Vertex{at(-outer), MIDDLE, none}};
    mesh.AddVertices(cut);
}

void Join(Mesh& mesh, std::size_t from, std::size_t to) {
    for (std::size_t lane = 0; lane + 1 < LANES; ++lane) {
        const auto a = static_cast<std::uint16_t>(from + lane), b = static_cast<std::uint16_t>(to + lane);
        const auto below = [](std::uint16_t index) { return static_cast<std::uint16_t>(index + 1); };
        mesh.AddTriangle(a, b, below(b));
        mesh.AddTriangle(a, below(b), below(a));
    }
}

} // namespace

void AddRibbon(Mesh& mesh, std::span<const RibbonPoint> points, bool closed, float fade) {
    const std::size_t count = points.size();
    if (count < 2) return;
    const std::size_t first = mesh.Vertices().size();
    const auto angleAfter = [&](std::size_t i) {
        return AngleOf(points[(i + 1) % count].place.XY() - points[i].place.XY());
    };
    for (std::size_t i = 0; i < count; ++i) {
        const bool isStart = i == 0 && !closed, isEnd = i + 1 == count && !closed;
        const float from = isStart ? angleAfter(0) : angleAfter((i + count - 1) % count);
        // The remainder keeps the turn within half a circle either way: from 3 to -3 radians is
        // 0.28, not -6.
        const float turn = isStart || isEnd ? 0 : std::remainder(angleAfter(i) - from, 2 * 3.14159265f);
        // A turn of 0.4 makes one row at half the turn, lengthened by 1 / cos(0.2) so that the
        // band keeps its width. A turn of 1.2 makes three cuts and so four rows, 0.4 apart.
        const int cuts = static_cast<int>(std::abs(turn) / ROUND_STEP) + 1;
        if (cuts == 1) {
            AddCut(mesh, points[i], from + turn / 2, fade, 1 / std::cos(turn / 2));
            continue;
        }
        for (int cut = 0; cut <= cuts; ++cut)
            AddCut(mesh, points[i], from + turn * static_cast<float>(cut) / static_cast<float>(cuts), fade, 1);
    }
    const std::size_t end = mesh.Vertices().size();
    for (std::size_t at = first; at + LANES < end; at += LANES) Join(mesh, at, at + LANES);
    if (closed) Join(mesh, end - LANES, first);
}

} // namespace Quillmont::Platform

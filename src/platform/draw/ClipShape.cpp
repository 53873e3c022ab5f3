/*
 * Clips triangles to a rectangle in clip space, which may be turned and may have faded edges. A
 * shape is four lines, each measuring how far inside a point lies, together with the bounds around
 * them. `Apply` first sorts out meshes that lie wholly outside or inside, and only then cuts
 * triangle by triangle, passing each remainder to `Fade`, which writes it into the mesh.
 */
#include "platform/draw/ClipShape.h"

namespace Quillmont::Platform {
namespace {

/// What a hard edge's line measures across the rectangle, and how much of it may be a rounding error.
constexpr float HARD = 1000, ROUNDING = 0.05f;

} // namespace

ClipShape ClipShape::FromRect(Rect local, const Matrix& toClip, Vec2 softness) {
    const std::array<Vec3, 4> corners{toClip.Point({local.x, local.y}), toClip.Point({local.x, local.YMax()}),
                                      toClip.Point({local.XMax(), local.YMax()}),
                                      toClip.Point({local.XMax(), local.y})};
    ClipShape shape;
    for (const Vec3& corner : corners) shape._bounds.Include({corner.x / corner.z, corner.y / corner.z});
    for (std::size_t i = 0; i < 4; ++i) {
        // The cross product of two corners gives the line through both, and `across` is what it
        // measures at the opposite edge. Dividing by that makes the inside positive even when the
        // rectangle is mirrored.
        const Vec3 normal = Cross(corners[i], corners[(i + 1) % 4]);
        const float across = Dot(normal, corners[(i + 2) % 4]);
        const bool isSide = i % 2 == 0;
        const float length = isSide ? local.width : local.height, soft = isSide ? softness.x : softness.y;
        // An empty rectangle has no inside.
        const float scale = across == 0 || length <= 0 ? 0 : (soft > 0 ? length / soft : HARD) / across;
        // In a flat view, a width of 100 with a softness of 20 makes the far edge measure 5, so 1
        // is reached 20 units inside. For an empty rectangle, the line is negative wherever z is
        // positive.
        shape._lines[i] = {{scale == 0 ? Vec3{0, 0, -1} : normal * scale}, soft > 0};
    }
    // Sides along the axes, either upright or after a quarter turn. Without soft edges the bounds
    // then describe the whole shape.
    const bool isStraight = (corners[0].x == corners[1].x && corners[0].y == corners[3].y) ||
                            (corners[0].y == corners[1].y && corners[0].x == corners[3].x);
    shape._isPlain = isStraight && softness == Vec2();
    return shape;
}

ClipShape ClipShape::FromBounds(const Bounds& b) {
    ClipShape shape;
    shape._bounds = b;
    shape._isPlain = true;
    shape._lines = {Line{{Vec3{1, 0, -b.left} * HARD}}, Line{{Vec3{-1, 0, b.right} * HARD}},
                    Line{{Vec3{0, 1, -b.bottom} * HARD}}, Line{{Vec3{0, -1, b.top} * HARD}}};
    return shape;
}

// `mesh` is written only when cutting starts. After `Whole` the caller's own triangles are the
// ones to draw.
ClipShape::EOutcome ClipShape::Apply(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                                     Mesh& mesh) const {
    bool isWhole = true;
    for (const Line& line : _lines) {
        float least = 1e30f, most = -1e30f;
        for (const Vertex& vertex : vertices) {
            const float at = line.side.At(vertex);
            least = std::min(least, at);
            most = std::max(most, at);
        }
        // One line with everything beyond it is enough. A mesh off a corner may pass all four
        // tests and is found to be outside only once cutting leaves nothing.
        if (most <= 0) return EOutcome::Outside;
        isWhole = isWhole && least >= (line.isSoft ? 1.f : -ROUNDING);
    }
    if (isWhole) return EOutcome::Whole;

    mesh.Clear();
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        Polygon polygon(vertices, indices.subspan(i).first<3>());
        // Each line can add one corner to a convex polygon, so a triangle leaves here with at most
        // seven.
        for (const Line& line : _lines) polygon = polygon.Before(line.side);
        if (!polygon.IsEmpty()) Fade(polygon, 0, mesh);
    }
    return mesh.IsEmpty() ? EOutcome::Outside : EOutcome::Cut;
}

/// Cuts along the inner ends of soft edges, so that opacity falls straight within each piece.
void ClipShape::Fade(const Polygon& polygon, std::size_t index, Mesh& mesh) const {
    while (index < _lines.size() && !_lines[index].isSoft) ++index;
    if (index < _lines.size()) {
        const Vec3 normal = _lines[index].side.normal;
        // The first half is the fading strip, where the line measures up to 1; the second is the
        // part at full strength. Each goes on to the next soft line by itself.
        for (const HalfSpace& side : {HalfSpace{-normal, 1}, HalfSpace{normal, -1}})
            if (const Polygon part = polygon.Before(side); !part.IsEmpty()) Fade(part, index + 1, mesh);
        return;
    }
    const std::span<const Vertex> corners = polygon.Corners();
    // Indices of 16 bits reach 65536 vertices; a piece that would go beyond is left out.
    if (mesh.Vertices().size() + corners.size() > 0x10000) return;
    std::array<Vertex, 16> faded;
    std::size_t most = 0;
    float strongest = -1;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        // Soft edges multiply: halfway into two of them at a corner, the opacity is 0.25.
        float alpha = 1;
        for (const Line& line : _lines)
            if (line.isSoft) alpha *= std::clamp(line.side.At(corners[i]) / corners[i].position.z, 0.f, 1.f);
        faded[i] = corners[i];
        if (alpha < 1) faded[i].color = faded[i].color * PackedColor(Color{1, 1, 1, alpha});
        if (alpha > strongest) {
            strongest = alpha;
            most = i;
        }
    }
    // The triangles spread from the most opaque corner, so that all four corners of a rectangle fade alike.
    const auto end = faded.begin() + static_cast<std::ptrdiff_t>(corners.size());
    // Turning the list round keeps the corners in their order along the outline.
    std::rotate(faded.begin(), faded.begin() + static_cast<std::ptrdiff_t>(most), end);
    mesh.AddPolygon({faded.begin(), end});
}

} // namespace Quillmont::Platform

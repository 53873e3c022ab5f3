#include "platform/draw/ClipShape.h"

namespace Quillmont::Platform {
namespace {

/// What a hard edge's line measures across the rectangle, and how much of it may be a rounding error.
constexpr float HARD = 1000, ROUNDING = 0.05f;

Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

Vertex Between(const Vertex& a, const Vertex& b, float t) {
    const auto mix = [t](int from, int to) {
        return static_cast<float>(from) + static_cast<float>(to - from) * t + 0.5f;
    };
    Vertex v = a;
    v.position = Lerp(a.position, b.position, t);
    v.uv = Lerp(a.uv, b.uv, t);
    v.color.r = static_cast<std::uint8_t>(mix(a.color.r, b.color.r));
    v.color.g = static_cast<std::uint8_t>(mix(a.color.g, b.color.g));
    v.color.b = static_cast<std::uint8_t>(mix(a.color.b, b.color.b));
    v.color.a = static_cast<std::uint8_t>(mix(a.color.a, b.color.a));
    return v;
}

} // namespace

ClipShape ClipShape::FromRect(Rect local, const Matrix& toClip, Vec2 softness) {
    const std::array<Vec3, 4> corners{toClip.Point({local.x, local.y}), toClip.Point({local.x, local.YMax()}),
                                      toClip.Point({local.XMax(), local.YMax()}),
                                      toClip.Point({local.XMax(), local.y})};
    ClipShape shape;
    for (const Vec3& corner : corners) shape._bounds.Include({corner.x / corner.z, corner.y / corner.z});
    for (std::size_t i = 0; i < 4; ++i) {
        const Vec3 normal = Cross(corners[i], corners[(i + 1) % 4]);
        const float across = Dot(normal, corners[(i + 2) % 4]);
        const bool isSide = i % 2 == 0;
        const float length = isSide ? local.width : local.height, soft = isSide ? softness.x : softness.y;
        // An empty rectangle has no inside.
        const float scale = across == 0 || length <= 0 ? 0 : (soft > 0 ? length / soft : HARD) / across;
        shape._lines[i] = {scale == 0 ? Vec3{0, 0, -1} : normal * scale, soft > 0};
    }
    const bool isStraight = (corners[0].x == corners[1].x && corners[0].y == corners[3].y) ||
                            (corners[0].y == corners[1].y && corners[0].x == corners[3].x);
    shape._isPlain = isStraight && softness == Vec2();
    return shape;
}

ClipShape ClipShape::FromBounds(const Bounds& b) {
    ClipShape shape;
    shape._bounds = b;
    shape._isPlain = true;
    shape._lines = {Line{Vec3{1, 0, -b.left} * HARD}, Line{Vec3{-1, 0, b.right} * HARD},
                    Line{Vec3{0, 1, -b.bottom} * HARD}, Line{Vec3{0, -1, b.top} * HARD}};
    return shape;
}

ClipShape::EOutcome ClipShape::Apply(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                                     ClippedMesh& mesh) const {
    bool isWhole = true;
    for (const Line& line : _lines) {
        float least = 1e30f, most = -1e30f;
        for (const Vertex& vertex : vertices) {
            const float at = line.At(vertex);
            least = std::min(least, at);
            most = std::max(most, at);
        }
        if (most <= 0) return EOutcome::Outside;
        isWhole = isWhole && least >= (line.isSoft ? 1.f : -ROUNDING);
    }
    if (isWhole) return EOutcome::Whole;

    mesh.vertices.clear();
    mesh.indices.clear();
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        Polygon polygon;
        polygon.count = 3;
        for (std::size_t corner = 0; corner < 3; ++corner) polygon.points[corner] = vertices[indices[i + corner]];
        for (const Line& line : _lines) polygon = Part(polygon, line, 0, true);
        if (polygon.count >= 3) Fade(polygon, 0, mesh);
    }
    return mesh.indices.empty() ? EOutcome::Outside : EOutcome::Cut;
}

/// What lies beyond the limit of a line, or before it.
ClipShape::Polygon ClipShape::Part(const Polygon& polygon, const Line& line, float limit, bool beyond) {
    Polygon part;
    for (std::size_t i = 0; i < polygon.count; ++i) {
        const Vertex& a = polygon.points[i];
        const Vertex& b = polygon.points[(i + 1) % polygon.count];
        const float from = line.At(a) - limit, to = line.At(b) - limit;
        if (beyond ? from >= 0 : from <= 0) part.points[part.count++] = a;
        if ((from < 0 && to > 0) || (from > 0 && to < 0)) part.points[part.count++] = Between(a, b, from / (from - to));
        if (part.count + 2 > part.points.size()) break;
    }
    return part;
}

/// Cuts along the inner ends of soft edges, so that opacity falls straight within each piece.
void ClipShape::Fade(const Polygon& polygon, std::size_t index, ClippedMesh& mesh) const {
    while (index < _lines.size() && !_lines[index].isSoft) ++index;
    if (index < _lines.size()) {
        for (const bool beyond : {false, true})
            if (const Polygon part = Part(polygon, _lines[index], 1, beyond); part.count >= 3)
                Fade(part, index + 1, mesh);
        return;
    }
    const std::size_t first = mesh.vertices.size();
    if (first + polygon.count > 0x10000) return;
    std::array<float, 16> alphas;
    for (std::size_t i = 0; i < polygon.count; ++i) {
        alphas[i] = 1;
        for (const Line& line : _lines)
            if (line.isSoft)
                alphas[i] *= std::clamp(line.At(polygon.points[i]) / polygon.points[i].position.z, 0.f, 1.f);
    }
    // The triangles spread from the most opaque point, so that all four corners fade alike.
    const auto most = static_cast<std::size_t>(
        std::max_element(alphas.begin(), alphas.begin() + static_cast<std::ptrdiff_t>(polygon.count)) - alphas.begin());
    for (std::size_t i = 0; i < polygon.count; ++i) {
        const std::size_t place = (most + i) % polygon.count;
        Vertex vertex = polygon.points[place];
        if (alphas[place] < 1) vertex.color = vertex.color * PackedColor(Color{1, 1, 1, alphas[place]});
        mesh.vertices.push_back(vertex);
    }
    for (std::size_t i = 2; i < polygon.count; ++i)
        for (const std::size_t corner : {first, first + i - 1, first + i})
            mesh.indices.push_back(static_cast<std::uint16_t>(corner));
}

} // namespace Quillmont::Platform

/*
 * Packs colours into bytes and collects vertices with the triangles that index them. Quads and
 * polygons all add their vertices through AddVertices, which holds the limit of 16-bit indices,
 * and then number their triangles from the index it returns.
 */
#include "platform/draw/Mesh.h"
#include "base/Error.h"

namespace Quillmont::Platform {
namespace {

// Clamps and rounds to nearest: 0.5 becomes 128.
std::uint8_t Pack(float value) { return static_cast<std::uint8_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); }
// Rounds, so that 255 leaves the other factor unchanged; 128 times 128 gives 64.
std::uint8_t Multiply(int a, int b) { return static_cast<std::uint8_t>((a * b + 127) / 255); }

} // namespace

PackedColor::PackedColor(Color color)
    : r(Pack(color.r * color.a)), g(Pack(color.g * color.a)), b(Pack(color.b * color.a)), a(Pack(color.a)) {}

PackedColor PackedColor::Adding(Color color) {
    PackedColor packed(color);
    // Cleared after packing, so the light is still weighted by the alpha it came with.
    packed.a = 0;
    return packed;
}

PackedColor PackedColor::operator*(PackedColor o) const {
    PackedColor product;
    product.r = Multiply(r, o.r);
    product.g = Multiply(g, o.g);
    product.b = Multiply(b, o.b);
    product.a = Multiply(a, o.a);
    return product;
}

std::uint16_t Mesh::AddVertices(std::span<const Vertex> vertices) {
    const std::size_t first = _vertices.size();
    // 65536 vertices fit, the last having index 65535. Checked before inserting, so a refused call
    // leaves the mesh as it was.
    if (first + vertices.size() > 0x10000) throw Base::Error("too many vertices in one mesh");
    _vertices.insert(_vertices.end(), vertices.begin(), vertices.end());
    return static_cast<std::uint16_t>(first);
}

void Mesh::AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
    const std::uint16_t first = AddVertices(std::array{a, b, c, d});
    const auto at = [first](int i) { return static_cast<std::uint16_t>(first + i); };
    AddTriangle(at(0), at(1), at(2));
    AddTriangle(at(0), at(2), at(3));
}

void Mesh::AddPolygon(std::span<const Vertex> corners) {
    const std::uint16_t first = AddVertices(corners);
    // A fan around the first corner: five corners give 0-1-2, 0-2-3 and 0-3-4. Fewer than three
    // add no triangle.
    for (std::size_t i = 2; i < corners.size(); ++i)
        AddTriangle(first, static_cast<std::uint16_t>(first + i - 1), static_cast<std::uint16_t>(first + i));
}

void Mesh::AddQuad(Rect place, Rect uv, PackedColor color) {
    AddQuad({{place.x, place.y}, {uv.x, uv.y}, color}, {{place.x, place.YMax()}, {uv.x, uv.YMax()}, color},
            {{place.XMax(), place.YMax()}, {uv.XMax(), uv.YMax()}, color},
            {{place.XMax(), place.y}, {uv.XMax(), uv.y}, color});
}

} // namespace Quillmont::Platform

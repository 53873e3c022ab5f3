#pragma once
#include "platform/math/Color.h"
#include "platform/math/Vector.h"
#include <cstdint>
#include <span>
#include <vector>

namespace Quillmont::Platform {

/// A colour in four bytes with alpha multiplied in, as vertices carry it. With alpha 0 and some light it adds to what
/// lies below.
struct PackedColor {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    PackedColor() = default;
    PackedColor(Color color);
    static PackedColor Adding(Color color); ///< light that is added
    PackedColor operator*(PackedColor o) const;
    bool operator==(const PackedColor&) const = default;
};

struct Vertex {
    Vec3 position;
    Vec2 uv{}; ///< y grows upwards
    PackedColor color{};
    /// For the text shader: where the letter's edge lies and how soft it is. Others leave it alone.
    std::uint16_t edge = 0, softness = 0;
};

/// Triangles in local units. Whoever draws keeps one and fills it anew only when something changed.
class Mesh {
public:
    void Clear() {
        _vertices.clear();
        _indices.clear();
    }
    bool IsEmpty() const { return _indices.empty(); }

    void AddQuad(Rect place, Rect uv, PackedColor color);
    /// Lower left, upper left, upper right, lower right.
    void AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d);
    /// A flat shape without dents.
    void AddPolygon(std::span<const Vertex> corners);
    /// For other shapes: returns the index of the first new vertex.
    std::uint16_t AddVertices(std::span<const Vertex> vertices);
    void AddTriangle(std::uint16_t a, std::uint16_t b, std::uint16_t c) { _indices.insert(_indices.end(), {a, b, c}); }

    std::vector<Vertex>& Vertices() { return _vertices; }
    const std::vector<Vertex>& Vertices() const { return _vertices; }
    const std::vector<std::uint16_t>& Indices() const { return _indices; }

private:
    std::vector<Vertex> _vertices;
    std::vector<std::uint16_t> _indices;
};

} // namespace Quillmont::Platform

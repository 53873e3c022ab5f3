#pragma once
#include "platform/draw/Batches.h"
#include "platform/math/Matrix.h"

namespace Quillmont::Platform {

/// Triangles in clip space on their way to a draw call.
struct ClippedMesh {
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> indices;
};

/// A rectangle, turned or not, to which triangles are cut. Cutting them here instead of on the graphics card keeps
/// draw calls whole.
class ClipShape {
public:
    /// `softness` is the width of faded edges inside the rectangle.
    static ClipShape FromRect(Rect local, const Matrix& toClip, Vec2 softness);
    static ClipShape FromBounds(const Bounds& bounds);

    const Bounds& GetBounds() const { return _bounds; }
    /// Whether it is no more than its bounds.
    bool IsPlain() const { return _isPlain; }

    enum class EOutcome { Outside, Whole, Cut };
    /// When cut, `mesh` is what is left.
    EOutcome Apply(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices, ClippedMesh& mesh) const;

private:
    struct Line {
        Vec3 normal; ///< times (x, y, w): below 0 outside, at 1 and more fully seen
        bool isSoft = false;
        float At(const Vertex& v) const {
            return normal.x * v.position.x + normal.y * v.position.y + normal.z * v.position.z;
        }
    };
    struct Polygon {
        std::array<Vertex, 16> points;
        std::size_t count = 0;
    };
    static Polygon Part(const Polygon& polygon, const Line& line, float limit, bool beyond);
    void Fade(const Polygon& polygon, std::size_t line, ClippedMesh& mesh) const;

    std::array<Line, 4> _lines;
    Bounds _bounds;
    bool _isPlain = false;
};

} // namespace Quillmont::Platform

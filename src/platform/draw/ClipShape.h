#pragma once
#include "platform/draw/Batches.h"
#include "platform/draw/Polygon.h"
#include "platform/math/Matrix.h"

namespace Quillmont::Platform {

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
    EOutcome Apply(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices, Mesh& mesh) const;

private:
    struct Line {
        HalfSpace side; ///< of clip space: 0 at the edge, 1 and more where all is fully seen
        bool isSoft = false;
    };
    void Fade(const Polygon& polygon, std::size_t line, Mesh& mesh) const;

    std::array<Line, 4> _lines;
    Bounds _bounds;
    bool _isPlain = false;
};

} // namespace Quillmont::Platform

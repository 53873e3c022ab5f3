#pragma once
#include "platform/draw/GraphicsDevice.h"

namespace Quillmont::Platform {

/// Space in clip coordinates: the view goes from -1 to 1.
struct Bounds {
    float left = 1e9f, bottom = 1e9f, right = -1e9f, top = -1e9f;

    void Include(Vec2 p) {
        left = std::min(left, p.x);
        right = std::max(right, p.x);
        bottom = std::min(bottom, p.y);
        top = std::max(top, p.y);
    }
    bool IsEmpty() const { return left >= right || bottom >= top; }
    bool Touches(const Bounds& o) const { return left < o.right && right > o.left && bottom < o.top && top > o.bottom; }
    bool Holds(const Bounds& o) const {
        return left <= o.left && right >= o.right && bottom <= o.bottom && top >= o.top;
    }
    Bounds Shared(const Bounds& o) const {
        return {std::max(left, o.left), std::max(bottom, o.bottom), std::min(right, o.right), std::min(top, o.top)};
    }
    static constexpr Bounds View() { return {-1, -1, 1, 1}; }
};

/// Gathers triangles into few draw calls. Something may join an earlier call with the same state as long as it covers
/// nothing that was drawn in between, so that a hundred pictures with a text each need two calls, not two hundred.
class Batches {
public:
    void Clear();
    bool IsEmpty() const { return _count == 0; }
    void Add(const DrawState& state, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
             const Bounds& bounds);
    /// A whole texture, in clip coordinates.
    void AddQuad(const DrawState& state, Rect place);
    void Submit();

private:
    /// Where a call has drawn, in a grid over the view.
    class Cover {
    public:
        static constexpr int CELLS = 64;
        void Clear() { _rows.fill(0); }
        void Add(const Bounds& bounds);
        bool Touches(const Bounds& bounds) const;

    private:
        std::array<std::uint64_t, CELLS> _rows{};
    };
    struct Batch {
        DrawState state;
        std::vector<std::uint32_t> indices;
        Cover cover;
    };
    Batch& Choose(const DrawState& state, const Bounds& bounds);
    static bool Join(DrawState& state, std::size_t count, const Batch& next);

    std::vector<Vertex> _vertices;
    std::vector<std::uint32_t> _indices;
    std::vector<Batch> _batches; ///< the first `_count` are in use; the others keep their memory
    std::size_t _count = 0;
};

} // namespace Quillmont::Platform

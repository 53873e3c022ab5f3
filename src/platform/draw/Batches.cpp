/*
 * Collects triangles by draw state and hands them to the graphics device in as few calls as the
 * drawing order allows. `Add` lets `Choose` find or open a batch, then appends the vertices to one
 * list for all batches and the indices to that batch. `Submit` strings the indices together in
 * batch order, uploads everything once and draws range by range. It does not empty anything; that
 * takes a call to `Clear`.
 */
#include "platform/draw/Batches.h"

namespace Quillmont::Platform {
namespace {

/// How far back a call to join is looked for.
constexpr std::size_t REACH = 12;

// Rows are inclusive at both ends; `columns` has one bit for each column, the lowest for the
// leftmost.
struct Cells {
    int firstRow, lastRow;
    std::uint64_t columns;
};

// With 64 cells, -1 falls in cell 0, 0 in cell 32, and 1 would be 64 but is held at 63. Places
// outside the view count for the cells at its edge.
int CellOf(float place, int cells) {
    return std::clamp(static_cast<int>((place + 1) * 0.5f * static_cast<float>(cells)), 0, cells - 1);
}

Cells CellsOf(const Bounds& bounds, int cells) {
    const int first = CellOf(bounds.left, cells), last = CellOf(bounds.right, cells);
    // Columns 2 to 4 shift the full mask right by 61, which leaves three ones, then left by 2.
    // This needs a grid as wide as the 64 bits, and a left side that is not beyond the right.
    const std::uint64_t columns = (~std::uint64_t{0} >> (cells - 1 - (last - first))) << first;
    return {CellOf(bounds.bottom, cells), CellOf(bounds.top, cells), columns};
}

} // namespace

void Batches::Cover::Add(const Bounds& bounds) {
    const Cells cells = CellsOf(bounds, CELLS);
    for (int row = cells.firstRow; row <= cells.lastRow; ++row) _rows[static_cast<std::size_t>(row)] |= cells.columns;
}

// The grid is coarse: two things in the same cell touch even if they do not overlap. That can cost
// a draw call but does not upset the order.
bool Batches::Cover::Touches(const Bounds& bounds) const {
    const Cells cells = CellsOf(bounds, CELLS);
    for (int row = cells.firstRow; row <= cells.lastRow; ++row)
        if (_rows[static_cast<std::size_t>(row)] & cells.columns) return true;
    return false;
}

void Batches::Clear() {
    _vertices.clear();
    _count = 0;
}

// Searches from the newest batch backwards. The state is compared before the cover, since joining
// a batch that one overlaps is fine: the new triangles still come after its own. Overlapping a
// batch with another state ends the search, as anything earlier would be painted over by it. The
// reference holds only until the next call, which may grow `_batches`.
Batches::Batch& Batches::Choose(const DrawState& state, const Bounds& bounds) {
    const std::size_t last = _count > REACH ? _count - REACH : 0;
    for (std::size_t i = _count; i-- > last;) {
        if (_batches[i].state == state) return _batches[i];
        if (_batches[i].cover.Touches(bounds)) break;
    }
    if (_count == _batches.size()) _batches.emplace_back();
    Batch& batch = _batches[_count++];
    batch.state = state;
    batch.indices.clear();
    batch.cover.Clear();
    return batch;
}

void Batches::Add(const DrawState& state, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                  const Bounds& bounds) {
    Batch& batch = Choose(state, bounds);
    batch.cover.Add(bounds);
    const auto first = static_cast<std::uint32_t>(_vertices.size());
    _vertices.insert(_vertices.end(), vertices.begin(), vertices.end());
    // Indices count from the caller's own vertices and are moved to the shared list: if that held
    // 8 before, index 2 becomes 10. They are widened because the list can outgrow 16 bits.
    for (const std::uint16_t index : indices) batch.indices.push_back(first + index);
}

void Batches::AddQuad(const DrawState& state, Rect place) {
    constexpr std::array<std::uint16_t, 6> TRIANGLES{0, 1, 2, 0, 2, 3};
    std::array corners{Vertex{{}, {0, 0}}, Vertex{{}, {0, 1}}, Vertex{{}, {1, 1}}, Vertex{{}, {1, 0}}};
    Bounds bounds;
    for (Vertex& corner : corners) {
        // The texture coordinates double as shares of the rectangle. The third component is what x
        // and y are divided by, so 1 leaves them as they are.
        corner.position = {place.x + place.width * corner.uv.x, place.y + place.height * corner.uv.y, 1};
        bounds.Include(corner.position.XY());
    }
    Add(state, corners, TRIANGLES, bounds);
}

void Batches::Submit() {
    if (_count == 0) return;
    _indices.clear();
    for (std::size_t i = 0; i < _count; ++i)
        _indices.insert(_indices.end(), _batches[i].indices.begin(), _batches[i].indices.end());
    GraphicsDevice::SetTriangles(_vertices, _indices);
    std::size_t first = 0;
    // Neighbouring batches lie next to each other in `_indices`, so joining them only lengthens
    // the range. `state` is a copy, and the batches stay unchanged.
    for (std::size_t i = 0; i < _count;) {
        DrawState state = _batches[i].state;
        std::size_t count = _batches[i].indices.size();
        while (++i < _count && Join(state, count, _batches[i])) count += _batches[i].indices.size();
        GraphicsDevice::Draw(state, first, count);
        first += count;
    }
}

/// What shows its texture at full size looks the same when it is drawn as if it were reduced. It only takes the
/// software renderer longer, so larger calls stay apart.
bool Batches::Join(DrawState& state, std::size_t count, const Batch& next) {
    constexpr std::size_t SMALL = 40 * 6;
    // Everything but `isReduced` has to match. The size limit of 240 indices holds only for a side
    // that is not reduced: 600 reduced ones take in 60 that are not, but not 300.
    DrawState both = next.state;
    both.isReduced = state.isReduced;
    if (both != state || (!state.isReduced && count > SMALL) || (!next.state.isReduced && next.indices.size() > SMALL))
        return false;
    state.isReduced = true;
    return true;
}

} // namespace Quillmont::Platform

/*
 * Holds the parts of the grid types that can throw or that build texts. The lookups from a cell to
 * an edge or node try the four candidate directions and compare what GetEdge or GetNode returns,
 * so those two methods alone decide which side or corner a direction means. Going the other way
 * reuses the same lookup and reverses its answer.
 */
#include "base/Error.h"
#include "base/Text.h"
#include "engine/core/GridRect.h"
#include "engine/core/M3Exception.h"

namespace Quillmont::Match3Core {

using Base::Error;
using Base::Format;

GridDir GridDir::FromId(int id) {
    if (!IsId(id)) throw Error("unknown dir id");
    return static_cast<EId>(id);
}

GridDir GridDir::FromTo(GridCell from, GridEdge to) {
    for (GridDir dir : MAIN_4_DIRS)
        if (from.GetEdge(dir) == to) return dir;
    throw Error("cell and edge must be adjacent!");
}

GridDir GridDir::FromTo(GridEdge from, GridCell to) { return FromTo(to, from).BackDir(); }

GridDir GridDir::FromTo(GridCell from, GridNode to) {
    for (GridDir dir : DIAG_4_DIRS)
        if (from.GetNode(dir) == to) return dir;
    throw Error("cell and node must be adjacent!");
}

GridDir GridDir::FromTo(GridNode from, GridCell to) { return FromTo(to, from).BackDir(); }

// UP and RIGHT give UP_RIGHT in either order. ZERO is ruled out first because turning it yields
// ZERO again, so the pair ZERO, ZERO would otherwise match.
GridDir GridDir::FromNearbyDirs(GridDir a, GridDir b) {
    if (a != ZERO && a.Cw90Dir() == b) return a.Cw45Dir();
    if (a != ZERO && a.Ccw90Dir() == b) return a.Ccw45Dir();
    throw Error("invalid directions!");
}

GridCell GridNode::GetAdjCell(GridDir dir) const {
    if (!dir.IsDiagonal()) throw Error("invalid dir");
    // A node shares its numbers with the cell down and right of it, so only negative deltas step
    // back: UP_LEFT of node (2,3) is cell (1,2).
    return {row + (dir.DeltaRow() > 0 ? 0 : -1), col + (dir.DeltaCol() > 0 ? 0 : -1)};
}

GridNode GridCell::GetNode(GridDir dir) const {
    if (!dir.IsDiagonal()) throw Error("invalid dir");
    return {row + (dir.DeltaRow() > 0), col + (dir.DeltaCol() > 0)};
}

GridEdge GridCell::GetEdge(GridDir dir) const {
    switch (dir) {
    case GridDir::UP:
        return TopEdge();
    case GridDir::DOWN:
        return BottomEdge();
    case GridDir::LEFT:
        return LeftEdge();
    case GridDir::RIGHT:
        return RightEdge();
    default:
        throw M3Exception(*this, "invalid dir");
    }
}

std::string GridCell::Text() const { return Format("({0},{1})", row, col); }
std::string GridNode::Text() const { return Format("({0},{1})", row, col); }
std::string GridEdge::Text() const { return Format("({0},{1};{2})", row, col, Orient().Name()); }
std::string GridPoint::Text() const { return Format("({0};{1})", row, col); }
std::string GridVector::Text() const { return Format("({0},{1})", deltaRow, deltaCol); }
std::string GridVectorF::Text() const { return Format("({0};{1})", deltaRow, deltaCol); }
std::string GridRect::Text() const { return Format("({0},{1};{2}x{3})", row, col, rowCount, colCount); }

} // namespace Quillmont::Match3Core

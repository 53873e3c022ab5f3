/*
 * Moves between cells, nodes, edges and points by one numbering: a cell, its top left node, its
 * top edge and its left edge share one row and column, so going from one kind to a touching one
 * changes a coordinate by at most 1. The methods know nothing of the size of the board, so a
 * result may lie outside it. Inline members that need a type defined further down get their bodies
 * after GridEdge, where the types are complete. The constexpr GridDir::FromTo and GridOrient::From
 * for places are completed there too, since GridDir.h only forward declares these types.
 */
#pragma once
#include "engine/core/GridVector.h"
#include <bit>
#include <compare>
#include <functional>

/// The places on the board: cells, the nodes at their corners, the edges between them, and points anywhere.
/// Rows grow downward, columns rightward. Plain values of 8 or 12 bytes; nothing here allocates but the texts.
namespace Quillmont::Match3Core {

/// A corner of cells; node (r, c) is the top left one of cell (r, c).
struct GridNode {
    int row = 0;
    int col = 0;
    static const GridNode ZERO;

    constexpr GridNode LeftNode() const { return {row, col - 1}; }
    constexpr GridNode RightNode() const { return {row, col + 1}; }
    constexpr GridNode UpNode() const { return {row - 1, col}; }
    constexpr GridNode DownNode() const { return {row + 1, col}; }
    // ZERO returns the node itself; diagonal directions change both coordinates.
    constexpr GridNode GetNextNode(GridDir dir) const { return {row + dir.DeltaRow(), col + dir.DeltaCol()}; }
    constexpr bool IsNextTo(GridNode other) const;

    constexpr GridEdge LeftEdge() const;
    constexpr GridEdge RightEdge() const;
    constexpr GridEdge UpEdge() const;
    constexpr GridEdge DownEdge() const;

    constexpr GridCell UpLeftCell() const;
    constexpr GridCell UpRightCell() const;
    constexpr GridCell DownLeftCell() const;
    constexpr GridCell DownRightCell() const;
    /// Diagonal directions only; throws "invalid dir" for others.
    GridCell GetAdjCell(GridDir dir) const;

    friend constexpr bool operator==(GridNode, GridNode) = default;
    friend constexpr GridVector operator-(GridNode a, GridNode b) { return {a.row - b.row, a.col - b.col}; }
    friend constexpr GridNode operator+(GridNode a, GridVector v) { return {a.row + v.deltaRow, a.col + v.deltaCol}; }
    friend constexpr GridNode operator-(GridNode a, GridVector v) { return {a.row - v.deltaRow, a.col - v.deltaCol}; }
    // Implicit, so a node can be passed where a point is wanted. The way back is explicit because
    // it drops the fractions.
    constexpr operator GridPoint() const;
    std::string Text() const;
    // Nodes with both coordinates from 0 to 63 get distinct codes. Beyond that they may share one,
    // as (64,0) and (0,1) both give 64, and equality has to tell them apart.
    constexpr int HashCode() const { return row ^ (col << 6); }
};
// Defined outside the struct because a type is still incomplete inside its own body and cannot
// have a constexpr member of itself there.
inline constexpr GridNode GridNode::ZERO{};

/// A position in cell units; the centre of cell (r, c) is (r + 0.5, c + 0.5).
struct GridPoint {
    float row = 0;
    float col = 0;
    static const GridPoint ZERO;

    /// -1, 0 or 1: row by row.
    static constexpr int CompareByRowCol(GridPoint a, GridPoint b) {
        // Columns count only when the rows are equal: (1, 5) comes before (2, 0).
        const float rows = a.row - b.row, cols = a.col - b.col;
        return rows < 0 ? -1 : rows > 0 ? 1 : (cols > 0) - (cols < 0);
    }
    /// Toward zero, not down.
    explicit constexpr operator GridNode() const { return {M3Math::ToInt(row), M3Math::ToInt(col)}; }

    friend constexpr bool operator==(GridPoint, GridPoint) = default;
    friend constexpr GridVectorF operator-(GridPoint a, GridPoint b) { return {a.row - b.row, a.col - b.col}; }
    friend constexpr GridPoint operator+(GridPoint a, GridVectorF v) {
        return {a.row + v.deltaRow, a.col + v.deltaCol};
    }
    friend constexpr GridPoint operator-(GridPoint a, GridVectorF v) {
        return {a.row - v.deltaRow, a.col - v.deltaCol};
    }
    std::string Text() const;
    constexpr int HashCode() const { return Bits(row) ^ (Bits(col) << 2); }

private:
    // Equal floats must have equal codes, yet 0.0 and -0.0 compare equal with different bits, so
    // both become 0. The test x != x holds only for NaN, whose many bit patterns are folded into
    // one code.
    static constexpr int Bits(float x) { return x == 0 ? 0 : x != x ? 0x7F800000 : std::bit_cast<int>(x); }
};
inline constexpr GridPoint GridPoint::ZERO{};

struct GridCell {
    int row = 0;
    int col = 0;
    static const GridCell ZERO;

    // Colours the board like a chessboard: (1,3) is even, (1,2) is odd, and a step to a side
    // neighbour always changes the answer. Looking at the lowest bit alone keeps this right for
    // negative coordinates too.
    constexpr bool IsEven() const { return ((row ^ col) & 1) == 0; }
    constexpr GridPoint CenterPoint() const { return {static_cast<float>(row) + 0.5f, static_cast<float>(col) + 0.5f}; }

    constexpr GridNode TopLeftNode() const { return {row, col}; }
    constexpr GridNode TopRightNode() const { return {row, col + 1}; }
    constexpr GridNode BottomLeftNode() const { return {row + 1, col}; }
    constexpr GridNode BottomRightNode() const { return {row + 1, col + 1}; }
    constexpr std::array<GridNode, 4> EnumerateNodes() const {
        return {TopLeftNode(), TopRightNode(), BottomLeftNode(), BottomRightNode()};
    }
    /// Diagonal directions only; throws "invalid dir" for others.
    GridNode GetNode(GridDir dir) const;
    // The corners lie at the cell's own row and column or one further, so cell (2,3) has nodes
    // (2,3), (2,4), (3,3) and (3,4).
    constexpr bool HasNode(GridNode node) const {
        return (node.row == row || node.row == row + 1) && (node.col == col || node.col == col + 1);
    }

    constexpr GridEdge LeftEdge() const;
    constexpr GridEdge RightEdge() const;
    constexpr GridEdge TopEdge() const;
    constexpr GridEdge BottomEdge() const;
    constexpr std::array<GridEdge, 4> EnumerateEdges() const; ///< top, left, right, bottom
    /// Main directions only; any other is an engine error.
    GridEdge GetEdge(GridDir dir) const;

    constexpr GridCell LeftCell() const { return {row, col - 1}; }
    constexpr GridCell RightCell() const { return {row, col + 1}; }
    constexpr GridCell UpCell() const { return {row - 1, col}; }
    constexpr GridCell DownCell() const { return {row + 1, col}; }
    constexpr GridCell UpLeftCell() const { return {row - 1, col - 1}; }
    constexpr GridCell UpRightCell() const { return {row - 1, col + 1}; }
    constexpr GridCell DownLeftCell() const { return {row + 1, col - 1}; }
    constexpr GridCell DownRightCell() const { return {row + 1, col + 1}; }
    /// Up, left, right, down.
    constexpr std::array<GridCell, 4> EnumerateAdjCells() const {
        // This order differs from GridDir::MAIN_4_DIRS, which starts with RIGHT. Swapping one for
        // the other changes the order in which neighbours are visited.
        return {UpCell(), LeftCell(), RightCell(), DownCell()};
    }
    /// The eight around, row by row.
    constexpr std::array<GridCell, 8> EnumerateAroundCells() const {
        return {UpLeftCell(), UpCell(),       UpRightCell(), LeftCell(),
                RightCell(),  DownLeftCell(), DownCell(),    DownRightCell()};
    }
    // Takes every direction, unlike GetNode and GetEdge; ZERO gives the cell itself.
    constexpr GridCell GetAdjCell(GridDir dir) const { return {row + dir.DeltaRow(), col + dir.DeltaCol()}; }
    // Comparing the top left nodes is enough, as they are as far apart as the cells. Diagonal
    // neighbours and the cell itself do not count.
    constexpr bool IsAdjTo(GridCell other) const { return TopLeftNode().IsNextTo(other.TopLeftNode()); }
    /// The place in this cell's own line that is level with `source`.
    constexpr GridCell GetAlignedCell(GridCell source, GridOrient alignOrient) const {
        // For cell (2,3) and source (5,7), HOR keeps the row and gives (2,7), while VER keeps the
        // column and gives (5,3). NONE ignores the source.
        switch (alignOrient) {
        case GridOrient::HOR:
            return {row, source.col};
        case GridOrient::VER:
            return {source.row, col};
        default:
            return *this;
        }
    }

    /// The plain difference, row by row.
    static constexpr int CompareByRowCol(GridCell a, GridCell b) {
        // Only the sign says which comes first; the size is a distance in rows or in columns, not
        // limited to 1.
        return a.row != b.row ? a.row - b.row : a.col - b.col;
    }
    /// Above 0 when `a` lies further along `dir`.
    static constexpr int CompareInDir(GridCell a, GridCell b, GridDir dir) {
        // The difference projected on the direction. For LEFT, cell (0,1) against (0,4) gives -1 *
        // (1 - 4) = 3, so the first lies further left. With a diagonal, different cells can tie:
        // (0,1) and (1,0) give 0 for DOWN_RIGHT. ZERO always gives 0.
        return dir.DeltaRow() * (a.row - b.row) + dir.DeltaCol() * (a.col - b.col);
    }

    friend constexpr bool operator==(GridCell, GridCell) = default;
    friend constexpr GridVector operator-(GridCell a, GridCell b) { return {a.row - b.row, a.col - b.col}; }
    friend constexpr GridCell operator+(GridCell a, GridVector v) { return {a.row + v.deltaRow, a.col + v.deltaCol}; }
    friend constexpr GridCell operator-(GridCell a, GridVector v) { return {a.row - v.deltaRow, a.col - v.deltaCol}; }
    std::string Text() const;
    constexpr int HashCode() const { return row ^ (col << 6); }
};
inline constexpr GridCell GridCell::ZERO{};

/// One side of a cell: vertical (r, c) is the left side of cell (r, c), horizontal (r, c) its top side.
struct GridEdge {
    int row = 0;
    int col = 0;
    bool isVertical = false;

    constexpr GridEdge() = default;
    constexpr GridEdge(int topRow, int leftCol, bool vertical) : row(topRow), col(leftCol), isVertical(vertical) {}
    constexpr GridEdge(GridNode topLeftNode, bool vertical) : GridEdge(topLeftNode.row, topLeftNode.col, vertical) {}
    /// Between neighbours, in either order; others are not checked for.
    constexpr GridEdge(GridNode node1, GridNode node2)
        : GridEdge(node1.row < node2.row || node1.col < node2.col ? node1 : node2, node1.col == node2.col) {}
    // The edge takes the numbers of the right or lower cell, because it is that cell's left or top
    // side. Cells (2,3) and (2,4) give vertical (2,4), and cells (2,3) and (3,3) give horizontal
    // (3,3). Like the constructor from nodes, it relies on the two being side neighbours.
    constexpr GridEdge(GridCell adjCell1, GridCell adjCell2)
        : GridEdge((adjCell1.col < adjCell2.col || adjCell1.row < adjCell2.row ? adjCell2 : adjCell1).TopLeftNode(),
                   adjCell1.row == adjCell2.row) {}

    constexpr GridOrient Orient() const { return isVertical ? GridOrient::VER : GridOrient::HOR; }
    constexpr GridPoint CenterPoint() const {
        // The half goes along the length of the edge: vertical (2,3) has its middle at (2.5, 3),
        // horizontal (2,3) at (2, 3.5).
        return {static_cast<float>(row) + (isVertical ? 0.5f : 0.0f),
                static_cast<float>(col) + (isVertical ? 0.0f : 0.5f)};
    }
    constexpr GridNode Node1() const { return {row, col}; }
    // The flag counts as 0 or 1, so a vertical edge ends one row lower and a horizontal one a
    // column further right. Vertical (2,3) runs from node (2,3) to node (3,3).
    constexpr GridNode Node2() const { return {row + isVertical, col + !isVertical}; }
    constexpr GridCell AdjCell1() const { return {row - !isVertical, col - isVertical}; } ///< left or above
    constexpr GridCell AdjCell2() const { return {row, col}; }                            ///< right or below
    // Shifts the edge without turning it, so the result has the same orientation for every
    // direction.
    constexpr GridEdge GetNextEdge(GridDir dir) const { return *this + dir.Vector(); }

    friend constexpr bool operator==(GridEdge, GridEdge) = default;
    // Orientation is left out: the top and the left edge of one cell differ by a zero vector and
    // are still not equal.
    friend constexpr GridVector operator-(GridEdge a, GridEdge b) { return {a.row - b.row, a.col - b.col}; }
    friend constexpr GridEdge operator+(GridEdge a, GridVector v) { return {a.Node1() + v, a.isVertical}; }
    friend constexpr GridEdge operator-(GridEdge a, GridVector v) { return {a.Node1() - v, a.isVertical}; }
    std::string Text() const;
    // The lowest bit holds the orientation, which keeps the top and left edges of one cell apart.
    // The row thereby moves up a bit, so the column is shifted by 7 here rather than by 6 as for
    // cells and nodes.
    constexpr int HashCode() const { return ((row << 1) | int{isVertical}) ^ (col << 7); }
};

// Manhattan distance 1 means one step along a row or a column; equal nodes and diagonal ones fail.
constexpr bool GridNode::IsNextTo(GridNode other) const { return (*this - other).ManhattanMagnitude() == 1; }
// An edge is named by its left or upper end, so the edges that end at this node start one step
// back. Node (2,3) has horizontal (2,2) to its left and vertical (1,3) above it, while the right
// and the down edge start at the node itself.
constexpr GridEdge GridNode::LeftEdge() const { return {row, col - 1, false}; }
constexpr GridEdge GridNode::RightEdge() const { return {row, col, false}; }
constexpr GridEdge GridNode::UpEdge() const { return {row - 1, col, true}; }
constexpr GridEdge GridNode::DownEdge() const { return {row, col, true}; }
constexpr GridCell GridNode::UpLeftCell() const { return {row - 1, col - 1}; }
constexpr GridCell GridNode::UpRightCell() const { return {row - 1, col}; }
constexpr GridCell GridNode::DownLeftCell() const { return {row, col - 1}; }
constexpr GridCell GridNode::DownRightCell() const { return {row, col}; }
constexpr GridNode::operator GridPoint() const { return {static_cast<float>(row), static_cast<float>(col)}; }
// The result is a point because the offset may be fractional. The operators of GridPoint are
// friends declared inside that struct, found only when an operand involves GridPoint, so a node
// needs these of its own.
constexpr GridPoint operator+(GridNode a, GridVectorF v) { return GridPoint(a) + v; }
constexpr GridPoint operator-(GridNode a, GridVectorF v) { return GridPoint(a) - v; }

constexpr GridEdge GridCell::LeftEdge() const { return {row, col, true}; }
// The left edge of the next cell, so two neighbours name their common side by the same value and
// it can serve as one key. BottomEdge does the same with the cell below.
constexpr GridEdge GridCell::RightEdge() const { return {row, col + 1, true}; }
constexpr GridEdge GridCell::TopEdge() const { return {row, col, false}; }
constexpr GridEdge GridCell::BottomEdge() const { return {row + 1, col, false}; }
constexpr std::array<GridEdge, 4> GridCell::EnumerateEdges() const {
    return {TopEdge(), LeftEdge(), RightEdge(), BottomEdge()};
}

constexpr GridDir GridDir::FromTo(GridCell from, GridCell to) { return FromTo(from.TopLeftNode(), to.TopLeftNode()); }
constexpr GridDir GridDir::FromTo(GridNode from, GridNode to) {
    // Comparing instead of subtracting cannot overflow, however far apart the nodes are. From
    // (0,0) to (1,7) the signs are 1 and 1, which gives DOWN_RIGHT although the line is not at 45
    // degrees.
    return FromSigns((to.row > from.row) - (to.row < from.row), (to.col > from.col) - (to.col < from.col));
}
constexpr GridDir GridDir::FromTo(GridPoint from, GridPoint to) { return FromTo(from.row, from.col, to.row, to.col); }

constexpr GridOrient GridOrient::From(GridCell a, GridCell b) { return From(a.TopLeftNode(), b.TopLeftNode()); }
constexpr GridOrient GridOrient::From(GridNode a, GridNode b) {
    // Only whether a coordinate differs is passed on, not by how much: (2,3) and (2,9) become the
    // vector (0, 1).
    return GridVector{a.row != b.row, a.col != b.col}.Orient();
}
constexpr GridOrient GridOrient::From(GridPoint a, GridPoint b) {
    // The comparison is exact, so the smallest difference in a coordinate counts as another row or
    // column.
    return GridVector{a.row != b.row, a.col != b.col}.Orient();
}

} // namespace Quillmont::Match3Core

/// Hash codes serve look-ups only: no order depends on them.
template<class T>
requires requires(const T& value) {
    { value.HashCode() } -> std::same_as<int>;
}
// Picks up any type whose const HashCode returns int, so the grid types work as keys of unordered
// containers without a specialization each. A type of that shape must also keep equal values at
// equal codes.
struct std::hash<T> {
    // A negative code wraps to a large unsigned number, which does no harm to a look-up. As this
    // is noexcept, a HashCode that throws would end the program.
    std::size_t operator()(const T& value) const noexcept { return static_cast<std::size_t>(value.HashCode()); }
};

/*
 * Describes rectangles on the grid and walks their cells, nodes and edges without allocating. A
 * GridRect keeps its top left corner and its size; its bottom row and right column are exclusive,
 * and the tests, corners and counts build on that. Each walk returns a NumberedRange, which pairs
 * a count with a function from a running number to a place. Those functions capture the rectangle,
 * or the part they need, by value, so a range stays valid after its rectangle is gone or changed.
 * The index methods for cells and edges are inverses of each other for places inside the
 * rectangle.
 */
#pragma once
#include "engine/core/GridCell.h"
#include <optional>
#include <utility>

namespace Quillmont::Match3Core {

/// Values worked out from their running numbers, so that walking them needs no memory.
template<class At>
class NumberedRange {
public:
    // Points at the function stored in its range, so the range must outlive it and stay where it
    // is. A range-based for over a returned range is fine, as the loop keeps that range alive.
    class Iterator {
    public:
        using value_type = decltype(std::declval<const At&>()(0));
        using difference_type = int;

        constexpr Iterator(const At* at, int number) : _at(at), _number(number) {}
        // Computes the value anew at each call and returns it by value; there is no stored element
        // to refer to.
        constexpr value_type operator*() const { return (*_at)(_number); }
        constexpr Iterator& operator++() {
            ++_number;
            return *this;
        }
        // Looks at the numbers alone, so only iterators of the same range may be compared. The
        // loop's != is derived from this.
        constexpr bool operator==(const Iterator& other) const { return _number == other._number; }

    private:
        const At* _at;
        int _number;
    };

    // A negative count becomes 0. Otherwise begin, which counts up from 0, would never meet end.
    constexpr NumberedRange(int count, At at) : _count(M3Math::Max(count, 0)), _at(std::move(at)) {}
    constexpr Iterator begin() const { return {&_at, 0}; }
    constexpr Iterator end() const { return {&_at, _count}; }
    constexpr int Count() const { return _count; }
    // The number is not checked against Count; the function is called with whatever is given.
    constexpr auto operator[](int number) const { return _at(number); }

private:
    int _count;
    At _at;
};

/// A rectangle of whole cells. Its numbering of cells and edges indexes arrays, so both are fixed:
/// cells row by row; edges the horizontal ones row by row, then the vertical ones column by column.
struct GridRect {
    int row = 0;
    int col = 0;
    // The constructors taking sizes store them unchecked. FromBorders can yield a negative size,
    // which GetIntersection uses to detect a gap.
    int rowCount = 0;
    int colCount = 0;
    static const GridRect ZERO;

    constexpr GridRect() = default;
    constexpr GridRect(int topRow, int leftCol, int rows, int cols)
        : row(topRow), col(leftCol), rowCount(rows), colCount(cols) {}
    constexpr GridRect(GridNode topLeftNode, int rows, int cols)
        : GridRect(topLeftNode.row, topLeftNode.col, rows, cols) {}
    constexpr GridRect(GridCell topLeftCell, int rows, int cols)
        : GridRect(topLeftCell.row, topLeftCell.col, rows, cols) {}
    // Nodes are borders, so the difference is the size: nodes (1,1) and (3,4) span 2 x 3 cells.
    // They may be any two opposite corners, in either order.
    constexpr GridRect(GridNode node1, GridNode node2)
        : GridRect(M3Math::Min(node1.row, node2.row), M3Math::Min(node1.col, node2.col),
                   M3Math::Abs(node1.row - node2.row), M3Math::Abs(node1.col - node2.col)) {}
    // Both cells belong to the rectangle, hence the + 1: cells (1,1) and (3,4) span 3 x 4.
    constexpr GridRect(GridCell cell1, GridCell cell2)
        : GridRect(M3Math::Min(cell1.row, cell2.row), M3Math::Min(cell1.col, cell2.col),
                   M3Math::Abs(cell1.row - cell2.row) + 1, M3Math::Abs(cell1.col - cell2.col) + 1) {}
    // The smallest rectangle that reaches both. An edge's own row and column are its upper or left
    // end, so the minimum needs only those and the maximum needs Node2. Horizontal edge (2,3) with
    // node (4,3) gives 2 rows and 1 column at (2,3).
    constexpr GridRect(GridEdge edge, GridNode node)
        : GridRect(FromBorders(M3Math::Min(edge.row, node.row), M3Math::Min(edge.col, node.col),
                               M3Math::Max(edge.Node2().row, node.row), M3Math::Max(edge.Node2().col, node.col))) {}
    constexpr GridRect(GridCell cell) : GridRect(cell, 1, 1) {}
    constexpr GridRect(GridNode node) : GridRect(node, 0, 0) {}
    // An edge has length but no area: a vertical one becomes 1 x 0, a horizontal one 0 x 1.
    constexpr GridRect(GridEdge edge) : GridRect(edge.Node1(), edge.isVertical, !edge.isVertical) {}
    /// The bottom row and the right column are the first ones outside.
    static constexpr GridRect FromBorders(int topRow, int leftCol, int bottomRow, int rightCol) {
        return {topRow, leftCol, bottomRow - topRow, rightCol - leftCol};
    }

    constexpr int TopRow() const { return row; }
    constexpr int LeftCol() const { return col; }
    constexpr int BottomRow() const { return row + rowCount; }
    constexpr int RightCol() const { return col + colCount; }
    constexpr int CellCount() const { return rowCount * colCount; }
    // Each column has one more horizontal edge than it has cells. A 2 x 3 rectangle has 3 * 3 = 9
    // of them and 2 * 4 = 8 vertical ones, 17 in all.
    constexpr int HorEdgeCount() const { return colCount * (rowCount + 1); }
    constexpr int EdgeCount() const { return HorEdgeCount() + rowCount * (colCount + 1); }
    constexpr GridPoint CenterPoint() const {
        return {static_cast<float>(row) + static_cast<float>(rowCount) * 0.5f,
                static_cast<float>(col) + static_cast<float>(colCount) * 0.5f};
    }
    constexpr GridNode TopLeftNode() const { return {row, col}; }
    constexpr GridNode TopRightNode() const { return {row, RightCol()}; }
    constexpr GridNode BottomLeftNode() const { return {BottomRow(), col}; }
    constexpr GridNode BottomRightNode() const { return {BottomRow(), RightCol()}; }
    constexpr GridCell TopLeftCell() const { return {row, col}; }
    constexpr GridCell TopRightCell() const { return {row, RightCol() - 1}; }
    constexpr GridCell BottomLeftCell() const { return {BottomRow() - 1, col}; }
    constexpr GridCell BottomRightCell() const { return {BottomRow() - 1, RightCol() - 1}; }
    constexpr GridCell FirstCell() const { return TopLeftCell(); }
    // Lies inside only when there is at least one row and one column; the same goes for the other
    // corner cells.
    constexpr GridCell LastCell() const { return BottomRightCell(); }
    // With an even count this is the lower or right one of the middle two: 4 rows from row 0 give
    // row 2, as 5 rows do.
    constexpr GridCell CenterCell() const { return {row + rowCount / 2, col + colCount / 2}; }

    constexpr bool HasCell(GridCell cell) const {
        return cell.row >= row && cell.row < BottomRow() && cell.col >= col && cell.col < RightCol();
    }
    // Includes the bottom and right borders, unlike HasCell, because n cells in a line have n + 1
    // nodes.
    constexpr bool HasNode(GridNode node) const {
        return node.row >= row && node.row <= BottomRow() && node.col >= col && node.col <= RightCol();
    }
    constexpr bool HasEdge(GridEdge edge) const { return HasNode(edge.Node1()) && HasNode(edge.Node2()); }
    // Inner edges have a cell of the rectangle on both sides, border edges on exactly one. HasEdge
    // accepts both kinds.
    constexpr bool HasInnerEdge(GridEdge edge) const { return HasCell(edge.AdjCell1()) && HasCell(edge.AdjCell2()); }
    constexpr bool HasBoundEdge(GridEdge edge) const { return HasCell(edge.AdjCell1()) != HasCell(edge.AdjCell2()); }
    constexpr bool HasBoundCell(GridCell cell) const {
        return HasCell(cell) &&
               (cell.row == row || cell.row == BottomRow() - 1 || cell.col == col || cell.col == RightCol() - 1);
    }
    constexpr bool HasCornerCell(GridCell cell) const {
        return HasCell(cell) && (cell.row == row || cell.row == BottomRow() - 1) &&
               (cell.col == col || cell.col == RightCol() - 1);
    }
    /// (0, 0) for a cell that is no corner.
    constexpr GridCell GetOppositeCornerCell(GridCell cornerCell) const {
        // When there is a single row or column some corners coincide and the first match decides.
        // In a 1 x 3 rectangle at (0,0), cell (0,0) gives (0,2), and (0,2) matches as top right
        // and gives (0,0).
        if (cornerCell == TopLeftCell()) return BottomRightCell();
        if (cornerCell == TopRightCell()) return BottomLeftCell();
        if (cornerCell == BottomLeftCell()) return TopRightCell();
        if (cornerCell == BottomRightCell()) return TopLeftCell();
        return {};
    }
    constexpr GridCell GetNearestInnerCell(GridCell source) const {
        // Needs at least one row and one column, as otherwise the upper limit lies below the lower
        // one. A source already inside comes back unchanged.
        return {M3Math::Clamp(source.row, row, BottomRow() - 1), M3Math::Clamp(source.col, col, RightCol() - 1)};
    }

    /// No index and no place is checked below.
    constexpr int IndexOfCell(GridCell cell) const { return (cell.row - row) * colCount + (cell.col - col); }
    // Undoes IndexOfCell: in a 2 x 3 rectangle at (1,2), index 4 is row 1 + 4 / 3 = 2 and column 2
    // + 4 % 3 = 3.
    constexpr GridCell GetCellByIndex(int index) const {
        // Keeps the division below from dividing by zero when there are no columns.
        if (colCount == 0) return {row, col + index};
        return {row + index / colCount, col + index % colCount};
    }
    // A horizontal edge takes the index of the cell below it; for the bottom border that row lies
    // just past the last, so the numbers simply run on. In a 2 x 3 rectangle at (0,0) the bottom
    // edges are 6 to 8, and vertical (1,2) is 9 + 2 * 2 + 1 = 14.
    constexpr int IndexOfEdge(GridEdge edge) const {
        if (!edge.isVertical) return IndexOfCell(edge.AdjCell2());
        return HorEdgeCount() + (edge.col - col) * rowCount + (edge.row - row);
    }
    constexpr GridEdge GetEdgeByIndex(int index) const {
        // Without rows there are no vertical edges, and the division below would be by zero.
        if (index < HorEdgeCount() || rowCount == 0) return {GetCellByIndex(index).TopLeftNode(), false};
        // Index 14 of a 2 x 3 rectangle leaves 14 - 9 = 5, so row 5 % 2 = 1 and column 5 / 2 = 2.
        // The row count divides here because vertical edges run down the columns.
        const int vertical = index - HorEdgeCount();
        return {row + vertical % rowCount, col + vertical / rowCount, true};
    }

    constexpr auto Cells() const {
        return NumberedRange(CellCount(), [rect = *this](int i) { return rect.GetCellByIndex(i); });
    }
    // The row is counted from the top of this rectangle, not of the board, and is not checked.
    // ColCells likewise counts from its left column.
    constexpr auto RowCells(int localRow) const {
        return NumberedRange(colCount, [first = GridCell{row + localRow, col}](int i) {
            return GridCell{first.row, first.col + i};
        });
    }
    constexpr auto ColCells(int localCol) const {
        return NumberedRange(rowCount, [first = GridCell{row, col + localCol}](int i) {
            return GridCell{first.row + i, first.col};
        });
    }
    constexpr auto Nodes() const {
        // The nodes are numbered like the cells of a rectangle one larger each way: 2 x 3 cells
        // have 3 * 4 = 12 nodes.
        const GridRect nodes(row, col, rowCount + 1, colCount + 1);
        return NumberedRange(nodes.CellCount(), [nodes](int i) { return nodes.GetCellByIndex(i).TopLeftNode(); });
    }
    constexpr auto Edges() const {
        return NumberedRange(EdgeCount(), [rect = *this](int i) { return rect.GetEdgeByIndex(i); });
    }
    /// The edges between two cells of the rectangle, in the order of Edges.
    constexpr auto InnerEdges() const {
        // Skips the top border by starting a full row later, and the left border by starting a
        // full column later; the counts stop before the bottom and right ones. For 2 x 3 this
        // gives 3 horizontal and 4 vertical edges: number 0 is edge index 3, and number 3 is 0 + 9
        // + 2 = 11.
        const int horizontal = colCount * M3Math::Max(rowCount - 1, 0);
        return NumberedRange(horizontal + rowCount * M3Math::Max(colCount - 1, 0), [rect = *this, horizontal](int i) {
            return rect.GetEdgeByIndex(i < horizontal ? i + rect.colCount
                                                      : i - horizontal + rect.HorEdgeCount() + rect.rowCount);
        });
    }
    /// Column by column the top and the bottom edge, then row by row the left and the right one.
    constexpr auto BoundEdges() const {
        return NumberedRange(2 * (rowCount + colCount), [rect = *this](int i) {
            // The parity picks the side and i / 2 the place along it. For 2 x 3, numbers 0 to 5
            // are the top and bottom edges; number 6 is the left edge of row 6 / 2 - 3 = 0, and 7
            // the right one.
            if (i < 2 * rect.colCount) return GridEdge(i % 2 ? rect.BottomRow() : rect.row, rect.col + i / 2, false);
            return GridEdge(rect.row + i / 2 - rect.colCount, i % 2 ? rect.RightCol() : rect.col, true);
        });
    }
    /// Clockwise from the top left, each corner once.
    constexpr auto CornerCells() const {
        // A single row or column has two distinct corners and a single cell only one: 1 x 3 gives
        // 2, 3 x 3 gives 4.
        const int count = CellCount() == 0 ? 0 : (colCount >= 2 ? 2 : 1) * (rowCount >= 2 ? 2 : 1);
        return NumberedRange(count, [rect = *this, count](int i) {
            // First and last cell are the two ends for a single row and for a single column alike.
            // The list below would repeat the top left cell for a single column, where it equals
            // the top right one.
            if (count == 2) return i == 0 ? rect.FirstCell() : rect.LastCell();
            return std::array{rect.TopLeftCell(), rect.TopRightCell(), rect.BottomRightCell(),
                              rect.BottomLeftCell()}[static_cast<unsigned>(i)];
        });
    }
    /// The top row, the bottom row, then what is left of the left and of the right column; each cell once.
    constexpr auto BoundCells() const {
        // With one row there is no separate bottom row, and with one column the right column is
        // the left one, so each is counted once. In 3 x 4 the rows give 8 cells and the sides 2 *
        // 1 more.
        const int rows = CellCount() == 0 ? 0 : rowCount >= 2 ? 2 : 1, cols = colCount >= 2 ? 2 : 1;
        const int inRows = rows * colCount, between = rows == 2 ? rowCount - 2 : 0;
        return NumberedRange(inRows + cols * between, [rect = *this, inRows, between](int i) {
            if (i < rect.colCount) return GridCell{rect.row, rect.col + i};
            if (i < inRows) return GridCell{rect.BottomRow() - 1, rect.col + i - rect.colCount};
            // The side columns start one row down and leave out the last row, since their ends are
            // already in the rows. In 3 x 4, number 8 is the left cell of the middle row and
            // number 9 the right one.
            const int down = i - inRows;
            return down < between ? GridCell{rect.row + 1 + down, rect.col}
                                  : GridCell{rect.row + 1 + down - between, rect.RightCol() - 1};
        });
    }

    /// Nothing when they lie apart. Rectangles that touch have an overlap without area.
    constexpr std::optional<GridRect> GetIntersection(const GridRect& other) const {
        const GridRect common =
            FromBorders(M3Math::Max(row, other.row), M3Math::Max(col, other.col),
                        M3Math::Min(BottomRow(), other.BottomRow()), M3Math::Min(RightCol(), other.RightCol()));
        // A negative size is a gap: rows 0 to 2 and rows 5 to 6 give 3 - 5 = -2. A size of 0 means
        // touching and passes.
        if (common.rowCount < 0 || common.colCount < 0) return std::nullopt;
        return common;
    }
    /// Touching is not enough.
    constexpr bool Intersects(const GridRect& other) const {
        // The strict comparisons shut out common borders. A rectangle without area that lies
        // strictly inside the other still counts.
        return col < other.RightCol() && other.col < RightCol() && row < other.BottomRow() && other.row < BottomRow();
    }

    friend constexpr bool operator==(const GridRect&, const GridRect&) = default;
    // The distance between the top left corners; the sizes play no part.
    friend constexpr GridVector operator-(const GridRect& a, const GridRect& b) {
        return {a.row - b.row, a.col - b.col};
    }
    friend constexpr GridRect operator+(const GridRect& a, GridVector v) {
        return {a.row + v.deltaRow, a.col + v.deltaCol, a.rowCount, a.colCount};
    }
    friend constexpr GridRect operator-(const GridRect& a, GridVector v) { return a + -v; }
    std::string Text() const;
    // Shifting each value by 6 more bits keeps small rectangles apart as long as row, column and
    // row count are from 0 to 63.
    constexpr int HashCode() const { return row ^ (col << 6) ^ (rowCount << 12) ^ (colCount << 18); }
};
inline constexpr GridRect GridRect::ZERO{};

} // namespace Quillmont::Match3Core

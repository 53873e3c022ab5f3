/*
 * Finds swaps that could complete a row of three or a square, and tests colourings of a field for
 * matches. SwapPatterns lays a fixed table of offsets around each cell and reports the places
 * where the tiles needed are present. FieldColors runs that search once in its constructor and
 * keeps the results as groups of slots in its colour list. Testing another colouring then takes
 * just comparisons of numbers, with no look at cells or tiles.
 */
#include "engine/mechs/moves/SwapPatterns.h"
#include "engine/mechs/moves/CellWay.h"

namespace Quillmont::Match3 {
namespace {

// Offsets from the cell at hand. With fixed "" and "R", swap "LL" and out "L", a cell in column 5
// keeps 5 and 6, and the tile of column 3 moves to 4, which completes 4, 5, 6.
struct Ways {
    std::array<GridVector, 3> fixedCells;
    int fixedCount;
    GridVector swapCell;
    GridVector outCell;
};
constexpr Ways Row(std::string_view fixed1, std::string_view fixed2, std::string_view swap, std::string_view out) {
    return {{CellWay(fixed1), CellWay(fixed2), {}}, 2, CellWay(swap), CellWay(out)};
}
constexpr Ways Square(std::string_view fixed1, std::string_view fixed2, std::string_view fixed3,
                      std::string_view swap) {
    // The empty out way makes the cell at hand the corner that is filled; the three fixed cells
    // are the rest of the square.
    return {{CellWay(fixed1), CellWay(fixed2), CellWay(fixed3)}, 3, CellWay(swap), {}};
}

/// From the cell at hand; the order decides which of two equal swaps the hint shows.
constexpr std::array WAYS = {
    Row("", "R", "LU", "L"),     Row("", "R", "LD", "L"),     Row("", "R", "LL", "L"),     Row("", "L", "RU", "R"),
    Row("", "L", "RD", "R"),     Row("", "L", "RR", "R"),     Row("", "D", "UL", "U"),     Row("", "D", "UR", "U"),
    Row("", "D", "UU", "U"),     Row("", "U", "DL", "D"),     Row("", "U", "DR", "D"),     Row("", "U", "DD", "D"),
    Row("L", "R", "U", ""),      Row("L", "R", "D", ""),      Row("U", "D", "L", ""),      Row("U", "D", "R", ""),

    Square("D", "R", "RD", "U"), Square("D", "R", "RD", "L"), Square("D", "L", "LD", "U"), Square("D", "L", "LD", "R"),
    Square("U", "R", "RU", "D"), Square("U", "R", "RU", "L"), Square("U", "L", "LU", "D"), Square("U", "L", "LU", "R"),
};

bool HoldsColorTypeTile(const BoardCell* cell) { return cell->fixedTile && cell->fixedTile->isColorType; }

} // namespace

bool SwapPattern::HasOneColor() const {
    // Relies on Find having made sure that the swap cell and the fixed cells hold tiles.
    const int color = swapCell->fixedTile->ColorId();
    for (int i = 0; i < fixedCount; ++i)
        if (fixedCells[static_cast<std::size_t>(i)]->fixedTile->ColorId() != color) return false;
    return true;
}

bool SwapPatterns::Find(BoardCell& cell, std::size_t index, SwapPattern& pattern) const {
    // Visit picks kinds by index: 0 to 15 are rows, 16 to 23 squares. A new row must stand before
    // the squares and raise ROW_COUNT as well as COUNT.
    static_assert(WAYS.size() == COUNT);
    const Ways& ways = WAYS[index];
    const auto find = [&](GridVector way) {
        BoardCell* found = _api.GetBoardCell(cell.Pos() + way);
        return _fieldCells.Contains(found) ? found : nullptr;
    };
    // Visit uses one pattern object throughout, so after a square the third fixed cell may still
    // be filled when a row follows; readers must go by fixedCount.
    pattern.fixedCount = ways.fixedCount;
    for (std::size_t i = 0; i < static_cast<std::size_t>(ways.fixedCount); ++i) {
        pattern.fixedCells[i] = find(ways.fixedCells[i]);
        if (!pattern.fixedCells[i] || !HoldsColorTypeTile(pattern.fixedCells[i])) return false;
    }
    pattern.swapCell = find(ways.swapCell);
    if (!pattern.swapCell || !HoldsColorTypeTile(pattern.swapCell)) return false;
    pattern.outCell = find(ways.outCell);
    // The target just has to be in the field: it may be empty or hold a tile of another kind.
    return pattern.outCell != nullptr;
}

FieldColors::FieldColors(const MechApi& api, const CellSet& fieldCells) : _slots(api.BoardCells().size(), -1) {
    for (const BoardCell& cell : fieldCells) {
        if (!HoldsColorTypeTile(&cell)) continue;
        // Slots are handed out in the order of the cells; -1 stays for cells outside the field or
        // without a tile of a coloured kind.
        _slots[static_cast<std::size_t>(cell.Index())] = static_cast<std::int16_t>(_colors.size());
        _colors.push_back(cell.fixedTile->ColorId());
    }
    // Needs a loop of its own, since AddMatches looks up the slots of neighbours that the first
    // loop may reach later.
    for (const BoardCell& cell : fieldCells)
        if (SlotOf(&cell) >= 0) AddMatches(cell);
    const SwapPatterns patterns(api, fieldCells);
    patterns.Visit(ESwapPatterns::All, [&](const SwapPattern& pattern) {
        // Asked once here and not per colouring, so the groups hold as long as the tiles and what
        // blocks them stay as they are.
        if (!patterns.IsSwapAllowed(pattern)) return false;
        // For a row this is 1, so its second fixed slot is stored twice; for a square it is 2, the
        // third fixed cell.
        const std::size_t last = static_cast<std::size_t>(pattern.fixedCount) - 1;
        _swapMatches.push_back({SlotOf(pattern.swapCell), SlotOf(pattern.fixedCells[0]), SlotOf(pattern.fixedCells[1]),
                                SlotOf(pattern.fixedCells[last])});
        return false;
    });
}

/// Rows to the right and down, and the square below.
void FieldColors::AddMatches(const BoardCell& cell) {
    // The cell is the left or upper end of its group, so a group is stored once. A row of four
    // gives two overlapping groups of three.
    const std::int16_t origin = SlotOf(&cell);
    const BoardCell *right = cell.RightCell(), *down = cell.DownCell();
    const std::int16_t r = SlotOf(right), d = SlotOf(down);
    const std::int16_t rr = right ? SlotOf(right->RightCell()) : std::int16_t{-1};
    const std::int16_t dd = down ? SlotOf(down->DownCell()) : std::int16_t{-1};
    const std::int16_t rd = right ? SlotOf(right->DownCell()) : std::int16_t{-1};
    // Both slots are tested because a gap next to the cell does not rule out a coloured tile
    // behind it.
    if (r >= 0 && rr >= 0) _matches.push_back({origin, r, rr, rr});
    if (d >= 0 && dd >= 0) _matches.push_back({origin, d, dd, dd});
    if (r >= 0 && d >= 0 && rd >= 0) _matches.push_back({origin, r, d, rd});
}

bool FieldColors::HasOneColor(const std::vector<Group>& groups) const {
    const auto color = [this](std::int16_t slot) { return _colors[static_cast<std::size_t>(slot)]; };
    return std::any_of(groups.begin(), groups.end(), [&](const Group& group) {
        // The slot stored twice in a row compares equal to itself, so rows and squares share one
        // test.
        const int first = color(group[0]);
        return color(group[1]) == first && color(group[2]) == first && color(group[3]) == first;
    });
}

} // namespace Quillmont::Match3

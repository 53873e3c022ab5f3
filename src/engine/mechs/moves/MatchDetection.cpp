/*
 * Finds the strongest match shape through one cell by comparing a bit mask of joined,
 * same-coloured cells with a table of patterns built at compile time. A load call sets the origin
 * and colour and clears the earlier result; Detect then floods outward from the origin and tests
 * the patterns in table order. Run Detect once per load, because the counts are reset in Begin and
 * not in Detect. Results are pointers to board cells held in the object, so they must be read or
 * copied before the next load.
 */
#include "engine/mechs/moves/MatchDetection.h"
#include "engine/mechs/moves/CellWay.h"
#include <algorithm>

namespace Quillmont::Match3 {
namespace {

/// Where a match through the origin can lie: four cells along each arm, and a square of five around it.
constexpr std::size_t PLACE_COUNT = 32;
// Lists the places row by row from the top: the arms give 4 x 4 = 16 and the diagonal area,
// without its middle row and column, another 16. An index in this list is also a bit number in the
// masks.
constexpr std::array<GridVector, PLACE_COUNT> MakePlaces() {
    std::array<GridVector, PLACE_COUNT> places{};
    std::size_t count = 0;
    for (int row = -4; row <= 4; ++row)
        for (int col = -4; col <= 4; ++col) {
            // Exactly one of the two may be zero, which keeps the origin (0, 0) out of the places.
            const bool isOnArm = (row == 0) != (col == 0);
            const bool isNear = row != 0 && col != 0 && row >= -2 && row <= 2 && col >= -2 && col <= 2;
            if (isOnArm || isNear) places[count++] = GridVector(row, col);
        }
    return places;
}
constexpr auto PLACES = MakePlaces();

/// PLACE_COUNT where no pattern comes, as far as one step beyond the last place.
constexpr auto PLACE_BY_OFFSET = [] {
    // Offsets from -5 to 5 fit in 11 columns, as a step outward from the farthest place, 4, gives
    // 5. The origin's own slot also keeps PLACE_COUNT, so the flood never comes back to it.
    std::array<std::uint8_t, 11 * 11> table{};
    table.fill(PLACE_COUNT);
    for (std::size_t i = 0; i < PLACE_COUNT; ++i)
        table[static_cast<std::size_t>((PLACES[i].deltaRow + 5) * 11 + PLACES[i].deltaCol + 5)] =
            static_cast<std::uint8_t>(i);
    return table;
}();
// Both deltas must lie between -5 and 5. (0, -4) gives 5 * 11 + 1 = 56, but (0, -6) would give 54,
// which is the slot of (-1, 5).
constexpr std::size_t PlaceOf(GridVector offset) {
    return PLACE_BY_OFFSET[static_cast<std::size_t>((offset.deltaRow + 5) * 11 + offset.deltaCol + 5)];
}

struct Pattern {
    EMatchShape shape = EMatchShape::Row3;
    std::uint8_t cellCount = 0;
    std::array<std::uint8_t, 4> places{}; ///< in the order in which they join the match
    // One bit for each entry of `places`, so that a whole pattern is tested with a single AND.
    std::uint64_t mask = 0;
};

// Splits the text at spaces and turns each way into a place index. More than four ways do not
// compile in a constexpr table; a way that ends off the places would set bit 32, which the flood
// never sets, so such a pattern could not match.
constexpr Pattern MakePattern(EMatchShape shape, std::string_view ways) {
    Pattern pattern{.shape = shape};
    while (!ways.empty()) {
        const std::size_t end = std::min(ways.find(' '), ways.size());
        const std::size_t place = PlaceOf(CellWay(ways.substr(0, end)));
        pattern.places[pattern.cellCount++] = static_cast<std::uint8_t>(place);
        pattern.mask |= std::uint64_t{1} << place;
        // The last word has no space after it, so the removal is clipped to what is left.
        ways.remove_prefix(std::min(end + 1, ways.size()));
    }
    return pattern;
}

/// The order is behaviour: it decides which cells join a match first, and how a new line tile lies.
constexpr std::array PATTERNS = {
    MakePattern(EMatchShape::Row5, "R L LL LLL"),
    MakePattern(EMatchShape::Row5, "L R LL RR"),
    MakePattern(EMatchShape::Row5, "L R RR RRR"),
    MakePattern(EMatchShape::Row5, "L LL LLL LLLL"),
    MakePattern(EMatchShape::Row5, "R RR RRR RRRR"),
    MakePattern(EMatchShape::Row5, "D U UU UUU"),
    MakePattern(EMatchShape::Row5, "U D UU DD"),
    MakePattern(EMatchShape::Row5, "U D DD DDD"),
    MakePattern(EMatchShape::Row5, "U UU UUU UUUU"),
    MakePattern(EMatchShape::Row5, "D DD DDD DDDD"),

    MakePattern(EMatchShape::ShapeL, "D DD DDR DDRR"),
    MakePattern(EMatchShape::ShapeL, "U D DR DRR"),
    MakePattern(EMatchShape::ShapeL, "U R UU RR"),
    MakePattern(EMatchShape::ShapeL, "R L LU LUU"),
    MakePattern(EMatchShape::ShapeL, "L LL LLU LLUU"),
    MakePattern(EMatchShape::ShapeL, "D DD DDL DDLL"),
    MakePattern(EMatchShape::ShapeL, "U D DL DLL"),
    MakePattern(EMatchShape::ShapeL, "U L UU LL"),
    MakePattern(EMatchShape::ShapeL, "L R RU RUU"),
    MakePattern(EMatchShape::ShapeL, "R RR RRU RRUU"),
    MakePattern(EMatchShape::ShapeL, "U UU UUL UULL"),
    MakePattern(EMatchShape::ShapeL, "D U UL ULL"),
    MakePattern(EMatchShape::ShapeL, "D L DD LL"),
    MakePattern(EMatchShape::ShapeL, "L R RD RDD"),
    MakePattern(EMatchShape::ShapeL, "R RR RRD RRDD"),
    MakePattern(EMatchShape::ShapeL, "U UU UUR UURR"),
    MakePattern(EMatchShape::ShapeL, "D U UR URR"),
    MakePattern(EMatchShape::ShapeL, "D R DD RR"),
    MakePattern(EMatchShape::ShapeL, "R L LD LDD"),
    MakePattern(EMatchShape::ShapeL, "L LL LLD LLDD"),

    MakePattern(EMatchShape::ShapeT, "R RR RD RDD"),
    MakePattern(EMatchShape::ShapeT, "L R D DD"),
    MakePattern(EMatchShape::ShapeT, "L LL LD LDD"),
    MakePattern(EMatchShape::ShapeT, "D U UL UR"),
    MakePattern(EMatchShape::ShapeT, "U UU UUL UUR"),
    MakePattern(EMatchShape::ShapeT, "R RR RU RUU"),
    MakePattern(EMatchShape::ShapeT, "L R U UU"),
    MakePattern(EMatchShape::ShapeT, "L LL LU LUU"),
    MakePattern(EMatchShape::ShapeT, "U D DL DR"),
    MakePattern(EMatchShape::ShapeT, "D DD DDL DDR"),
    MakePattern(EMatchShape::ShapeT, "U UU UR URR"),
    MakePattern(EMatchShape::ShapeT, "D U R RR"),
    MakePattern(EMatchShape::ShapeT, "D DD DR DRR"),
    MakePattern(EMatchShape::ShapeT, "R L LD LU"),
    MakePattern(EMatchShape::ShapeT, "L LL LLD LLU"),
    MakePattern(EMatchShape::ShapeT, "U UU UL ULL"),
    MakePattern(EMatchShape::ShapeT, "D U L LL"),
    MakePattern(EMatchShape::ShapeT, "D DD DL DLL"),
    MakePattern(EMatchShape::ShapeT, "L R RD RU"),
    MakePattern(EMatchShape::ShapeT, "R RR RRD RRU"),

    MakePattern(EMatchShape::Row4, "L R LL"),
    MakePattern(EMatchShape::Row4, "L R RR"),
    MakePattern(EMatchShape::Row4, "L LL LLL"),
    MakePattern(EMatchShape::Row4, "R RR RRR"),
    MakePattern(EMatchShape::Row4, "U D UU"),
    MakePattern(EMatchShape::Row4, "U D DD"),
    MakePattern(EMatchShape::Row4, "U UU UUU"),
    MakePattern(EMatchShape::Row4, "D DD DDD"),

    MakePattern(EMatchShape::Square, "R D RD"),
    MakePattern(EMatchShape::Square, "L D LD"),
    MakePattern(EMatchShape::Square, "R U RU"),
    MakePattern(EMatchShape::Square, "L U LU"),

    MakePattern(EMatchShape::Row3, "L R"),
    MakePattern(EMatchShape::Row3, "L LL"),
    MakePattern(EMatchShape::Row3, "R RR"),
    MakePattern(EMatchShape::Row3, "U D"),
    MakePattern(EMatchShape::Row3, "U UU"),
    MakePattern(EMatchShape::Row3, "D DD"),
};
static_assert(PATTERNS.size() == 68);

} // namespace

std::string_view MatchType::Name() const {
    // Indexed by the enum value, so the names must stay in the order of EMatchShape.
    return std::array{"row5", "shape-L", "shape-T", "row4", "square", "row3"}[static_cast<std::size_t>(_shape)];
}

// The origin must hold a fixed tile, since its colour is read without a test.
void MatchDetectionData::Load(const CellSet& available, BoardCell& origin, bool isAutoMatch) {
    Begin(available, origin, origin.fixedTile->ColorId(), nullptr, nullptr);
    // Set after Begin, which resets it to false.
    _isAutoMatch = isAutoMatch;
}

void MatchDetectionData::LoadFromTile(const CellSet& available, BoardCell& origin, const Tile& tile,
                                      const BoardCell* fakeCell, const Tile* fakeTile) {
    // The colour is all that is taken from `tile`. The tile really standing in the origin is not
    // looked at, because the origin is not one of the places.
    Begin(available, origin, tile.ColorId(), fakeCell, fakeTile);
}

void MatchDetectionData::Begin(const CellSet& available, BoardCell& origin, int colorId, const BoardCell* fakeCell,
                               const Tile* fakeTile) {
    // The set and the fake cell and tile are kept as pointers, so they must live until Detect has
    // run. `_bestShape` is not reset here and has meaning only after Detect has returned true.
    _availableForMatchCells = &available;
    _originCell = &origin;
    _colorId = colorId;
    _fakeCell = fakeCell;
    _fakeTile = fakeTile;
    _isAutoMatch = false;
    _involvedCellCount = _bestCellCount = 0;
    _adjCellsIsDefined = false;
}

bool MatchDetectionData::TestCellMatches(const BoardCell& cell) const {
    if (cell.matchingLockCount != 0) return false;
    // A fake cell without a fake tile counts as empty and does not match.
    const Tile* tile = &cell == _fakeCell ? _fakeTile : cell.fixedTile;
    return tile && tile->hasColor && tile->ColorId() == _colorId && tile->colorLockCount == 0 &&
           _availableForMatchCells->Contains(cell);
}

/// A bit for each place whose cell matches and is joined to the origin by others that do: no pattern has holes.
std::uint64_t MatchDetectionData::FindMatchingPlaces() {
    // `tested` also remembers cells that failed, so a place enters the queue at most once and its
    // 32 entries are enough.
    std::uint64_t found = 0, tested = 0;
    std::array<std::uint8_t, PLACE_COUNT> queue;
    std::size_t count = 0;
    const auto testAround = [&](const BoardCell& cell, GridVector offset) {
        constexpr std::array<GridVector, 4> STEPS = {GridVector{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
        // Must be in the same order as STEPS, or a cell would be filed under the wrong place.
        const std::array<BoardCell*, 4> cells = {cell.LeftCell(), cell.RightCell(), cell.UpCell(), cell.DownCell()};
        for (std::size_t i = 0; i < 4; ++i) {
            const std::size_t place = PlaceOf(offset + STEPS[i]);
            // Skips a missing neighbour, an offset outside the places or back at the origin, and a
            // place already tested.
            if (!cells[i] || place == PLACE_COUNT || (tested >> place & 1)) continue;
            tested |= std::uint64_t{1} << place;
            if (!TestCellMatches(*cells[i])) continue;
            found |= std::uint64_t{1} << place;
            _cellsByPlace[place] = cells[i];
            queue[count++] = static_cast<std::uint8_t>(place);
        }
    };
    testAround(*_originCell, {});
    // The queue grows while it is read, so the flood spreads breadth first until no new cell
    // matches. Entries of `_cellsByPlace` without a bit in `found` may be left from an earlier
    // detection.
    for (std::size_t i = 0; i < count; ++i) testAround(*_cellsByPlace[queue[i]], PLACES[queue[i]]);
    return found;
}

bool MatchDetectionData::Detect() {
    const std::uint64_t matching = FindMatchingPlaces();
    // The AND clears the lowest set bit: 0100 gives 0 and is refused, 0110 leaves 0100 and goes
    // on.
    if ((matching & (matching - 1)) == 0) return false; // a match needs two more cells
    bool isDetected = false;
    for (std::size_t i = 0; i < PATTERNS.size(); ++i) {
        if ((matching & PATTERNS[i].mask) != PATTERNS[i].mask) continue;
        // Patterns of one shape stand together in the table, so the first fitting pattern of
        // another shape ends the search. With L, LL, R and RR matching, "L R LL RR" sets Row5 and
        // the fitting Row4 "L R LL" then stops the loop.
        if (isDetected && PATTERNS[i].shape != _bestShape) break;
        isDetected = true;
        _bestShape = PATTERNS[i].shape;
        AddPattern(i);
    }
    return isDetected;
}

void MatchDetectionData::AddPattern(std::size_t index) {
    const Pattern& pattern = PATTERNS[index];
    // Taken before the origin is added, which raises the count. Later patterns of the shape add to
    // the involved cells but leave the best cells as they are.
    const bool isFirst = _bestCellCount == 0;
    if (isFirst) _bestCells[_bestCellCount++] = _originCell;
    for (std::size_t i = 0; i < pattern.cellCount; ++i) {
        BoardCell* cell = _cellsByPlace[pattern.places[i]];
        if (isFirst) _bestCells[_bestCellCount++] = cell;
        Involve(*cell);
    }
}

void MatchDetectionData::Involve(BoardCell& cell) {
    const auto involved = InvolvedCells();
    // Patterns overlap, so duplicates are dropped here; with them the array of 33, the 32 places
    // and the origin, could overflow.
    if (std::find(involved.begin(), involved.end(), &cell) == involved.end())
        _involvedCells[_involvedCellCount++] = &cell;
}

void MatchDetectionData::InvolveOrigin() { Involve(*_originCell); }

std::span<BoardCell* const> MatchDetectionData::GetAdjacentCells() {
    // The list is kept until the next load, so call this after Detect, and after InvolveOrigin if
    // the origin belongs to the match; otherwise the origin itself would be listed as a neighbour.
    if (_adjCellsIsDefined) return _adjCells;
    _adjCellsIsDefined = true;
    _adjCells.clear();
    // The marks stand for "already seen" and must be 0 on the board at entry. Marking the match
    // first keeps its own cells out of the list.
    for (BoardCell* cell : InvolvedCells()) cell->matchMark = 1;
    for (const BoardCell* cell : InvolvedCells())
        for (BoardCell* beside : {cell->RightCell(), cell->LeftCell(), cell->UpCell(), cell->DownCell()}) {
            if (!beside || beside->matchMark != 0) continue;
            beside->matchMark = 1;
            _adjCells.push_back(beside);
        }
    // Marks left behind would hide these cells from the next call.
    for (BoardCell* cell : InvolvedCells()) cell->matchMark = 0;
    for (BoardCell* cell : _adjCells) cell->matchMark = 0;
    return _adjCells;
}

} // namespace Quillmont::Match3

#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// A swap that would complete a row of three or a square, if the colours fit: the tile of `swapCell` moves into
/// `outCell`. Every swap that makes a match completes one of the two at a moved tile.
struct SwapPattern {
    std::array<BoardCell*, 3> fixedCells{};
    int fixedCount = 0; ///< 2 for a row, 3 for a square
    BoardCell* swapCell = nullptr;
    BoardCell* outCell = nullptr;

    bool HasOneColor() const;
};

enum class ESwapPatterns : std::uint8_t { Rows, Squares, All };

/// Finds the swap patterns of a field: all cells are of the field, and tiles of a coloured kind lie where they are
/// needed.
class SwapPatterns {
public:
    SwapPatterns(const MechApi& api, const CellSet& fieldCells) : _api(api), _fieldCells(fieldCells) {}

    /// Cell by cell, in the order that the hint rests on, until `visit` answers true; false when it never did. Whether
    /// something forbids the swap is a question of its own.
    template<class F>
    bool Visit(ESwapPatterns kind, F visit) const {
        SwapPattern pattern;
        for (BoardCell& cell : _fieldCells)
            for (std::size_t i = FirstOf(kind); i < EndOf(kind); ++i)
                if (Find(cell, i, pattern) && visit(std::as_const(pattern))) return true;
        return false;
    }
    bool IsSwapAllowed(const SwapPattern& pattern) const {
        return !_api.NearbyPosActionMech().CheckActionWithCellsIsBlockedStably(*pattern.swapCell, *pattern.outCell);
    }
    /// Whether the field as it lies has a swap that makes a match.
    bool HasSwapMatch() const {
        return Visit(ESwapPatterns::All,
                     [this](const SwapPattern& pattern) { return pattern.HasOneColor() && IsSwapAllowed(pattern); });
    }

private:
    static constexpr std::size_t ROW_COUNT = 16;
    static constexpr std::size_t COUNT = 24;
    static std::size_t FirstOf(ESwapPatterns kind) { return kind == ESwapPatterns::Squares ? ROW_COUNT : 0; }
    static std::size_t EndOf(ESwapPatterns kind) { return kind == ESwapPatterns::Rows ? ROW_COUNT : COUNT; }
    bool Find(BoardCell& cell, std::size_t index, SwapPattern& pattern) const;

    const MechApi& _api;
    const CellSet& _fieldCells;
};

/// The colours of a field, apart from its tiles: do they show a match that is ready, or a swap that would make one?
/// Whoever tries thousands of colourings prepares once, paints here, and gives the tiles their colours at the end.
class FieldColors {
public:
    FieldColors(const MechApi& api, const CellSet& fieldCells);

    /// The colour of the tile in a cell; none when the field has no coloured kind of tile there.
    int* FindColor(const BoardCell& cell) {
        const int slot = _slots[static_cast<std::size_t>(cell.Index())];
        return slot < 0 ? nullptr : &_colors[static_cast<std::size_t>(slot)];
    }
    bool HasMatch() const { return HasOneColor(_matches); }
    bool HasSwapMatch() const { return HasOneColor(_swapMatches); }

private:
    using Group = std::array<std::int16_t, 4>; ///< three in a row have the last one twice
    bool HasOneColor(const std::vector<Group>& groups) const;
    void AddMatches(const BoardCell& cell);
    std::int16_t SlotOf(const BoardCell* cell) const {
        return cell ? _slots[static_cast<std::size_t>(cell->Index())] : std::int16_t{-1};
    }

    std::vector<std::int16_t> _slots; ///< by the cell's index
    std::vector<int> _colors;
    std::vector<Group> _matches;
    std::vector<Group> _swapMatches;
};

} // namespace Quillmont::Match3

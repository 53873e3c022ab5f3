#pragma once
#include "engine/rules/CellSet.h"
#include "engine/rules/Tile.h"
#include <span>
#include <string_view>

namespace Quillmont::Match3 {

/// The shapes that match, the strongest first.
enum class EMatchShape : std::uint8_t { Row5, ShapeL, ShapeT, Row4, Square, Row3 };

class MatchType {
public:
    constexpr explicit MatchType(EMatchShape shape) : _shape(shape) {}
    constexpr EMatchShape Shape() const { return _shape; }
    std::string_view Name() const; ///< row5, shape-L, shape-T, row4, square, row3
    friend constexpr bool operator==(MatchType, MatchType) = default;

private:
    EMatchShape _shape;
};

/// Looks for a match around one cell: the best shape that goes through it, with all patterns of that shape. It is made
/// once and used for every detection.
class MatchDetectionData {
public:
    /// The colour of the tile in the origin.
    void Load(const CellSet& availableForMatchCells, BoardCell& originCell, bool isAutoMatch);
    /// As if `tile` stood in the origin and `fakeTile` in `fakeCell`, which may be none.
    void LoadFromTile(const CellSet& availableForMatchCells, BoardCell& originCell, const Tile& tile,
                      const BoardCell* fakeCell, const Tile* fakeTile);
    /// False when nothing matches.
    bool Detect();

    BoardCell& OriginCell() const { return *_originCell; }
    int ColorId() const { return _colorId; }
    bool IsAutoMatch() const { return _isAutoMatch; } ///< not made by a swap
    MatchType BestDetectedType() const { return MatchType(_bestShape); }
    /// The origin, then the cells of the first pattern found; the second is a direct neighbour of the origin.
    std::span<BoardCell* const> BestMatchCells() const { return {_bestCells.data(), _bestCellCount}; }
    /// Every cell of every pattern, in the order found, without the origin until InvolveOrigin.
    std::span<BoardCell* const> InvolvedCells() const { return {_involvedCells.data(), _involvedCellCount}; }
    void InvolveOrigin();
    /// The cells beside the match, in the order found. Made at the first call.
    std::span<BoardCell* const> GetAdjacentCells();

private:
    /// That any pattern can reach, and the origin.
    static constexpr std::size_t MAX_CELLS = 33;

    void Begin(const CellSet& available, BoardCell& origin, int colorId, const BoardCell* fakeCell,
               const Tile* fakeTile);
    bool TestCellMatches(const BoardCell& cell) const;
    std::uint64_t FindMatchingPlaces();
    void AddPattern(std::size_t pattern);
    void Involve(BoardCell& cell);

    BoardCell* _originCell = nullptr;
    const CellSet* _availableForMatchCells = nullptr;
    const BoardCell* _fakeCell = nullptr;
    const Tile* _fakeTile = nullptr;
    int _colorId = 0;
    bool _isAutoMatch = false;
    EMatchShape _bestShape = EMatchShape::Row3;
    std::array<BoardCell*, MAX_CELLS> _cellsByPlace{};
    std::array<BoardCell*, MAX_CELLS> _involvedCells{};
    std::size_t _involvedCellCount = 0;
    std::array<BoardCell*, 5> _bestCells{};
    std::size_t _bestCellCount = 0;
    std::vector<BoardCell*> _adjCells;
    bool _adjCellsIsDefined = false;
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/core/GridRect.h"
#include "engine/rules/Fwd.h"
#include <array>
#include <string>
#include <typeinfo>
#include <vector>

namespace Quillmont::Match3 {

/// Up to nine cells in place, some of them none when asked for.
class NearCells {
public:
    void Add(BoardCell* cell) { _cells[_count++] = cell; }
    BoardCell* const* begin() const { return _cells.data(); }
    BoardCell* const* end() const { return _cells.data() + _count; }
    std::size_t Count() const { return _count; }
    BoardCell* operator[](std::size_t i) const { return _cells[i]; }

private:
    std::array<BoardCell*, 9> _cells;
    std::size_t _count = 0;
};

/// Each class of elements has a number, which it gets as the program starts.
inline constexpr int ELEMENT_KIND_LIMIT = 48;
std::size_t NewElementKind(const std::type_info& type);
template<class E>
inline const std::size_t ELEMENT_KIND = NewElementKind(typeid(E));

/// A cell of the board, with one place for each class of elements. A mech puts its element into every cell that the
/// element covers and takes it out again; the cell checks nothing. Every cell of the board's rectangle
/// exists, the disabled ones too. What falls and matches read stands in the first 64 bytes.
class alignas(64) BoardCell {
public:
    BoardCell(GridCell pos, int index) : _pos(pos), _index(static_cast<std::uint16_t>(index)) {}

    GridCell Pos() const { return _pos; }
    int Index() const { return _index; } ///< row by row
    bool IsEnabled() const { return _isEnabled; }
    bool IsOnActivePage() const { return _isOnActivePage; }
    /// Enabled, on the active page and not hidden by an element.
    bool IsUnhidden() const { return _isUnhidden; }

    BoardCell* LeftCell() const { return _leftCell; }
    BoardCell* RightCell() const { return _rightCell; }
    BoardCell* UpCell() const { return _upCell; }
    BoardCell* DownCell() const { return _downCell; }
    /// The cell itself for any direction but the four main ones.
    BoardCell* GetAdjCell(GridDir dir) const;
    /// Left, right, up, down.
    NearCells EnumerateAdjCells(bool includeSelf = false, bool nullAllowed = false) const;
    /// The same, then up-left, up-right, down-left, down-right.
    NearCells EnumerateAroundCells(bool includeSelf = false, bool nullAllowed = false) const;

    /// The element of that very class in the cell, or none.
    template<class E>
    E* Find() const {
        return static_cast<E*>(_elements[ELEMENT_KIND<E>]);
    }
    template<class E>
    void Put(E* element) {
        _elements[ELEMENT_KIND<E>] = element;
    }
    template<class E>
    void Clear() {
        _elements[ELEMENT_KIND<E>] = nullptr;
    }

    /// The classes of what is in the cell, for people who look for faults.
    std::vector<std::string> ElementNames() const;

    static int CompareByRowCol(const BoardCell& a, const BoardCell& b) {
        return GridCell::CompareByRowCol(a._pos, b._pos);
    }
    std::string Text() const { return _pos.Text(); }

private:
    friend class BoardMech;
    friend class MechApi;
    BoardCell* Self() const { return const_cast<BoardCell*>(this); }

    BoardCell* _leftCell = nullptr;
    BoardCell* _rightCell = nullptr;
    BoardCell* _upCell = nullptr;
    BoardCell* _downCell = nullptr;
    GridCell _pos;
    std::uint16_t _index;

public:
    std::int16_t tileFixLockCount = 0;    ///< above 0 no tile may be fixed here
    std::int16_t tileMovingLockCount = 0; ///< above 0 no tile falls in or out
    std::int16_t matchingLockCount = 0;   ///< above 0 no match is found here

private:
    bool _isEnabled = false;
    bool _isOnActivePage = false;
    bool _isUnhidden = false;

public:
    Tile* fixedTile = nullptr;

    // Working fields of the mechs that resolve moves.
    GravityCell* gravityCell = nullptr;
    int lastMatchStamp = 0;
    int matchMark = 0;
    int matchMark2 = 0;
    JetCell* jetCell = nullptr;
    bool isGuidableTileReceiver = false;

    // What mechs ask each other about.
    bool boxTileRevealInProgress = false;
    bool hasParquet = false;
    bool hasHollow = false;
    bool hasJam = false;
    bool hasMegaBoostMark = false;
    int nestingCatProcessCount = 0;

private:
    std::array<void*, ELEMENT_KIND_LIMIT> _elements{};
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/rules/BoardCell.h"
#include <vector>

namespace Quillmont::Match3 {

/// A set of cells of one board. It walks in the order of insertion, but a new cell takes the place of the one removed
/// last; only Clear starts afresh. Draws depend on the order. Whoever changes it while walking meets what he changed
/// ahead of him. Once it has been full it takes no more memory.
class CellSet {
public:
    class Iterator {
    public:
        Iterator(const CellSet& set, std::size_t place) : _set(&set), _place(place) { SkipHoles(); }
        BoardCell& operator*() const { return *_set->_places[_place]; }
        Iterator& operator++() {
            ++_place;
            SkipHoles();
            return *this;
        }
        bool operator!=(std::nullptr_t) const { return _place < _set->_places.size(); }

    private:
        void SkipHoles() {
            while (_place < _set->_places.size() && !_set->_places[_place]) ++_place;
        }
        const CellSet* _set;
        std::size_t _place;
    };
    Iterator begin() const { return {*this, 0}; }
    std::nullptr_t end() const { return nullptr; }

    int Count() const { return static_cast<int>(_places.size() - _holes.size()); }
    bool IsEmpty() const { return Count() == 0; }
    bool Contains(const BoardCell& cell) const {
        const auto index = static_cast<std::size_t>(cell.Index());
        return index < _placeOfCell.size() && _placeOfCell[index] != 0;
    }
    bool Contains(const BoardCell* cell) const { return cell && Contains(*cell); }
    /// False, changing nothing, when the cell is there already.
    bool Add(BoardCell& cell);
    bool Remove(const BoardCell& cell);
    void Clear();

private:
    std::vector<BoardCell*> _places; ///< none at holes
    std::vector<std::uint16_t> _holes;
    std::vector<std::uint16_t> _placeOfCell; ///< by the cell's index; 0 when it is not in the set
};

} // namespace Quillmont::Match3

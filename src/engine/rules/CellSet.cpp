/*
 * Keeps cells in numbered places, with a table from cell index to place, so that adding, removing
 * and asking need no search.
 */
#include "engine/rules/CellSet.h"

namespace Quillmont::Match3 {

bool CellSet::Add(BoardCell& cell) {
    const auto index = static_cast<std::size_t>(cell.Index());
    if (index >= _placeOfCell.size()) _placeOfCell.resize(index + 1);
    if (_placeOfCell[index] != 0) return false;
    if (_holes.empty()) {
        _places.push_back(&cell);
        _placeOfCell[index] = static_cast<std::uint16_t>(_places.size());
    } else {
        // With A, B, C at places 1, 2, 3, removing B leaves hole 2; D then takes it, and the walk
        // gives A, D, C.
        _placeOfCell[index] = _holes.back();
        _places[_holes.back() - 1u] = &cell;
        _holes.pop_back();
    }
    return true;
}

bool CellSet::Remove(const BoardCell& cell) {
    if (!Contains(cell)) return false;
    std::uint16_t& place = _placeOfCell[static_cast<std::size_t>(cell.Index())];
    _places[place - 1u] = nullptr;
    _holes.push_back(place);
    place = 0;
    return true;
}

void CellSet::Clear() {
    // Must run before _places is emptied, for it tells which entries to zero.
    for (const BoardCell* cell : _places)
        if (cell) _placeOfCell[static_cast<std::size_t>(cell->Index())] = 0;
    _places.clear();
    _holes.clear();
}

} // namespace Quillmont::Match3

/*
 * Gives each element class its slot number in the cells and gathers neighbouring cells through the
 * links between them.
 */
#include "engine/rules/BoardCell.h"
#include "base/Error.h"

namespace Quillmont::Match3 {

namespace {

// A static inside the function exists from the first call, which matters because kinds register
// while other globals are still being set up.
std::vector<std::string>& ElementKindNames() {
    static std::vector<std::string> names;
    return names;
}

} // namespace

std::size_t NewElementKind(const std::type_info& type) {
    const std::string name = Base::TypeName(type);
    // Keeps what follows the last colon, "A::B" giving "B"; without a colon, npos + 1 wraps to 0
    // and the whole name stays.
    ElementKindNames().push_back(name.substr(name.rfind(':') + 1));
    if (ElementKindNames().size() > ELEMENT_KIND_LIMIT)
        throw Base::Error("cells have no place for one more kind of element");
    return ElementKindNames().size() - 1;
}

std::vector<std::string> BoardCell::ElementNames() const {
    std::vector<std::string> names;
    for (std::size_t kind = 0; kind < ElementKindNames().size(); ++kind)
        if (_elements[kind]) names.push_back(ElementKindNames()[kind]);
    return names;
}

BoardCell* BoardCell::GetAdjCell(GridDir dir) const {
    switch (dir) {
    case GridDir::RIGHT:
        return _rightCell;
    case GridDir::DOWN:
        return _downCell;
    case GridDir::LEFT:
        return _leftCell;
    case GridDir::UP:
        return _upCell;
    default:
        return Self();
    }
}

NearCells BoardCell::EnumerateAdjCells(bool includeSelf, bool nullAllowed) const {
    NearCells cells;
    if (includeSelf) cells.Add(Self());
    for (BoardCell* cell : {_leftCell, _rightCell, _upCell, _downCell})
        if (cell || nullAllowed) cells.Add(cell);
    return cells;
}

// Corners are reached through the upper and lower cells, so a missing one counts as two missing
// corners. With self and nulls the total is 1 + 4 + 4 = 9, exactly what NearCells holds.
NearCells BoardCell::EnumerateAroundCells(bool includeSelf, bool nullAllowed) const {
    NearCells cells = EnumerateAdjCells(includeSelf, nullAllowed);
    for (const BoardCell* row : {_upCell, _downCell})
        for (BoardCell* cell : {row ? row->_leftCell : nullptr, row ? row->_rightCell : nullptr})
            if (cell || nullAllowed) cells.Add(cell);
    return cells;
}

} // namespace Quillmont::Match3

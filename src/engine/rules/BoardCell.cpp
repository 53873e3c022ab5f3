#include "engine/rules/BoardCell.h"

namespace Quillmont::Match3 {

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

NearCells BoardCell::EnumerateAroundCells(bool includeSelf, bool nullAllowed) const {
    NearCells cells = EnumerateAdjCells(includeSelf, nullAllowed);
    for (const BoardCell* row : {_upCell, _downCell})
        for (BoardCell* cell : {row ? row->_leftCell : nullptr, row ? row->_rightCell : nullptr})
            if (cell || nullAllowed) cells.Add(cell);
    return cells;
}

} // namespace Quillmont::Match3

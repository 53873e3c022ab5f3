#pragma once
#include "engine/mechs/shared/MultiCellMech.h"

namespace Quillmont::Match3 {

/// Stands in two rows and two columns.
struct SquareObject : MultiCellObject {
    static constexpr int SIZE = 2;
    GridRect rect;
};

/// The base of mechs with square objects. HIT_COUNT is the field of the cells that says how many jets may come there.
template<class M, class E, auto SLOT, auto HIT_COUNT, class Base = OneGoalMech>
class SquareObjectMech : public MultiCellMech<M, E, SLOT, Base>, public RobotVeto<M> {
public:
    /// What reaches into the next page comes along.
    bool TestIsLeftBehind(const E& object, const GridRect& currentPageArea, const GridRect& nextPageArea) const {
        return object.rect.Intersects(currentPageArea) && !object.rect.Intersects(nextPageArea);
    }
    int JetCount(const BoardCell& cell) const { return cell.*HIT_COUNT; }

protected:
    E& AddSquareObject(const GridRect& rect) {
        E& object = this->AddObject();
        object.rect = rect;
        for (const GridCell pos : rect.Cells()) this->AddCell(object, pos, object);
        return object;
    }
    /// Spreads the hits that the object takes over its cells, so that jets come to all of them: one each, and the rest
    /// by chance, a draw a hit.
    void SpreadHits(const E& object, int count) {
        for (BoardCell* cell : object.cells) {
            if (count < 1) return;
            ++(cell->*HIT_COUNT);
            --count;
        }
        for (; count > 0; --count) ++(this->Api().Random().ChooseFromList(object.cells)->*HIT_COUNT);
    }
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/mechs/shared/HitCounts.h"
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
    /// Draws for all hits beyond the fourth.
    void SpreadHits(const E& object, int count) {
        SpreadHitCounts(object.cells, HIT_COUNT, count, this->Api().Random());
    }
};

} // namespace Quillmont::Match3

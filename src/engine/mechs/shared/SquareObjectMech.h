#pragma once
#include "engine/mechs/shared/MultiCellMech.h"

namespace Quillmont::Match3 {

/// Stands in two rows and two columns.
struct SquareObject : MultiCellObject {
    static constexpr int SIZE = 2;
    GridRect rect;
    std::array<int, SIZE * SIZE> jetCounts{}; ///< how many jets may come to each cell

    int JetCountAt(const BoardCell& cell) const { return jetCounts[IndexOf(cell)]; }
    int& JetCountAt(const BoardCell& cell) { return jetCounts[IndexOf(cell)]; }

private:
    std::size_t IndexOf(const BoardCell& cell) const { return static_cast<std::size_t>(rect.IndexOfCell(cell.Pos())); }
};

/// The base of mechs with square objects.
template<class M, class E, class Base = OneGoalMech>
class SquareObjectMech : public MultiCellMech<M, E, E, Base>, public RobotVeto<M> {
public:
    /// What reaches into the next page comes along.
    bool TestIsLeftBehind(const E& object, const GridRect& currentPageArea, const GridRect& nextPageArea) const {
        return object.rect.Intersects(currentPageArea) && !object.rect.Intersects(nextPageArea);
    }
    int JetCount(const E& object, const BoardCell& cell) const { return object.JetCountAt(cell); }

protected:
    E& AddSquareObject(const GridRect& rect) {
        E& object = this->AddObject();
        object.rect = rect;
        for (const GridCell pos : rect.Cells()) this->AddCell(object, pos, object);
        return object;
    }
    /// Spreads the hits that the object takes over its cells, so that jets come to all of them: one each, and the rest
    /// by chance, a draw a hit.
    void SpreadHits(E& object, int count) {
        for (BoardCell* cell : object.cells) {
            if (count < 1) return;
            ++object.JetCountAt(*cell);
            --count;
        }
        for (; count > 0; --count) ++object.JetCountAt(*this->Api().Random().ChooseFromList(object.cells));
    }
};

} // namespace Quillmont::Match3

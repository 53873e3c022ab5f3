/*
 * Places rulers on the board, frees their cells one by one as they roll up, and removes them when
 * one cell is left. The base class takes the hits and times the steps; it calls FreeCell after
 * each step and OnRollStopped when the roll ends.
 */
#include "engine/mechs/blockers/RulerMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/blockers/RollingLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind RULER_MECH = MechKindOf<RulerMech>;

void RulerMech::Load(Level& level) {
    for (const RollingLevelMech::Object& data : level.GetMech<RollingLevelMech>(ID).objects) {
        Ruler& ruler = AddObject(data.length);
        ruler.variation = data.variation;
        LayOut(ruler, data.headPos, data.headDir);
        // LayOut adds the cells from the head on; this puts them in board order instead, so the
        // front cell need not be the head.
        std::ranges::sort(ruler.cells, {}, &BoardCell::Index);
    }
}

/// The last cell goes without a hit.
int RulerMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    int stepCount = 0;
    // A ruler of 4 cells adds 3 steps, one for each FreeCell. RemoveObject adds none.
    for (const Ruler* ruler : Objects()) stepCount += ruler->Length() - 1;
    if (_goal.AsksForAll(static_cast<int>(Objects().size()))) _goal.StartFineCount(stepCount);
    return LevelLoadingResultCode::OK;
}

void RulerMech::FreeCell(Ruler& ruler, BoardCell& cell) {
    if (listener) listener->OnReducingStepDone(ruler);
    cell.Clear<Ruler>();
    Api().OnCellTileSlotUnoccupied(cell);
    _goal.AddSteps(1);
}

void RulerMech::OnRollStopped(Ruler& ruler) {
    if (ruler.Length() == 1) RemoveObject(ruler);
    else if (listener) listener->OnReducingStopped(ruler);
}

void RulerMech::RemoveObject(Ruler& ruler) {
    constexpr int CELL_LOCK_TIME = 100;
    // With a single cell left, the front one is the head in whatever order the cells were sorted.
    BoardCell& cell = *ruler.cells.front();
    LeaveList(ruler);
    if (listener) listener->OnRemoved(ruler);
    cell.Clear<Ruler>();
    Api().AddTemporaryCellLock(cell, CELL_LOCK_TIME);
    _goal.AddOne();
    Api().OnCellTileSlotUnoccupied(cell);
}

} // namespace Quillmont::Match3

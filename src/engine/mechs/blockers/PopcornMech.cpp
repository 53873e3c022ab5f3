/*
 * Takes a hit-out popcorn off its cell and, after a delay, hits the cells around it and the edges
 * between them. RemoveElement locks the area, empties the cell and books the goal at once, then
 * schedules Blow. Blow sends one strong wave through the area, between the start and done events
 * of the process that it shares with every other burst.
 */
#include "engine/mechs/blockers/PopcornMech.h"

namespace Quillmont::Match3 {

extern const MechKind POPCORN_MECH = MechKindOf<PopcornMech>;

void PopcornMech::RemoveElement(Popcorn& popcorn) {
    constexpr int BLOW_DELAY = 500, BLOW_AREA_LOCK_TIME = 1000;
    BoardCell& cell = *popcorn.cell;
    // The locks last 1000 and the blow comes after 500, so the area is still locked when Blow
    // runs.
    for (BoardCell* near : cell.EnumerateAroundCells(true)) Api().AddTemporaryCellLock(*near, BLOW_AREA_LOCK_TIME);
    TakeOutOfCell(popcorn);
    Api().OnGravityRouteAffected(cell);
    Api().OnFixTilesInCellAffected(cell);
    // Only the cell is captured, since the popcorn has left it by then.
    Api().ScheduleAction(BLOW_DELAY, [this, &cell] { Blow(cell); });
    _goal.AddOne();
    _goal.AddSteps(popcorn.level);
    if (listener) listener->OnDestroyed(popcorn);
}

void PopcornMech::Blow(BoardCell& cell) {
    _blowProcess.originCell = &cell;
    ParquetCarryProcessStartEvent(_blowProcess);
    HitWave wave(EHitStrength::Strong, 0, Api().HitMech().GenerateHitSourceId());
    for (BoardCell* near : cell.EnumerateAroundCells(true)) {
        Api().HitMech().HitCell(*near, wave);
        // A cell may stop the wave; without this the remaining cells would be handed a stopped
        // one.
        wave.UnStop();
        CellHitMadeFromParquetCarryProcessEvent(_blowProcess, *near);
    }
    const auto hitEdge = [&](BoardCell* from, BoardCell* to) {
        if (from && to && from->IsEnabled() && to->IsEnabled()) Api().HitMech().HitCellEdge(*from, *to, wave, 0);
    };
    BoardCell *up = cell.UpCell(), *down = cell.DownCell(), *left = cell.LeftCell(), *right = cell.RightCell();
    for (BoardCell* near : {up, down, left, right}) hitEdge(&cell, near);
    // With the four edges of the centre these eight make the 12 inner edges of a 3 by 3 block,
    // each hit once.
    for (BoardCell* near : {up, down})
        if (near) {
            hitEdge(near, near->LeftCell());
            hitEdge(near, near->RightCell());
        }
    for (BoardCell* near : {left, right})
        if (near) {
            hitEdge(near, near->UpCell());
            hitEdge(near, near->DownCell());
        }
    ParquetCarryProcessDoneEvent(_blowProcess);
}

} // namespace Quillmont::Match3

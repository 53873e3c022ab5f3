/*
 * Bursts a sack in two steps: RemoveElement frees the cell and counts the goal at once, and
 * SpawnGrass grows grass around it a little later. From loading until the last sack's grass has
 * been spawned, a lock is held on the grass goals.
 */
#include "engine/mechs/blockers/GrassSackMech.h"
#include "engine/mechs/covers/GrassMech.h"

namespace Quillmont::Match3 {

extern const MechKind GRASS_SACK_MECH = MechKindOf<GrassSackMech>;

void GrassSackMech::Load(Level& level) {
    SolidElementMech::Load(level);
    _grassMech = Api().FindMech<GrassMech>();
}

int GrassSackMech::TryPostLoad(Level& level) {
    if (!_grassMech || !Api().GoalMech().FindRoundGoal(*_grassMech, 0))
        return LevelLoadingResultCode::GRASS_GOAL_NOT_FOUND;
    if (!Elements().empty()) Api().GoalMech().AddGoalsLock(MechId::GRASS);
    return SolidElementMech::TryPostLoad(level);
}

void GrassSackMech::RemoveElement(GrassSack& sack) {
    constexpr int CELL_LOCK_TIME = 500, GRASS_DELAY = 300;
    BoardCell& cell = *sack.cell;
    if (listener) listener->OnDestroyed(sack);
    Api().AddTemporaryCellLock(cell, CELL_LOCK_TIME);
    TakeOutOfCell(sack);
    _goal.AddOne();
    _goal.AddSteps(sack.level);
    Api().OnCellTileSlotUnoccupied(cell);
    // Whether this was the last sack is settled now, not after the delay; otherwise two sacks
    // bursting within 300 of each other would both unlock.
    Api().ScheduleAction(GRASS_DELAY, [this, &cell, isLast = Elements().empty()] { SpawnGrass(cell, isLast); });
}

void GrassSackMech::SpawnGrass(const BoardCell& cell, bool isLast) {
    for (BoardCell* near : cell.EnumerateAroundCells(true)) _grassMech->TrySpawnMaxLevelElementAtCell(near);
    if (isLast) Api().GoalMech().RemoveGoalsLock(MechId::GRASS);
}

} // namespace Quillmont::Match3

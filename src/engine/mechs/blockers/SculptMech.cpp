/*
 * Loads sculptures with their looks, accepts only a main goal that asks for all of them, and
 * clears the cell when one is removed.
 */
#include "engine/mechs/blockers/SculptMech.h"

namespace Quillmont::Match3 {

extern const MechKind SCULPT_MECH = MechKindOf<SculptMech>;

void SculptMech::Load(Level& level) {
    constexpr int SCULPT_VARIATION_COUNT = 4;
    // A variation of 0 leaves the look to chance; a random number is drawn for those elements
    // only.
    for (const auto& [pos, sculptLevel, variation] : level.GetMech<CellElementLevelMech>(ID).elements)
        AddElement(pos, sculptLevel).variation =
            variation != 0 ? variation : Api().Random().GetInt(1, SCULPT_VARIATION_COUNT);
}

int SculptMech::TryPostLoad(Level& level) {
    // The base goes first because it prepares the goal. A wrong goal mode then overrides its
    // result.
    const int result = SolidElementMech::TryPostLoad(level);
    if (MainGoal() && MainGoal()->Mode() != EGoalMode::All)
        return LevelLoadingResultCode::SCULPT_GOAL_REQUIRES_ALL_MODE;
    return result;
}

/// While the goal is open the sculpture flies to it, and leaves its cell sooner.
void SculptMech::RemoveElement(Sculpt& sculpt) {
    constexpr int CELL_LOCK_TIME = 600, CELL_LOCK_TIME_FOR_GOAL = 350;
    // Asked before AddOne, so the sculpture that completes the goal still gets the shorter lock.
    Api().AddTemporaryCellLock(*sculpt.cell, _goal.IsDone() ? CELL_LOCK_TIME : CELL_LOCK_TIME_FOR_GOAL);
    TakeOutOfCell(sculpt);
    if (listener) listener->OnDestroyed(sculpt);
    _goal.AddOne();
    _goal.AddSteps(sculpt.level);
    Api().OnCellTileSlotUnoccupied(*sculpt.cell);
}

} // namespace Quillmont::Match3

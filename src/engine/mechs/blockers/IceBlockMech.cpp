/*
 * Takes a broken ice block out of its cell and counts it, then has gravity and the tiles there
 * worked out anew, which must wait until the block is gone.
 */
#include "engine/mechs/blockers/IceBlockMech.h"

namespace Quillmont::Match3 {

extern const MechKind ICE_BLOCK_MECH = MechKindOf<IceBlockMech>;

void IceBlockMech::RemoveElement(IceBlockElement& element) {
    constexpr int CELL_LOCK_TIME = 400;
    BoardCell& cell = *element.cell;
    Api().AddTemporaryCellLock(cell, CELL_LOCK_TIME);
    TakeOutOfCell(element);
    if (listener) listener->OnDestroyed(element);
    _goal.AddOne();
    _goal.AddSteps(element.level);
    Api().OnGravityRouteAffected(cell);
    Api().OnFixTilesInCellAffected(cell);
    UpdateGravityAround(cell);
}

} // namespace Quillmont::Match3

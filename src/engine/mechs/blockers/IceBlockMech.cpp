#include "engine/mechs/blockers/IceBlockMech.h"

namespace Quillmont::Match3 {

extern const MechKind ICE_BLOCK_MECH = MechKindOf<IceBlockMech>;

void IceBlockMech::ReactOnElementHit(IceBlockElement& element, const Hit& hit) {
    if (!hit.IsStrong()) return;
    --element.level;
    _goal.AddSteps(1);
    if (element.level > 0) {
        if (listener) listener->OnIceBlockElementLevelChanged(element);
        return;
    }
    RemoveElement(element);
    Api().MatchMech().RecheckMatchAtCell(*element.cell);
}

void IceBlockMech::RemoveElement(IceBlockElement& element) {
    constexpr int CELL_LOCK_TIME = 400;
    BoardCell& cell = *element.cell;
    Api().AddTemporaryCellLock(cell, CELL_LOCK_TIME);
    TakeOutOfCell(element);
    if (listener) listener->OnIceBlockElementDestroyed(element);
    _goal.AddOne();
    _goal.AddSteps(element.level);
    Api().OnGravityRouteAffected(cell);
    Api().OnFixTilesInCellAffected(cell);
    UpdateGravityAround(cell);
}

} // namespace Quillmont::Match3

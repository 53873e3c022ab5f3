/*
 * Writes the marks that a jet's choice weighs into the cells and remembers the shortest wait it is
 * told of.
 */
#include "engine/mechs/boosts/JetHitCellMarker.h"

namespace Quillmont::Match3 {

void JetHitCellMarker::Reset(const IParquetCarryProcess* parquetCarryProcess) {
    _parquetCarryProcess = parquetCarryProcess;
    _timeout = 0;
    _extraPriority = 0;
    // A marker without a separate one for search refers to itself; the test stops endless
    // recursion.
    if (&_markerForSearch != this) _markerForSearch.Reset(parquetCarryProcess);
}

void JetHitCellMarker::MarkHitCell(BoardCell* cell, int hitCount) {
    if (!cell || !cell->IsEnabled() || !cell->IsOnActivePage()) return;
    JetCell& jetCell = *cell->jetCell;
    // With an extra priority of 2 one call adds 3.
    jetCell.*_counter += _extraPriority + 1;
    jetCell.hitCount = std::max({jetCell.hitCount, hitCount, 1});
}

void JetHitCellMarker::AddTimeout(int timeout) {
    if (timeout >= 1 && (_timeout == 0 || timeout < _timeout)) _timeout = timeout;
}

} // namespace Quillmont::Match3

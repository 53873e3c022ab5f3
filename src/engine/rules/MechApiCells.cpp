/*
 * Keeps count of cell locks and spreads the news when a lock, an occupied slot or a gravity route
 * changes. Locks are plain counters, so several holders can stack up, and reactions start when the
 * last one lets go. Questions about a cell are answered from its own state and by mechs that can
 * each refuse. Reactions may lock the same cell again, so the order of calls matters.
 */
#include "base/Error.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/rules/MechApi.h"

/// Cells: their locks, what stands in them, and whom to tell when that changes.
namespace Quillmont::Match3 {

void MechApi::LogLock(const BoardCell& cell) const {
    // The stack trace tells which caller changed the lock, which the two counts alone can't show.
    Base::Log::Info(Base::Format("{0}ms {1} tile fix locks: {2}, tile moving locks: {3}\n{4}", LevelRoundPassedTime(),
                                 cell.Text(), cell.tileFixLockCount, cell.tileMovingLockCount,
                                 Base::CurrentStackTrace()));
}

void MechApi::RemoveTileFixLockFromCell(BoardCell& cell) {
    // Needs a lock to be held, as nothing stops the count from going below zero. From 2 to 1 no
    // mech is told; from 1 to 0 the cell is reported as open for fixing.
    --cell.tileFixLockCount;
    NoteLock(cell);
    if (cell.tileFixLockCount == 0) OnFixTilesInCellAffected(cell);
}

void MechApi::RemoveTileMovingLockFromCell(BoardCell& cell) {
    --cell.tileMovingLockCount;
    NoteLock(cell);
    if (cell.tileMovingLockCount == 0) {
        _gravityMech->ReactOnMovingToCellAffected(cell);
        // The reaction before this one may have locked the cell again, so the count is read anew
        // here and before each mech in the loop.
        if (cell.tileMovingLockCount == 0) _gravityMech->ReactOnMovingFromCellAffected(cell);
        for (IMoveTilesAtCellPossibilityReactMech* mech : _moveTilesAtCellPossibilityReactMechs) {
            if (cell.tileMovingLockCount > 0) break;
            mech->ReactOnTileMovingAtCellAffected(cell);
        }
    }
    // This second round runs whatever the count is, so these mechs hear of each removed lock and
    // not just the last.
    for (IMoveTilesAtCellPossibilityReactMech* mech : _moveTilesAtCellPossibilityReactMechs)
        mech->ReactOnTileMovingAtCellAffectedEx(cell);
}

void MechApi::RemoveCellLock(BoardCell& cell) {
    RemoveTileFixLockFromCell(cell);
    RemoveTileMovingLockFromCell(cell);
}

void MechApi::AddTemporaryCellLock(BoardCell& cell, int delay) {
    AddCellLock(cell);
    // The cell is captured by reference and must still exist when the action runs. Each call adds
    // its own lock and its own removal, so overlapping delays keep the cell locked until the last
    // has passed.
    ScheduleAction(delay, [this, &cell] { RemoveCellLock(cell); });
}

void MechApi::RemoveTileMovingLock(Tile& tile, bool silentMode) {
    // Silent mode still lowers the count; it just leaves gravity untold.
    if (--tile.movingLockCount == 0 && !silentMode) _gravityMech->ReactOnTileMovingAffected(tile);
}

ICellTileSlotOccupyMech* MechApi::FindCellTileSlotOccupier(const BoardCell& cell) const {
    for (ICellTileSlotOccupyMech* mech : _cellTileSlotOccupyMechs)
        if (mech->OccupiesCellTileSlot(cell)) return mech;
    return nullptr;
}

bool MechApi::AllowsFixTilesInCell(const BoardCell& cell, bool ignoreTempLocks, bool ignoreCurrentFixedTile) const {
    if (!cell.IsEnabled() || (cell.fixedTile && !ignoreCurrentFixedTile)) return false;
    // The ignore flags lift just the lock check and the fixed tile check. A disabled cell, an
    // occupied slot or a mech that refuses still gives false.
    if (cell.tileFixLockCount > 0 && !ignoreTempLocks) return false;
    return !TestCellTileSlotOccupied(cell) && std::ranges::all_of(_fixTilesInCellAffectMechs, [&](auto* mech) {
        return mech->AllowsFixTilesInCell(cell);
    });
}

bool MechApi::IsTileSpawnOrReplaceAllowedAtCell(const BoardCell* cell) const {
    return cell && cell->IsEnabled() && !TestCellTileSlotOccupied(*cell) &&
           std::ranges::all_of(_tileSpawnOrReplaceAffectMechs,
                               [cell](auto* mech) { return mech->AllowsTileSpawnOrReplaceAtCell(*cell); });
}

bool MechApi::TestActivityAllowedAtCell(const BoardCell& cell) const {
    return std::ranges::all_of(_activityAffectMechs, [&](auto* mech) { return mech->AllowsActivityAtCell(cell); });
}

void MechApi::OnFixTilesInCellAffected(BoardCell& cell) {
    for (IFixTilesInCellPossibilityReactMech* mech : _fixTilesInCellPossibilityReactMechs)
        mech->ReactOnFixTilesInCellAffected(cell);
}

void MechApi::OnCellTileSlotOccupied(BoardCell& cell) {
    // Held in a local because the span passed on is a mere view and needs the cells to live
    // through the call.
    const NearCells cells = cell.EnumerateAroundCells(true);
    UpdateAllMechsForCells({cells.begin(), cells.end()});
}

void MechApi::OnCellTileSlotUnoccupied(BoardCell& cell) {
    BoardCell* const cells[] = {&cell};
    OnCellTileSlotsUnoccupied(cells);
}

void MechApi::OnCellTileSlotsUnoccupied(std::span<BoardCell* const> cells) {
    // Routes are brought up to date first, so that mechs told next about the free cells, and the
    // neighbours after them, work with the new ones.
    OnGravityRouteAffected(cells);
    for (BoardCell* cell : cells) OnFixTilesInCellAffected(*cell);
    for (BoardCell* cell : cells)
        for (BoardCell* neighbour : cell->EnumerateAdjCells()) _gravityMech->UpdateStateInCell(*neighbour);
}

void MechApi::OnGravityRouteAffected(BoardCell& cell) {
    BoardCell* const cells[] = {&cell};
    OnGravityRouteAffected(cells);
}

void MechApi::OnGravityRouteAffected(std::span<BoardCell* const> cells) {
    for (BoardCell* cell : cells) {
        if (_pipeMech) _pipeMech->OnGravityRouteAffected(*cell);
        _gravityMech->ResolveRoutesForCell(*cell);
    }
    // Reactions wait until the routes of all given cells are resolved; in a single loop the first
    // cell would react while later ones still had old routes.
    for (BoardCell* cell : cells) _gravityMech->ReactOnMovingFromCellAffected(*cell);
    for (BoardCell* cell : cells) _gravityMech->ReactOnMovingToCellAffected(*cell);
}

void MechApi::UpdateStateForCell(BoardCell& cell) {
    for (IStateInCellUpdatableMech* mech : _stateInCellUpdatableMechs) mech->UpdateStateInCell(cell);
}

/// Gravity is one of the mechs that update their state, and is asked once more after all of them.
void MechApi::UpdateAllMechsForCells(std::span<BoardCell* const> cells, bool gravityOnly) {
    if (!gravityOnly)
        for (BoardCell* cell : cells) UpdateStateForCell(*cell);
    for (BoardCell* cell : cells) _gravityMech->UpdateStateInCell(*cell);
}

} // namespace Quillmont::Match3

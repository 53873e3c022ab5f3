/*
 * Sets boost tiles off, whether by a hit, a double tap or a swap, and keeps the list of those
 * alive. All ways lead to TriggerTile, which borrows effect options, kills the tile and starts the
 * effect. A swap takes longer: OnSwapProcessDone settles both tiles and locks the target cell, and
 * UnlockCellAndTriggerTile sets the boost off after a short delay. Only the player's actions spend
 * a turn.
 */
#include "engine/mechs/boosts/BaseBoostTileMech.h"
#include "engine/mechs/boosts/BoostTileGoalMech.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {
namespace {

constexpr int SWAPPED_TILE_TRIGGER_DELAY = 100;
constexpr int TRIGGERED_TILE_CELL_LOCK_TIME = 50;

} // namespace

void BoostEffectOptions::Init(GridCell newEpicenterPos, const IParquetCarryProcess* newParentParquetCarryProcess) {
    epicenterPos = newEpicenterPos;
    parentParquetCarryProcess = newParentParquetCarryProcess;
    // Options come from a pool, and TriggerTile leaves this true on those it has used.
    includeEpicenterInProcess = false;
}

// May be null, so KillTile checks it before reporting to the goal.
void BaseBoostTileMech::Load(Level&) { _boostTileGoalMech = Api().FindMech<BoostTileGoalMech>(); }

// --- Setting off

void BaseBoostTileMech::TriggerTile(Tile& tile, const IParquetCarryProcess* parentParquetCarryProcess) {
    // The tile must belong to this mech, as GetEffectOptions returns null for others. The options
    // take their position from the tile, so they are fetched before it is killed.
    BoostEffectOptions& options = *GetEffectOptions(tile, parentParquetCarryProcess);
    if (tile.fixedCell) Api().AddTemporaryCellLock(*tile.fixedCell, TRIGGERED_TILE_CELL_LOCK_TIME);
    KillTile(tile);
    // Has to follow Init, which clears it.
    options.includeEpicenterInProcess = true;
    TriggerBoostEffect(options);
}

void BaseBoostTileMech::KillTile(Tile& tile) {
    // OnBeforeTileKill drops a dying tile from the list, so a repeated kill ends here and the goal
    // counts it once.
    if (std::ranges::find(_tiles, &tile) == _tiles.end()) return;
    Api().KillTile(tile);
    if (_boostTileGoalMech) _boostTileGoalMech->OnGoalActionDone(Id());
}

void BaseBoostTileMech::TryKillTile(Tile& tile) {
    if (IsOwn(&tile)) KillTile(tile);
}

void BaseBoostTileMech::TryTriggerTile(Tile& tile) {
    if (IsOwn(&tile)) TriggerTile(tile, nullptr);
}

void BaseBoostTileMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsStrong() && !hit.IsHypo()) TriggerTile(tile, nullptr);
}

void BaseBoostTileMech::ReactOnHitWithCellLock(Tile& tile, Hit& hit, int cellLockTime) {
    if (!hit.IsStrong() || hit.IsHypo()) return;
    BoardCell* cell = Api().GetBoardCell(tile.NearestGridCell());
    // A tile that is over no cell of the board ignores the hit.
    if (!cell) return;
    Api().AddTemporaryCellLock(*cell, cellLockTime);
    TriggerTile(tile, nullptr);
}

void BaseBoostTileMech::OnBeforeTileKill(Tile& tile, bool) {
    if (IsOwn(&tile)) std::erase(_tiles, &tile);
}

void BaseBoostTileMech::MarkJetHitCellsForOwnTileRemovalFromCell(IJetHitCellMarker& marker, Tile& tile) {
    if (tile.fixedCell) Api().HitMech().MarkJetHitCellsForOwnTileHitReactionInCell(marker, *tile.fixedCell, 1, 0, 0);
}

// --- By the player

void BaseBoostTileMech::SpendTurn(int boostTileId) { Api().TurnMech().SpendTurn(TurnAction(boostTileId)); }

bool BaseBoostTileMech::TryPerformBoostTriggerAction(BoardCell& cell) {
    if (!IsOwn(cell.fixedTile)) return false;
    // Read before the trigger, which kills the tile.
    const int tileId = cell.fixedTile->Id();
    TriggerTile(*cell.fixedTile, nullptr);
    SpendTurn(tileId);
    return true;
}

bool BaseBoostTileMech::TryPerformNearbyPosAction(BoardCell& from, BoardCell& to) {
    if (!IsOwn(from.fixedTile) && !IsOwn(to.fixedTile)) return false;
    // When both tiles are boosts of this mech, the one in the from cell counts as the boost and
    // the other is merely swapped. The callbacks hold this reference while later swaps are added,
    // which a deque allows: adding at its end moves no element.
    BoostSwapProcess& boostSwap = _boostSwapProcesses.emplace_back(from, to, IsOwn(from.fixedTile) ? from : to);
    ParquetCarryProcessStartEvent.Raise(boostSwap);
    Api().SwapMech().StartProcessWithFixedTiles(
        from, to, [this, &boostSwap](SwapProcess& swap) { OnSwapProcessDone(boostSwap, swap); },
        ISwapMech::DEFAULT_DURATION);
    return true;
}

void BaseBoostTileMech::OnSwapProcessDone(BoostSwapProcess& boostSwap, SwapProcess& swap) {
    Tile* boostTile = boostSwap.GetBoostTile(swap);
    // Without a boost tile no turn is spent and no lock is set; the other tile is still put in its
    // new cell, and the process ends at once.
    if (boostTile) {
        // UnlockCellAndTriggerTile takes this lock off again, even if the boost tile is gone by
        // then.
        Api().AddCellLock(boostSwap.GetInitialOtherCell());
        SpendTurn(boostTile->Id());
        CellHitMadeFromParquetCarryProcessEvent.Raise(boostSwap, boostSwap.GetInitialOtherCell());
    }
    boostSwap.boostTile = boostTile;
    if (Tile* otherTile = boostSwap.GetOtherTile(swap)) Api().FixTileInCell(*otherTile, boostSwap.initialBoostCell);
    if (!boostTile) return FinalizeBoostSwapProcess(boostSwap);
    // The other tile may have set off what reaches the boost tile.
    if (Tile* alive = boostSwap.boostTile.Get()) {
        Api().FixTileInCell(*alive, boostSwap.GetInitialOtherCell());
        // Keeps hits from setting the tile off during the delay, ahead of its own trigger.
        Api().HitMech().AddTileHitLock(*alive);
    }
    Api().ScheduleAction(SWAPPED_TILE_TRIGGER_DELAY, [this, &boostSwap] { UnlockCellAndTriggerTile(boostSwap); });
}

void BaseBoostTileMech::UnlockCellAndTriggerTile(BoostSwapProcess& boostSwap) {
    if (Tile* boostTile = boostSwap.boostTile.Get()) {
        Api().HitMech().RemoveTileHitLock(*boostTile);
        // The swap goes along as the parent process, so that the effect can tell where it came
        // from. The cell lock is lifted only afterwards.
        TriggerTile(*boostTile, &boostSwap);
    }
    Api().RemoveCellLock(boostSwap.GetInitialOtherCell());
    FinalizeBoostSwapProcess(boostSwap);
}

// --- Snapshots

void BaseBoostTileMech::KeepState(StateKeeper& keeper) { keeper.Keep(_tiles); }

} // namespace Quillmont::Match3

/*
 * Runs the two combos of a colour bomb as chains of delayed actions. With a second colour bomb, a
 * wave spreads from ToCell in diamond rings until a ring finds nothing to hit. With another boost
 * tile, tiles of the most common colour are locked as targets, boost tiles take their place as the
 * projectiles arrive, and these are then triggered in turn. Both combos hold their cell locks
 * until the final step. The second keeps its tiles as TileRef across delays, because they may die
 * in between.
 */
#include "engine/mechs/boosts/ColorBombCombos.h"
#include "engine/mechs/boosts/JetMech.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

// --- Two colour bombs

void DoubleColorBombComboProcess::PerformStart() {
    _hitWave = HitWave();
    const auto cells = Api().EnabledBoardCells();
    // The list is kept because the last step must unlock exactly these cells, even if other cells
    // are enabled by then.
    _lockedCells.assign(cells.begin(), cells.end());
    Api().AddCellsLock(_lockedCells);
    if (Listener()) Listener()->OnBlowProcessStarted(*this);
    KillBoostTile(FromCell().fixedTile);
    KillBoostTile(ToCell().fixedTile);
    Api().ScheduleAction(M3Diff::DOUBLE_COLOR_BOMB_COMBO_PROCESS_START_DELAY, [this] { PerformFirstStep(); });
}

void DoubleColorBombComboProcess::PerformCellHit(BoardCell& cell) {
    if (Listener()) Listener()->OnCellHint(cell);
    TellCellHit(cell);
    Api().HitMech().HitCell(cell, _hitWave);
    _hitWave.UnStop();
}

void DoubleColorBombComboProcess::PerformFirstStep() {
    constexpr int STEP_DELAY = 24;
    _waveRadius = 0;
    PerformCellHit(ToCell());
    Api().ScheduleAction(STEP_DELAY, [this] { PerformAnotherStep(); });
}

void DoubleColorBombComboProcess::PerformAnotherStep() {
    constexpr int STEP_DELAY = 24, FINISH_DELAY = 400;
    const int r = ++_waveRadius;
    bool hasHit = HitRingEdges();
    // A ring is the 4r cells whose row and column distances add up to r. For r = 2, i = 0 gives
    // (-2, 0), (0, 2), (2, 0), (0, -2) and i = 1 gives (-1, 1), (1, 1), (1, -1), (-1, -1).
    for (int i = 0; i < r; ++i)
        for (const GridVector offset : {GridVector{-r + i, i}, {i, r - i}, {r - i, -i}, {-i, -r + i}})
            hasHit |= TryHitCell(offset);
    // One cell or edge on the active page is enough to go on, so the wave passes over gaps in the
    // board and ends at the first ring that has none.
    if (hasHit) Api().ScheduleAction(STEP_DELAY, [this] { PerformAnotherStep(); });
    else Api().ScheduleAction(FINISH_DELAY, [this] { PerformLastStep(); });
}

/// From the ring before to this one: up and down, left and right, on one side of the axes and then on the other.
bool DoubleColorBombComboProcess::HitRingEdges() {
    const int r = _waveRadius;
    bool hasHit = false;
    // Near offsets lie r - 1 from the centre and far ones r. For r = 2 and k = 1 the first edge
    // runs from (0, -1) to (-1, -1).
    for (int k = 0; k < r; ++k) {
        hasHit |= TryHitEdge({-r + 1 + k, -k}, {-r + k, -k});
        hasHit |= TryHitEdge({r - 1 - k, -k}, {r - k, -k});
        hasHit |= TryHitEdge({-k, -r + 1 + k}, {-k, -r + k});
        hasHit |= TryHitEdge({-k, r - 1 - k}, {-k, r - k});
        // At k = 0 both sides fall on the axis, so the edges below would repeat the four above.
        if (k == 0) continue;
        hasHit |= TryHitEdge({-r + 1 + k, k}, {-r + k, k});
        hasHit |= TryHitEdge({r - 1 - k, k}, {r - k, k});
        hasHit |= TryHitEdge({k, -r + 1 + k}, {k, -r + k});
        hasHit |= TryHitEdge({k, r - 1 - k}, {k, r - k});
    }
    return hasHit;
}

bool DoubleColorBombComboProcess::TryHitEdge(GridVector nearOffset, GridVector farOffset) {
    BoardCell *nearCell = Api().GetBoardCell(ToCell().Pos() + nearOffset),
              *farCell = Api().GetBoardCell(ToCell().Pos() + farOffset);
    if (!nearCell || !farCell || !farCell->IsOnActivePage()) return false;
    Api().HitMech().HitCellEdge(*nearCell, *farCell, _hitWave, 0);
    _hitWave.UnStop();
    // True says that there was an edge to hit, not that the hit had an effect.
    return true;
}

bool DoubleColorBombComboProcess::TryHitCell(GridVector offset) {
    BoardCell* cell = Api().GetBoardCell(ToCell().Pos() + offset);
    if (!cell || !cell->IsOnActivePage()) return false;
    PerformCellHit(*cell);
    return true;
}

void DoubleColorBombComboProcess::PerformLastStep() {
    Api().RemoveCellsLock(_lockedCells);
    SetIsDone();
}

// --- A colour bomb and another boost tile

void ColorBombAndBoostTileComboProcess::PerformStart() {
    constexpr int MIN_DELAY_BEFORE_PROJECTILES_LAUNCH = 1870;
    Tile* colorBombTile = SelectTileFromStartCells(MechId::COLOR_BOMB);
    Tile* boostTile = SelectAnotherTileFromStartCells(colorBombTile);
    _colorBombTile = colorBombTile;
    _boostTile = boostTile;
    _boostTileMech = boostTile->BoostMech();
    _hitWave = HitWave();
    // Holds hits off the partner tile until PreFinish, which removes this lock just before the
    // kill.
    Api().HitMech().AddTileHitLock(*boostTile);
    Prepare();
    if (Listener()) Listener()->OnBombAndBoostTileProcessStarted(*this);
    // The answer is not used: the launch is left to the delay below or to a later
    // OnSomeTileFixedInCell.
    _targets.TestAllTilesFixed();
    Api().ScheduleAction(MIN_DELAY_BEFORE_PROJECTILES_LAUNCH, [this] {
        if (_targets.OnMinDelayDone()) StartProjectilesLaunching();
    });
}

/// From now on the targets neither fall, nor match, nor take hits.
void ColorBombAndBoostTileComboProcess::Prepare() {
    _targets.Load(Api(), Api().GetMostCommonTileColorIdOnBoard());
    for (Tile* tile : _targets.Tiles()) {
        Api().AddTileMovingLock(*tile);
        Api().AddTileColorLock(*tile);
        Api().HitMech().AddTileHitLock(*tile);
    }
    _targets.Shuffle();
    // This appends, so the list must start empty, which Release sees to. Finish unlocks all of
    // these cells, also those whose tile was dropped or has died.
    for (Tile* tile : _targets.Tiles()) _lockedCells.push_back(Api().GetNearestToTileCell(*tile));
    Api().AddCellsLock(_lockedCells);
}

void ColorBombAndBoostTileComboProcess::OnSomeTileFixedInCell() {
    if (_targets.TestAllTilesFixed()) StartProjectilesLaunching();
}

void ColorBombAndBoostTileComboProcess::OnBeforeTileKill(const Tile& tile) {
    // The dying tile may be the last one that the launch waits for, so the test runs again without
    // it.
    _targets.Forget(tile);
    OnSomeTileFixedInCell();
}

void ColorBombAndBoostTileComboProcess::StartProjectilesLaunching() {
    constexpr int AFTER_LAST_HIT_DELAY = 700;
    // A dropped tile gets no projectile and so never reaches HitTarget; its three locks from
    // Prepare must come off here.
    _targets.DropHiddenTiles([this](Tile& tile) {
        Api().HitMech().RemoveTileHitLock(tile);
        Api().RemoveTileColorLock(tile);
        Api().RemoveTileMovingLock(tile);
    });
    const bool hasTargets = !_targets.Tiles().empty();
    const auto times = _targets.LaunchProjectiles(ToCell(), [this](Tile& tile, int startDelay, int flyDuration) {
        if (Listener())
            Listener()->OnColorBombAndBoostTileProcessProjectileStart(tile, startDelay, flyDuration, ToCell());
        Api().ScheduleAction(startDelay + flyDuration, [this, target = TileRef(tile)] {
            if (Tile* alive = target.Get()) HitTarget(*alive);
        });
    });
    Api().ScheduleAction(times.last + (hasTargets ? AFTER_LAST_HIT_DELAY : 0), [this] { TriggerBoosts(); });
}

void ColorBombAndBoostTileComboProcess::HitTarget(Tile& target) {
    // The locks go first, or the target would still be closed to the hit below.
    Api().HitMech().RemoveTileHitLock(target);
    Api().RemoveTileMovingLock(target, true);
    Api().RemoveTileColorLock(target);
    Tile* newTile = nullptr;
    if (BoardCell* cell = target.fixedCell) {
        newTile = TrySpawnBoostTile(*cell);
        TellCellHit(*cell);
        // Under a new boost tile, a protecting mech can refuse the hit on the cell, and then only
        // the target is killed. If no boost tile was made, the cell is hit without asking.
        if (!newTile || TestAllowPostComboHitToBoostCell(*cell)) {
            Api().HitMech().HitCell(*cell, _hitWave);
            _hitWave.UnStop();
        } else Api().KillTile(target, true);
    } else {
        // A target that is not fixed in a cell is replaced only if its nearest cell holds no fixed
        // tile. It is killed in either case.
        Api().RefreshTilePos(target);
        cell = Api().GetBoardCell(target.NearestGridCell());
        if (cell && !cell->fixedTile) newTile = TrySpawnBoostTile(*cell);
        Api().KillTile(target, true);
    }
    if (newTile && Listener()) Listener()->OnGeneratedBoostTile(*newTile);
}

Tile* ColorBombAndBoostTileComboProcess::TrySpawnBoostTile(BoardCell& cell) {
    if (!Api().IsTileSpawnOrReplaceAllowedAtCell(&cell)) return nullptr;
    Tile& tile = _boostTileMech->CreateTile();
    if (tile.ParentMechId() == MechId::JET) static_cast<JetTile&>(tile).createdByColorBombCombo = true;
    Api().SpawnMech().StartSpawnProcess(tile, cell);
    // Puts the cell into TransformTargets, so that TestAllowsTileHit shields the new tile from the
    // hit that follows in HitTarget.
    AddInvolvedCell(cell);
    return &tile;
}

/// The new boost tiles wait for their turn.
bool ColorBombAndBoostTileComboProcess::TestAllowsTileHit(const Tile& tile) const {
    const auto cells = TransformTargets();
    return !tile.BoostMech() || std::ranges::find(cells, Api().GetNearestToTileCell(tile)) == cells.end();
}

void ColorBombAndBoostTileComboProcess::TriggerBoosts() {
    constexpr int TRIGGER_STEP = 60;
    int delay = 0;
    // With three cells the triggers come at 0, 60 and 120, and PreFinish at 180 - 60 = 120,
    // together with the last one.
    for (BoardCell* cell : TransformTargets()) {
        Api().ScheduleAction(delay, [this, cell] { TriggerBoost(*cell); });
        delay += TRIGGER_STEP;
    }
    Api().ScheduleAction(delay - TRIGGER_STEP, [this] { PreFinish(); });
}

void ColorBombAndBoostTileComboProcess::TriggerBoost(BoardCell& cell) {
    if (!TestAllowPostComboHitToBoostCell(cell)) return;
    TellCellHit(cell);
    // The tile is triggered directly, since TestAllowsTileHit refuses hits on it. The cell is
    // looked up only now, so a boost tile that has left it meanwhile is not triggered.
    if (Tile* tile = cell.fixedTile; tile && tile->BoostMech()) tile->BoostMech()->TryTriggerTile(*tile);
}

void ColorBombAndBoostTileComboProcess::PreFinish() {
    constexpr int FINISH_DELAY = 60;
    KillBoostTile(_colorBombTile.Get());
    if (Tile* boostTile = _boostTile.Get()) {
        Api().HitMech().RemoveTileHitLock(*boostTile);
        KillBoostTile(boostTile);
    }
    if (Listener()) Listener()->OnCompleteAnim(*this);
    Api().ScheduleAction(FINISH_DELAY, [this] { Finish(); });
}

void ColorBombAndBoostTileComboProcess::Finish() {
    Api().RemoveCellsLock(_lockedCells);
    SetIsDone();
}

void ColorBombAndBoostTileComboProcess::Release() {
    _targets.Clear();
    _lockedCells.clear();
    ComboProcessOf::Release();
}

// A single mech can refuse; with no such mech the answer is yes.
bool ColorBombAndBoostTileComboProcess::TestAllowPostComboHitToBoostCell(const BoardCell& cell) const {
    return std::ranges::all_of(Api().GetMechsOfType<IColorBombAndBoostTileProtectMech>(),
                               [&cell](const auto* mech) { return mech->TestAllowPostComboHitToBoostCell(cell); });
}

} // namespace Quillmont::Match3

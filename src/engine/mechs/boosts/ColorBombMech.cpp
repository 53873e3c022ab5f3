/*
 * Sets off colour bombs, which send projectiles at the tiles of one colour. A swap or a direct
 * trigger puts the colour into borrowed options, and TriggerEffect turns these into a
 * ColorBombBlowProcess. The blow locks its targets, waits for them to be fixed and for a minimum
 * delay, launches, and hits each target on arrival. _allTargetTiles joins the targets of the
 * running blows and decides what gravity may move and which colour is free, so a tile that leaves
 * a blow's own list must leave this one too.
 */
#include "engine/mechs/boosts/ColorBombMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/boosts/BoostTileLevelMech.h"
#include "engine/mechs/moves/MatchDetection.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

extern const MechKind COLOR_BOMB_MECH = MechKindOf<ColorBombMech>;

namespace {

constexpr int TRIGGER_DELAY = 1;
constexpr int TRIGGERED_TILE_CELL_LOCK_TIME = 50;
constexpr int BLOWN_TILE_CELL_LOCK_TIME = 1200;
constexpr int MIN_DELAY_BEFORE_PROJECTILES_LAUNCH = 900;

} // namespace

void ColorBombMech::Load(Level& level) {
    BoostTileMechOf::Load(level);
    for (const GridCell pos : level.GetMech<BoostTileLevelMech>(ID).tilePoses) Api().LoadTileInCell(CreateTile(), pos);
}

bool ColorBombMech::CanCreateBonusTileForMatch(const MatchType& matchType) const {
    return matchType.Shape() == EMatchShape::Row5;
}

// --- Setting off

void ColorBombMech::OnSwapProcessDone(BoostSwapProcess& boostSwap, SwapProcess& swap) {
    Tile *bomb = boostSwap.GetBoostTile(swap), *otherTile = boostSwap.GetOtherTile(swap);
    BoardCell& bombCell = boostSwap.GetInitialOtherCell();
    // With no other tile, a colourless one or a colour id below 1, the bomb does not go off: the
    // tiles swap back and no turn is spent.
    const int colorId = otherTile && otherTile->hasColor ? otherTile->ColorId() : -1;
    const bool goesOff = bomb && colorId >= 1;
    // Tiles that go back at once have not arrived: a key would be delivered without a turn.
    if (otherTile) Api().FixTileInCell(*otherTile, boostSwap.initialBoostCell, !goesOff);
    if (bomb) Api().FixTileInCell(*bomb, bombCell, !goesOff);
    if (goesOff) {
        ColorBombEffectOptions& options = GetEffectOptions(bombCell.Pos());
        options.colorId = colorId;
        CellHitMadeFromParquetCarryProcessEvent.Raise(boostSwap, bombCell);
        Api().AddTileMovingLock(*bomb); // its blow must find it there
        // The options stay on loan during the delay and only TriggerEffect gives them back, so it
        // runs even if the bomb has died by then.
        Api().ScheduleAction(TRIGGER_DELAY, [this, &options, bomb = TileRef(*bomb)] {
            if (Tile* alive = bomb.Get()) Api().RemoveTileMovingLock(*alive, true);
            TriggerEffect(options);
        });
        SpendTurn(bomb->Id());
    } else
        Api().SwapMech().StartProcessWithFixedTiles(
            boostSwap.toCell, boostSwap.fromCell, [this](SwapProcess& backSwap) { OnBackSwapDone(backSwap); },
            ISwapMech::DEFAULT_DURATION);
    FinalizeBoostSwapProcess(boostSwap);
}

void ColorBombMech::OnBackSwapDone(SwapProcess& backSwap) {
    // Each tile is fixed at the far end of the back swap, which is the cell it held before the
    // first swap.
    if (backSwap.fromTile) Api().FixTileInCell(*backSwap.fromTile, *backSwap.toCell);
    if (backSwap.toTile) Api().FixTileInCell(*backSwap.toTile, *backSwap.fromCell);
}

/// Only the blow of a swapped bomb takes that bomb away.
void ColorBombMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsHypo() || !tile.fixedCell || !IsBlowingFrom(*tile.fixedCell)) return;
    // The lock comes before the kill, while the tile still leads to its cell.
    Api().AddTemporaryCellLock(*tile.fixedCell, BLOWN_TILE_CELL_LOCK_TIME);
    KillTile(tile);
}

void ColorBombMech::TryTriggerTileWithoutSwap(Tile& tile) {
    if (!IsOwn(&tile)) return;
    // Position, colour and cell lock are settled while the tile is alive. The kill comes before
    // the effect, so the blow's own hit on the cell no longer meets this bomb.
    ColorBombEffectOptions& options = GetEffectOptions(tile.NearestGridCell());
    options.colorId = ChooseColorId();
    if (tile.fixedCell) Api().AddTemporaryCellLock(*tile.fixedCell, TRIGGERED_TILE_CELL_LOCK_TIME);
    KillTile(tile);
    TriggerEffect(options);
}

int ColorBombMech::ChooseColorId() const {
    const auto isFree = [this](int colorId) {
        return std::ranges::none_of(_allTargetTiles,
                                    [colorId](const Tile* tile) { return tile->ColorId() == colorId; });
    };
    const int mostCommon = Api().GetMostCommonTileColorIdOnBoard();
    // A result of 0 becomes 1. If colour 3 is the most common but a running blow holds tiles of
    // it, the first colour from 1 up that no blow holds is taken; if all are held, it is 1.
    if (mostCommon == 0 || isFree(mostCommon)) return std::max(mostCommon, 1);
    for (int colorId = 1; colorId <= M3Diff::COLOR_COUNT; ++colorId)
        if (isFree(colorId)) return colorId;
    return 1;
}

void ColorBombMech::TriggerEffect(ColorBombEffectOptions& options) {
    if (BoardCell* cell = Api().GetBoardCell(options.epicenterPos)) StartBlowProcess(*cell, options.colorId);
    ReleaseEffectOptions(options);
}

void ColorBombMech::StartBlowProcess(BoardCell& cell, int colorId) {
    ColorBombBlowProcess& process = TakeProcess();
    _processes.push_back(&process);
    // Load is handed _allTargetTiles before this blow's targets are added below, so the list shows
    // only what other blows hold.
    process.Load(*this, cell, colorId);
    _allTargetTiles.insert(_allTargetTiles.end(), process.TargetTiles().begin(), process.TargetTiles().end());
    process.Start();
    CellHitEventInvokeFromProcess(process, cell);
    OnStartNewProcess(process);
    // This hit must come after the process is registered and loaded: only then is IsBlowingFrom
    // true for the cell, and ReactOnOwnTileHit takes the swapped bomb away.
    Api().HitMech().HitOneCellOnly(cell, EHitStrength::Strong, 0, 0);
}

void ColorBombMech::HandleOnWaveProcessDone(ColorBombBlowProcess& process) {
    BoostTileMechOf::HandleOnWaveProcessDone(process);
    // During the blow, BlocksGravityMovingTemporary stopped moves both from and to this cell, so
    // both directions are reported as affected once it is over.
    Api().OnGravityMovingFromCellAffected(process.StartCell());
    Api().OnGravityMovingToCellAffected(process.StartCell());
}

// --- What a blow holds

bool ColorBombMech::IsTargetTile(const Tile* tile) const {
    return std::ranges::find(_allTargetTiles, tile) != _allTargetTiles.end();
}

bool ColorBombMech::IsBlowingFrom(const BoardCell& cell) const {
    return std::ranges::any_of(_processes, [&cell](const auto* process) { return &process->StartCell() == &cell; });
}

bool ColorBombMech::BlocksGravityMovingTemporary(const Tile* tile, const BoardCell& from, const BoardCell& to) const {
    return !_processes.empty() && (IsBlowingFrom(from) || IsBlowingFrom(to) || IsTargetTile(tile));
}

bool ColorBombMech::BlocksNearbyPosActionTemporary(const Tile& tile, const BoardCell& from, const BoardCell& to) const {
    return BlocksGravityMovingTemporary(&tile, from, to);
}

bool ColorBombMech::BlocksNearbyPosActionFromCellTemporary(const Tile& tile, const BoardCell& from) const {
    return IsBlowingFrom(from) || IsTargetTile(&tile);
}

void ColorBombMech::OnTileFixedInCell(Tile&, BoardCell&) {
    // A launch started here runs listener code. An index with the size read anew stays usable if
    // the list grows meanwhile, where an iterator could dangle.
    for (std::size_t i = 0; i < _processes.size(); ++i) _processes[i]->OnTileFixed();
}

/// Whatever kills a target before its projectile arrives, the blow must not wait for it.
void ColorBombMech::OnBeforeTileKill(Tile& tile, bool isSilent) {
    BoostTileMechOf::OnBeforeTileKill(tile, isSilent);
    // HitTarget forgets its tile before it hits the cell, so a death by that hit ends here and the
    // blow is not told a second time.
    if (!IsTargetTile(&tile)) return;
    ForgetTargetTile(tile);
    for (std::size_t i = 0; i < _processes.size(); ++i) _processes[i]->OnTileKilled(tile);
}

// --- The blow

void ColorBombBlowProcess::Load(ColorBombMech& mech, BoardCell& startCell, int targetColorId) {
    _mech = &mech;
    _startCell = &startCell;
    _targetColorId = targetColorId;
    _hitWave = HitWave();
    _targets.Load(mech.Api(), targetColorId, mech.AllTargetTiles());
    _targets.Shuffle();
}

void ColorBombBlowProcess::Start() {
    if (_mech->listener) _mech->listener->OnColorBombBlowProcessStart(*this);
    for (Tile* tile : _targets.Tiles()) {
        _mech->Api().AddTileMovingLock(*tile);
        _mech->Api().HitMech().AddTileHitLock(*tile);
    }
    _targets.TestAllTilesFixed();
    _mech->Api().ScheduleAction(MIN_DELAY_BEFORE_PROJECTILES_LAUNCH, [this] {
        // The launch starts either here or in OnTileFixed, whichever test of _targets passes.
        if (_targets.OnMinDelayDone()) StartProjectilesLaunching();
    });
}

void ColorBombBlowProcess::OnTileFixed() {
    if (_targets.TestAllTilesFixed()) StartProjectilesLaunching();
}

void ColorBombBlowProcess::OnTileKilled(const Tile& tile) {
    _targets.Forget(tile);
    OnTileFixed();
}

void ColorBombBlowProcess::StartProjectilesLaunching() {
    MechApi& api = _mech->Api();
    // Undoes Start for tiles that get no projectile. Left in _allTargetTiles, they would go on
    // blocking gravity.
    _targets.DropHiddenTiles([this, &api](Tile& tile) {
        _mech->ForgetTargetTile(tile);
        api.HitMech().RemoveTileHitLock(tile);
        api.RemoveTileMovingLock(tile);
    });
    if (_mech->listener) _mech->listener->OnColorBombBlowProcessProjectilesStart(*this);
    for (const Tile* tile : _targets.Tiles()) {
        // The cell is needed for the lock here and for the hit on arrival, so a target without one
        // cannot be launched at.
        if (!tile->fixedCell) throw M3Exception(*this, "CBomb target tile lost fixedCell!");
        api.AddCellLock(*tile->fixedCell);
    }
    const auto times =
        _targets.LaunchProjectiles(*_startCell, [this, &api](Tile& tile, int startDelay, int flyDuration) {
            if (_mech->listener)
                _mech->listener->OnColorBombBlowProcessProjectileStart(tile, startDelay, flyDuration, *_startCell);
            // The cell is captured beside the tile because the target may die in flight: HitTarget
            // must still take this cell's lock off and report the cell.
            api.ScheduleAction(startDelay + flyDuration,
                               [this, target = TileRef(tile), cell = tile.fixedCell] { HitTarget(target, *cell); });
        });
    api.ScheduleAction(times.first, [this] {
        if (_mech->listener) _mech->listener->OnColorBombBlowProcessHitsStart(*this);
    });
    api.ScheduleAction(times.last, [this] { _mech->OnWaveProcessDone(*this); });
}

void ColorBombBlowProcess::HitTarget(TileRef target, BoardCell& cell) {
    MechApi& api = _mech->Api();
    if (Tile* tile = target.Get()) {
        // The id is copied because the tile may be gone when the listener hears that the hit is
        // done.
        const int tileId = tile->Id();
        if (_mech->listener) _mech->listener->OnColorBombBlowProcessTileHitStart(*tile);
        api.HitMech().RemoveTileHitLock(*tile);
        api.RemoveTileMovingLock(*tile, true);
        _mech->ForgetTargetTile(*tile);
        _targets.Forget(*tile);
        api.HitMech().HitCell(cell, _hitWave);
        _hitWave.UnStop();
        if (_mech->listener) _mech->listener->OnColorBombBlowProcessTileHitDone(tileId);
        // Neighbours get a weak hit of the blow's colour only if the target has left the cell; a
        // tile that survives in place sends none. The reference is read again because the hit may
        // have killed the tile.
        if (api.HasWeakSenseMechs() && (!target.Get() || cell.fixedTile != target.Get()))
            for (BoardCell* neighbour : cell.EnumerateAdjCells())
                api.HitMech().MakeShortNearbyWeakHit(cell, *neighbour, _targetColorId, 0, false);
    }
    api.RemoveCellLock(cell);
    _mech->CellHitEventInvokeFromProcess(*this, cell);
}

void ColorBombBlowProcess::Release() {
    // The targets are dropped before the return, after which the pool may hand the process out
    // again.
    _targets.Clear();
    _mech->ReturnToPool(*this);
}

} // namespace Quillmont::Match3

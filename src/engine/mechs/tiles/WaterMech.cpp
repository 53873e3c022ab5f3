/*
 * Moves a water line up or down as cans and sponges are hit, and turns gravity and generators to
 * suit. A strong hit shifts _targetWaterRow at once, while _currentWaterRow follows one row at a
 * time through scheduled steps. Each step pays the goals, corrects how many tiles may still come,
 * and then updates generators and gravity from the new row. Cans and sponges each have a Kind with
 * its own stock and sources. Gravity and generators must be post-loaded before this mech can
 * finish loading.
 */
#include "engine/mechs/tiles/WaterMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/gravity/GravityMech.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/shared/JetUtil.h"
#include "engine/mechs/tiles/GeneratorMech.h"
#include "engine/mechs/tiles/WaterLevelMech.h"
#include "engine/rules/M3Diff.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind WATER_MECH = MechKindOf<WaterMech>;

// --- Cans and sponges

WaterMech::Kind::Kind(WaterMech& mech, GridDir waterDir)
    : dir(waterDir),
      firstSubId(waterDir == GridDir::UP ? 1 : 1 + M3Diff::COLOR_COUNT),
      stock(mech),
      sources(*this, firstSubId, M3Diff::COLOR_COUNT),
      _mech(mech) {}

// The total is open at first; SetUpGoal later limits it for the kind that the goal needs. A board
// limit of 0 turns generation off for the kind.
void WaterMech::Kind::Load(int maxOnBoard) {
    stock.Load(stock.NO_LIMIT, maxOnBoard);
    _isGeneratable = maxOnBoard > 0;
}

bool WaterMech::Kind::TestGenerationSourceIsEnabled(bool checkCreationAllowed) const {
    // A finished goal stops new tiles, but a caller that does not ask about creation still sees
    // the source as enabled.
    if (checkCreationAllowed && _mech._mainGoal && _mech._mainGoal->IsComplete()) return false;
    return _isGeneratable && stock.AllowsGeneration(checkCreationAllowed);
}

// Turns the sub id back into a colour from 1 up: the first sub id of the kind gives colour 1.
Tile& WaterMech::Kind::GetTileForGenerationSource(int subId) { return _mech.CreateTile(*this, subId - firstSubId + 1); }

// Each tile goes into both _tiles and the stock of its kind, and OnBeforeTileKill finds that stock
// by waterDir. The direction must therefore not change during the life of the tile.
WaterTile& WaterMech::CreateTile(Kind& kind, std::optional<int> colorId) {
    WaterTile& tile = Api().CreateTile<WaterTile>(*this, true, colorId.has_value(), colorId.value_or(0));
    tile.waterDir = kind.dir;
    _tiles.push_back(&tile);
    kind.stock.Add(tile);
    return tile;
}

TileGenerationSource& WaterMech::GetOwnTileGenerationSource(int subId) {
    // Cans have the sub ids from 1 to COLOR_COUNT and sponges the next COLOR_COUNT, so one
    // comparison tells them apart.
    return (subId < _sponges.firstSubId ? _cans : _sponges).sources.Get(subId);
}

int WaterMech::GetOwnTileSubId(const Tile& tile) const {
    const Kind& kind = static_cast<const WaterTile&>(tile).waterDir == GridDir::UP ? _cans : _sponges;
    // Colour 3 gives 3 for a can and COLOR_COUNT + 3 for a sponge.
    return kind.firstSubId + tile.ColorId() - 1;
}

void WaterMech::OnBeforeTileKill(Tile& tile, bool) {
    WaterTile* own = AsOwn(tile);
    // Tiles of other mechs come through here too and are in neither list.
    if (!own) return;
    _tiles.erase(std::ranges::find(_tiles, own));
    KindOf(own->waterDir).stock.Remove(tile);
}

void WaterMech::ReactOnProgressionPageChanged() {
    _cans.stock.ReactOnProgressionPageChanged();
    _sponges.stock.ReactOnProgressionPageChanged();
}
void WaterMech::OnTileEnteredActivePage(Tile& tile) {
    if (const WaterTile* own = AsOwn(tile)) KindOf(own->waterDir).stock.OnTileEnteredActivePage(tile);
}
void WaterMech::OnTileLeftActivePage(Tile& tile) {
    if (const WaterTile* own = AsOwn(tile)) KindOf(own->waterDir).stock.OnTileLeftActivePage(tile);
}

// --- Loading

void WaterMech::Load(Level& level) {
    _generatorMech = Api().FindMech<GeneratorMech>();
    _outDirs = &Api().FindMech<GravityMech>()->OutDirs();
    // The limits come from the enabled cells. With rows 2 to 8 enabled the line may stand from 2,
    // all under water, to 9, all dry; hence the + 1 below.
    _minWaterRow = Api().BoardArea().rowCount;
    for (const BoardCell* cell : Api().EnabledBoardCells()) {
        _minWaterRow = std::min(_minWaterRow, cell->Pos().row);
        _maxWaterRow = std::max(_maxWaterRow, cell->Pos().row + 1);
    }
    const auto& data = level.GetMech<WaterLevelMech>();
    // Equal rows mean that no movement is pending.
    _currentWaterRow = _targetWaterRow = data.waterRow;
    _cans.Load(data.maxCansOnBoard);
    _sponges.Load(data.maxSpongesOnBoard);
    for (const WaterLevelMech::Tile& tile : data.tiles)
        Api().LoadTileInCell(CreateTile(KindOf(tile.waterDir), tile.colorId), tile.pos);
}

int WaterMech::TryPostLoad(Level&) {
    // The last two updates below change generators and gravity directions, so both mechs must be
    // done first. Nothing has been changed yet when this returns, so the call can be repeated.
    if (!Api().IsPostLoaded(MechId::GRAVITY) || !Api().IsPostLoaded(MechId::GENERATOR))
        return LevelLoadingResultCode::NOT_READY;
    // The goal sets the total limit of its stock, so it comes before the stocks are post-loaded.
    SetUpGoal();
    _cans.stock.PostLoad();
    _sponges.stock.PostLoad();
    UpdateGeneratorsActivity();
    try {
        // Committing the directions can throw on a board whose routes do not work out; at load
        // that becomes a result code.
        UpdateGravityOutDirs();
    } catch (const std::exception&) {
        return LevelLoadingResultCode::GRAVITY_ROUTES_ERROR;
    }
    return LevelLoadingResultCode::OK;
}

/// The tiles that the goal needs are as many as there are rows to go.
void WaterMech::SetUpGoal() {
    // The sub id of a water goal is a direction id, unlike the sub id of a tile, which stands for
    // kind and colour.
    for (const Goal* goal : Api().GoalMech().Goals())
        if (&goal->ProviderMech() == this && goal->SubId() != _cans.dir.Id() && goal->SubId() != _sponges.dir.Id())
            throw M3Exception(*this, "water goes up or down");
    // Up is tried first, and the first goal found is the one followed. With neither, _mainGoal
    // stays null and the water moves freely within its limits.
    for (Kind* kind : {&_cans, &_sponges}) {
        _mainGoal = Api().GoalMech().FindRoundGoal(*this, kind->dir.Id());
        if (!_mainGoal) continue;
        _mainGoalKind = kind;
        // With the line at 6, an up goal of 4 ends at row 2 and allows 4 cans. A goal of 9 would
        // end at -3, so with _minWaterRow 0 it stops at 0 and allows 6.
        const int row = _currentWaterRow + kind->dir.DeltaRow() * _mainGoal->progress.TotalCount();
        _mainGoalWaterRow = kind->dir == GridDir::UP ? std::max(_minWaterRow, row) : std::min(_maxWaterRow, row);
        return kind->stock.SetMaxTotal(std::abs(_currentWaterRow - _mainGoalWaterRow));
    }
}

// --- The water

bool WaterMech::IsGoalOpen() const { return _mainGoal && !_mainGoal->IsComplete(); }

void WaterMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsHypo() || !hit.IsStrong()) return;
    auto& own = static_cast<WaterTile&>(tile);
    // The target moves before the tile is killed, and the water itself follows later.
    MoveTargetRow(own.waterDir);
    if (IsGoalOpen()) {
        // Counts tiles spent on the goal whose row has not been moved yet; MoveWaterByRow takes
        // them off again.
        if (own.waterDir == _mainGoalKind->dir) ++_killedButNotAppliedYetMainGoalTileCount;
        if (listener) listener->KillTile(own);
    }
    Api().KillTile(own);
    // One chain of steps runs at a time. A hit during it just shifts the target, which the next
    // step reads afresh.
    if (_waterRowChangingInProgress || _currentWaterRow == _targetWaterRow) return;
    _waterRowChangingInProgress = true;
    Api().ScheduleAction(RISE_DELAY, [this] { ProcessWaterRowChangingStep(); });
}

/// The row of the goal is the last one.
void WaterMech::MoveTargetRow(GridDir waterDir) {
    // Once the target has reached the goal row it is frozen, so a sponge hit late cannot undo an
    // up goal that is about to be met.
    if (_mainGoal && _targetWaterRow == _mainGoalWaterRow) return;
    _targetWaterRow = std::clamp(_targetWaterRow + waterDir.DeltaRow(), _minWaterRow, _maxWaterRow);
}

void WaterMech::ProcessWaterRowChangingStep() {
    // One row a step, towards wherever the target is now, which may have changed since the step
    // was scheduled.
    if (_currentWaterRow != _targetWaterRow) MoveWaterByRow(_currentWaterRow < _targetWaterRow ? 1 : -1);
    if (_currentWaterRow != _targetWaterRow)
        return Api().ScheduleAction(RISE_DELAY, [this] { ProcessWaterRowChangingStep(); });
    _waterRowChangingInProgress = false;
    if (_killedButNotAppliedYetMainGoalTileCount <= 0) return;
    // What went without moving the water must come again.
    TileStock<WaterTile>& stock = _mainGoalKind->stock;
    // With an up goal, a can moves the target from 6 to 5 and a sponge puts it back to 6 before
    // the step. The water stays, the count is still 1, and the stock may bring one more can.
    stock.SetMaxTotal(stock.MaxTotal() + std::exchange(_killedButNotAppliedYetMainGoalTileCount, 0));
}

void WaterMech::MoveWaterByRow(int delta) {
    // The row changes first, because the generator and gravity updates below read it.
    _currentWaterRow += delta;
    if (listener) listener->WaterLevelChange();
    // Rising by a row is delta -1: the up goal gains 1 and the down goal loses 1. Falling does the
    // reverse.
    Api().GoalMech().TryIncrementGoalCount(*this, -delta, GridDir::UP);
    Api().GoalMech().TryIncrementGoalCount(*this, delta, GridDir::DOWN);
    if (_mainGoal) {
        // A row towards the goal uses up one killed tile. A row away from it has to be won back,
        // so the stock may bring one more.
        if (delta == _mainGoalKind->dir.DeltaRow()) --_killedButNotAppliedYetMainGoalTileCount;
        else _mainGoalKind->stock.SetMaxTotal(_mainGoalKind->stock.MaxTotal() + 1);
        // The swap waits until the board is stable, so that it does not change tiles in the middle
        // of falls and matches.
        if (_mainGoal->IsComplete()) Api().SheduleUntilStabilisedAction([this] { ReplaceTilesBySimple(); });
    }
    UpdateGeneratorsActivity();
    UpdateGravityOutDirs();
}

/// Tiles that something still hides stay what they are.
void WaterMech::ReplaceTilesBySimple() {
    // A copy, since killing a tile takes it out of _tiles through OnBeforeTileKill and would upset
    // a loop over the list itself.
    const std::vector<WaterTile*> tiles = _tiles;
    for (WaterTile* tile : tiles) {
        if (BoardCell* cell = tile->fixedCell)
            Api().SpawnMech().StartSpawnProcess(Api().SimpleTileMech().CreateTile(true, tile->ColorId()), *cell);
        if (tile->isOnBoard) Api().KillTile(*tile);
    }
}

/// A generator that changes draws, so the order counts: first those that let tiles fall down.
void WaterMech::UpdateGeneratorsActivity() {
    for (const bool isDown : {true, false})
        for (const Generator& generator : _generatorMech->Generators()) {
            const GeneratorLayout& layout = generator.Layout();
            if ((layout.dir == GridDir::DOWN) != isDown) continue;
            const bool isDry = layout.pos.row < _currentWaterRow;
            // Downward generators work in dry rows and the others in wet ones. With the line at 4,
            // a downward one in row 0 is on and in row 5 off, while an upward one in row 8 is on
            // and in row 2 off.
            _generatorMech->SetGeneratorActive(layout.pos, isDown ? GridDir::DOWN : GridDir::UP, isDry == isDown);
        }
}

void WaterMech::UpdateGravityOutDirs() {
    // Dry cells let tiles fall and wet ones let them float up. All cells are set before the one
    // commit, so routes are not worked out from a half-changed board.
    for (BoardCell& cell : Api().BoardCells())
        _outDirs->ChangeOutDirForCell(cell, cell.Pos().row < _currentWaterRow ? GridDir::DOWN : GridDir::UP);
    _outDirs->CommitChangedOutDirs();
}

// --- Pages, goals and jets

bool WaterMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                           const GridRect& nextPageArea) const {
    // Just the kind that serves the goal counts: tiles of the other kind do not hold the page
    // back. Without a goal the switch is free.
    return !_mainGoal || (!_mainGoalKind->stock.HasTilesOnActivePage() &&
                          Api().AllowsProgressionPageSwitchByTileGenerators(
                              {ID, _mainGoalKind->firstSubId, M3Diff::COLOR_COUNT, 1}, currentPageArea, nextPageArea));
}

// The argument is ignored because a single water goal is followed.
const M3CountRelation* WaterMech::GetAccurateRoundGoalProgress(int) const {
    return _mainGoal ? &_mainGoal->progress : nullptr;
}

void WaterMech::MarkJetHitCellsForOwnTileRemovalFromCell(IJetHitCellMarker& marker, Tile& tile) {
    JetUtil::MarkHitCellsForTileHitReaction(marker, Api(), tile, 1);
}

void WaterMech::MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) {
    MarkJetHitCellsForVisibleTileHarvesting(marker, GridDir::FromId(goal.SubId()));
}

void WaterMech::MarkJetHitCellsForGravityOutDirChange(IJetHitCellMarker& marker, BoardCell&, GridDir targetDir) {
    // To turn gravity at a cell the line has to pass it, so the jet looks for tiles that move the
    // water that way: cans for up, sponges for down. The cell itself does not matter.
    MarkJetHitCellsForVisibleTileHarvesting(marker, targetDir);
}

void WaterMech::MarkJetHitCellsForVisibleTileHarvesting(IJetHitCellMarker& marker, GridDir targetDir) {
    const Kind& kind = KindOf(targetDir);
    for (const WaterTile* tile : kind.stock) JetUtil::TryMarkHitCellsForVisibleTileHitReaction(marker, Api(), *tile, 1);
    // The range covers all the colours of the kind, since any of them moves the water alike.
    JetUtil::MarkHitCellsForVisibleTileGenerationOrProbableSearch(marker, Api(),
                                                                  {ID, kind.firstSubId, M3Diff::COLOR_COUNT, 1});
}

void WaterMech::KeepState(StateKeeper& keeper) {
    // The limits and the goal row are worked out at load and stay fixed, so they are not kept
    // here.
    keeper.Keep(_tiles, _currentWaterRow, _targetWaterRow, _killedButNotAppliedYetMainGoalTileCount);
    _cans.stock.KeepState(keeper);
    _sponges.stock.KeepState(keeper);
}

} // namespace Quillmont::Match3

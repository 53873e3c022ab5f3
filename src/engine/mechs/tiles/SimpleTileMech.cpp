/*
 * Places the plain tiles at load, then tracks them until they are killed and pays their colour
 * into the goals. Load puts down the tiles the level names; TryPostLoad fills the cells still free
 * once the mechs that restrict such filling know their cells. New tiles go through CreateTile into
 * _tiles, and OnBeforeTileKill takes them out again. The jet marking and page switch checks search
 * that same list.
 */
#include "engine/mechs/tiles/SimpleTileMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/flow/Goal.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/shared/JetUtil.h"
#include "engine/mechs/tiles/GeneratorLevelMech.h"
#include "engine/mechs/tiles/SimpleTileLevelMech.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind SIMPLE_TILE_MECH = MechKindOf<SimpleTileMech>;

void SimpleTileMech::Load(Level& level) {
    for (const SimpleTileLevelMech::Tile& tile : level.GetMech<SimpleTileLevelMech>().tiles)
        Api().LoadTileInCell(CreateTile(tile.colorId.has_value(), tile.colorId.value_or(0)), tile.pos);
    _colorIdsForGeneration = level.GetMech<GeneratorLevelMech>().generatableColorIds;
}

int SimpleTileMech::TryPostLoad(Level& level) {
    const auto affectMechs = Api().GetMechsOfType<ISimpleTileSpawnAtStartAffectMech>();
    // This comes before the board is touched, so a NOT_READY call places nothing and can be
    // repeated.
    if (!std::ranges::all_of(affectMechs, &ISimpleTileSpawnAtStartAffectMech::KnowsCellsWithoutSimpleTiles))
        return LevelLoadingResultCode::NOT_READY;
    const std::vector<GridCell>& noTilePoses = level.GetMech<SimpleTileLevelMech>().noTilePoses;
    for (BoardCell* cell : Api().EnabledBoardCells()) {
        // Tiles from Load and from other mechs already hold their cells, so those are passed over
        // and no cell gets a second tile.
        if (cell->fixedTile || std::ranges::find(noTilePoses, cell->Pos()) != noTilePoses.end() ||
            Api().TestCellTileSlotOccupied(*cell))
            continue;
        // One refusal among the mechs is enough to leave the cell bare; with no such mechs the
        // test passes.
        if (std::ranges::all_of(affectMechs, [&](auto* mech) { return mech->AllowsSimpleTileSpawnAtStart(*cell); }))
            Api().LoadTileInCell(CreateTile(false, 0), cell->Pos());
    }
    return LevelLoadingResultCode::OK;
}

Tile& SimpleTileMech::CreateTile(bool hasColor, int colorId) {
    Tile& tile = Api().CreateTile<Tile>(*this, true, hasColor, colorId);
    _tiles.push_back(&tile);
    return tile;
}

void SimpleTileMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsHypo() || !hit.IsStrong()) return;
    // The colour is read first because the goal is paid after KillTile, when the tile is no longer
    // used.
    const int colorId = tile.ColorId();
    if (tile.fixedCell) Api().AddTemporaryCellLock(*tile.fixedCell, M3Diff::DEFAULT_TILE_BLOW_TIME);
    if (listener) listener->OnKillTile(tile);
    Api().KillTile(tile);
    Api().GoalMech().TryIncrementGoalCount(*this, 1, colorId);
}

void SimpleTileMech::OnBeforeTileKill(Tile& tile, bool) {
    // A tile of another mech is not in _tiles, and erasing the end iterator that the search would
    // give is undefined.
    if (tile.ParentMech() == this) _tiles.erase(std::ranges::find(_tiles, &tile));
}

void SimpleTileMech::MarkJetHitCellsForOwnTileRemovalFromCell(IJetHitCellMarker& marker, Tile& tile) {
    JetUtil::MarkHitCellsForTileHitReaction(marker, Api(), tile, 1);
}

void SimpleTileMech::MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) {
    for (const Tile* tile : _tiles)
        if (tile->ColorId() == goal.SubId()) JetUtil::TryMarkHitCellsForVisibleTileHitReaction(marker, Api(), *tile, 1);
    // Visible tiles come first; this adds the ways to bring out more of the colour when the board
    // shows too few.
    JetUtil::MarkHitCellsForVisibleTileGenerationOrProbableSearch(marker, Api(), KindOf(goal.SubId()));
}

bool SimpleTileMech::IsGeneratable(int colorId) const {
    return std::ranges::find(_colorIdsForGeneration, colorId) != _colorIdsForGeneration.end();
}

const M3CountRelation* SimpleTileMech::GetAccurateRoundGoalProgress(int colorId) const {
    const Goal* goal = GetMainGoal(colorId);
    return goal ? &goal->progress : nullptr;
}

/// What no generator brings must be won on this page.
bool SimpleTileMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals,
                                                                const GridRect& currentPageArea,
                                                                const GridRect& nextPageArea) const {
    for (const Goal* goal : goals) {
        // A colour that generators can bring does not hold the page back, since it can still be
        // won later.
        if (goal->IsComplete() || IsGeneratable(goal->SubId())) continue;
        const bool isOnPage = std::ranges::any_of(_tiles, [&](const Tile* tile) {
            return tile->isOnBoard && tile->ColorId() == goal->SubId() &&
                   Api().ActivePageEnabledBoardCells().Contains(tile->fixedCell);
        });
        // If red is open and not generatable, one red tile on the active page blocks the switch;
        // with none left, the tile generators still have to agree.
        if (isOnPage ||
            !Api().AllowsProgressionPageSwitchByTileGenerators(KindOf(goal->SubId()), currentPageArea, nextPageArea))
            return false;
    }
    // Reached when no goal objected, so an empty list of goals allows the switch.
    return true;
}

void SimpleTileMech::KeepState(StateKeeper& keeper) { keeper.Keep(_tiles); }

} // namespace Quillmont::Match3

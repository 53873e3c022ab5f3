/*
 * Runs tvs from loading to removal. Each one gets its tiles made up front and sends them off
 * singly, from the back of innerTiles, to targets that the aiming finds. innerTileCount and
 * innerTiles shrink together in TryShoot, and the shot that brings the count to 0 also takes the
 * tv off the board. The goal hears of each shot as a step and of each removed tv as one.
 */
#include "engine/mechs/transfer/TvMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/transfer/ShooterLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind TV_MECH = MechKindOf<TvMech>;

// --- Loading

void TvMech::Load(Level& level) {
    _aiming.Load(Api());
    for (const TvLevelMech::Tv& data : level.GetMech<TvLevelMech>().tvs) {
        Tv& tv = AddSquareObject(data.rect);
        tv.innerTileVariant = data.tileVariant;
        tv.innerTileCount = data.tileCount;
        tv.aimingArea.Load(Api(), data.marks.preferred, data.marks.prohibited, tv.cells);
        SpreadHits(tv, tv.innerTileCount);
    }
}

int TvMech::TryPostLoad(Level&) {
    int tileCount = 0;
    // All tvs are checked before the next loop creates tiles, so a tv that fails here refuses the
    // level before any tile is made.
    for (const Tv* tv : Objects()) {
        if (tv->innerTileVariant.parentMechId < 1 || tv->innerTileCount < 1)
            return LevelLoadingResultCode::INVALID_TV_FOUND;
        if (!tv->aimingArea.HasCells()) return LevelLoadingResultCode::INVALID_TV_MARKS_FOUND;
        tileCount += tv->innerTileCount;
    }
    for (Tv* tv : Objects()) {
        auto* owner = Api().FindMech<ITileOwnMech>(tv->innerTileVariant.parentMechId);
        if (!owner) return LevelLoadingResultCode::INVALID_TV_FOUND;
        TileGenerationSource& source = owner->GetOwnTileGenerationSource(tv->innerTileVariant.subId);
        for (int i = 0; i < tv->innerTileCount; ++i) tv->innerTiles.push_back(&source.CreateTile());
    }
    _goal.PostLoad();
    // When the goal wants every tv, progress is counted in tiles: tvs with 3 and 4 tiles make 7
    // steps, one for each shot.
    if (_goal.AsksForAll(static_cast<int>(Objects().size()))) _goal.StartFineCount(tileCount);
    return LevelLoadingResultCode::OK;
}

// --- Shots

void TvMech::ReactOnObjectHit(Tv& tv, BoardCell&, const Hit& hit) {
    if (tv.hitSources.TryAccept(hit.SourceId())) TryShoot(tv);
}

void TvMech::Open(BoardCell& cell) {
    Tv& tv = *FindObject(cell);
    // The count is copied into i because TryShoot lowers it. Shots that find no target use up a
    // pass but no tile, so the tv can remain with some left.
    for (int i = tv.innerTileCount; i > 0; --i) TryShoot(tv);
}

/// Without a target it keeps its tile.
void TvMech::TryShoot(Tv& tv) {
    constexpr TransferCoefs COEFS{66.52096f, 1094.8303f};
    if (tv.innerTiles.empty()) return;
    const bool shootsColors = tv.innerTileVariant.parentMechId == MechId::SIMPLE_TILE;
    const auto target = _aiming.FindTarget(Api(), tv.aimingArea, shootsColors ? tv.innerTileVariant.subId : 0);
    // Nothing has changed up to here, so a later hit can try again with the same tile.
    if (!target) return;
    --tv.innerTileCount;
    _goal.AddSteps(1);
    Tile* tile = tv.innerTiles.back();
    tv.innerTiles.pop_back();
    StartFlight({.origin = &tv, .startPoint = tv.rect.CenterPoint(), .transferringTile = tile}, *target, COEFS);
    if (tv.innerTileCount == 0) RemoveTv(tv);
}

void TvMech::RemoveTv(Tv& tv) {
    constexpr int CELL_LOCK_TIME = 1200;
    // The locks go on before the slots are reported as unoccupied, so whoever reacts to that
    // report finds the cells already locked.
    for (BoardCell* cell : tv.cells) Api().AddTemporaryCellLock(*cell, CELL_LOCK_TIME);
    TakeOutOfCells(tv);
    if (listener) listener->OnDestroyed(tv);
    _goal.AddOne();
    Api().OnCellTileSlotsUnoccupied(tv.cells);
}

// --- What it may still bring

bool TvMech::AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles, const GridRect& currentPageArea,
                                                         const GridRect& nextPageArea) const {
    // One tv that holds a wanted kind of tile and would be left behind is enough to hold back the
    // page switch.
    return std::ranges::none_of(Objects(), [&](const Tv* tv) {
        return tiles.Include(tv->innerTileVariant) && TestIsLeftBehind(*tv, currentPageArea, nextPageArea);
    });
}

void TvMech::MarkJetHitCellsForVisibleTileGeneration(IJetHitCellMarker& marker, const TileKinds& expectedTiles) {
    // A tv without a target is passed over, since hitting it would bring out no tile.
    for (const Tv* tv : Objects())
        if (expectedTiles.Include(tv->innerTileVariant) && tv->NextInnerTile() && _aiming.HasTarget(tv->aimingArea))
            MarkOne(marker, *tv);
    // Tiles already flying count too. The kind is read from the tv they came from, so a Tv must
    // outlive its flights even after it has left the board.
    if (std::ranges::any_of(Flights(), [&](const AimedFlight* flight) {
            return expectedTiles.Include(static_cast<const Tv*>(flight->origin)->innerTileVariant);
        }))
        marker.AddTimeout(JetUtil::MOVING_TILE_TIMEOUT);
}

} // namespace Quillmont::Match3

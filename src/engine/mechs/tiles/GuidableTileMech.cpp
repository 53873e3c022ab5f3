#include "engine/mechs/tiles/GuidableTileMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/tiles/GuidableTileLevelMech.h"

namespace Quillmont::Match3 {

void GuidableTileMech::Load(Level& level) {
    const auto& data = level.GetMech<GuidableTileLevelMech>(Id());
    _stock.Load(data.maxTotalTiles, data.maxTilesOnBoard);
    for (const GridCell pos : data.receiverPoses) {
        BoardCell& cell = *Api().GetBoardCell(pos);
        cell.isGuidableTileReceiver = true;
        _receiverCells.push_back(&cell);
    }
    for (const GridCell pos : data.tilePoses) Api().LoadTileInCell(CreateTile(), pos);
    for (const BoardCell* cell : Api().EnabledBoardCells())
        _maxCellDistFromReceivers = std::max(_maxCellDistFromReceivers, GetCellDistFromReceivers(cell->Pos()));
}

int GuidableTileMech::TryPostLoad(Level&) {
    _stock.PostLoad();
    _goal.PostLoad();
    if (_goal.AsksForAll(_stock.MaxTotal())) _startTilesDistFromReceivers = GetCurrentTilesDistFromReceivers();
    return LevelLoadingResultCode::OK;
}

void GuidableTileMech::TryDeliverTile(BoardCell& cell) {
    if (!cell.isGuidableTileReceiver || !cell.fixedTile || cell.fixedTile->ParentMech() != this) return;
    if (std::ranges::find(_receiverCells, &cell) == _receiverCells.end() || Api().IsCellHidden(cell)) return;
    Api().KillTile(*cell.fixedTile);
    _goal.AddOne();
}

int GuidableTileMech::GetCellDistFromReceivers(GridCell pos) const {
    int dist = 1000;
    for (const BoardCell* cell : _receiverCells) dist = std::min(dist, (cell->Pos() - pos).ManhattanMagnitude());
    return dist;
}

/// Tiles that are still to come are taken to be as far away as can be.
int GuidableTileMech::GetCurrentTilesDistFromReceivers() const {
    int dist = std::max(_stock.CreationProgress().LeftCount(), 0) * _maxCellDistFromReceivers;
    for (const Tile* tile : _stock)
        dist += GetCellDistFromReceivers(tile->fixedCell ? tile->fixedCell->Pos() : tile->NearestGridCell());
    return dist;
}

const M3CountRelation* GuidableTileMech::GetAccurateRoundGoalProgress(int goalSubId) const {
    if (!_startTilesDistFromReceivers) return OwnTileMech::GetAccurateRoundGoalProgress(goalSubId);
    _stepProgress.Load(*_startTilesDistFromReceivers,
                       *_startTilesDistFromReceivers - GetCurrentTilesDistFromReceivers());
    return &_stepProgress;
}

void GuidableTileMech::MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) {
    for (Tile* tile : _stock) {
        if (!Api().TestTileIsVisible(*tile)) continue;
        if (tile->fixedCell) Api().GravityMech().MarkJetHitCellsForTileFallOut(marker, *tile, _guideDirection);
        else marker.AddTimeout(JetUtil::MOVING_TILE_TIMEOUT);
    }
    JetUtil::MarkHitCellsForVisibleTileGenerationOrProbableSearch(marker, Api(), {Id()});
}

} // namespace Quillmont::Match3

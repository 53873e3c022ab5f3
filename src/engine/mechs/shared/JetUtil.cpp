/*
 * Turns a mech's wish for hits into marks on the caller's marker: the two Try functions first test
 * visibility, then the hit mech or the api does the marking, and nothing is kept here between
 * calls.
 */
#include "engine/mechs/shared/JetUtil.h"

namespace Quillmont::Match3::JetUtil {

// The tile must have a fixedCell, since it is dereferenced untested.
void MarkHitCellsForTileHitReaction(IJetHitCellMarker& marker, const MechApi& api, const Tile& tile, int hitCount) {
    api.HitMech().MarkJetHitCellsForOwnTileHitReactionInCell(marker, *tile.fixedCell, hitCount, 0, 0);
}

void TryMarkHitCellsForVisibleTileHitReaction(IJetHitCellMarker& marker, const MechApi& api, const Tile& tile,
                                              int hitCount) {
    if (!api.TestTileIsVisible(tile)) return;
    // Without a fixedCell there is no cell to mark: a moving tile that still takes 3 hits adds one
    // timeout of 500 and no marks.
    if (tile.fixedCell) MarkHitCellsForTileHitReaction(marker, api, tile, hitCount);
    else marker.AddTimeout(MOVING_TILE_TIMEOUT);
}

void TryMarkHitCellsForVisibleCellHitReaction(IJetHitCellMarker& marker, const MechApi& api, BoardCell& cell,
                                              const ICellHitReactMech& reactMech, int hitCount) {
    // A slot out of sight leaves the marker untouched, without even a timeout.
    if (api.TestTileSlotIsVisible(cell))
        api.HitMech().MarkJetHitCellsForCellHitReaction(marker, cell, reactMech, hitCount, 0, 0);
}

void MarkHitCellsForVisibleTileGenerationOrProbableSearch(IJetHitCellMarker& marker, const MechApi& api,
                                                          const TileKinds& tiles, bool withBubble) {
    // The api gets two markers here, the caller's own and the one for search.
    api.MarkJetHitCellsForVisibleTileGenerationOrProbableSearch(marker, marker.MarkerForSearch(), tiles, withBubble);
}

void MarkHitCellsForProbableTileSlotUnhides(IJetHitCellMarker& marker, const MechApi& api) {
    api.MarkJetHitCellsForProbableTileSlotUnhides(marker.MarkerForSearch());
}

} // namespace Quillmont::Match3::JetUtil

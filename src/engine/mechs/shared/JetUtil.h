#pragma once
#include "engine/rules/MechApi.h"

/// How mechs show jets where a hit would help. The hit count is how many hits the thing still takes: so many jets may
/// fly there. Where another element stands in the way, its own marks take the place of these.
namespace Quillmont::Match3::JetUtil {

/// A tile that moves will be there soon; the jet may wait for it.
inline constexpr int MOVING_TILE_TIMEOUT = 500;

/// The tile in its cell, seen or not.
void MarkHitCellsForTileHitReaction(IJetHitCellMarker& marker, const MechApi& api, const Tile& tile, int hitCount);
void TryMarkHitCellsForVisibleTileHitReaction(IJetHitCellMarker& marker, const MechApi& api, const Tile& tile,
                                              int hitCount);
void TryMarkHitCellsForVisibleCellHitReaction(IJetHitCellMarker& marker, const MechApi& api, BoardCell& cell,
                                              const ICellHitReactMech& reactMech, int hitCount);
/// Where such tiles come from, or may be hidden.
void MarkHitCellsForVisibleTileGenerationOrProbableSearch(IJetHitCellMarker& marker, const MechApi& api,
                                                          const TileKinds& tiles, bool withBubble = false);
/// Where a hit may uncover what lies in a cell.
void MarkHitCellsForProbableTileSlotUnhides(IJetHitCellMarker& marker, const MechApi& api);

} // namespace Quillmont::Match3::JetUtil

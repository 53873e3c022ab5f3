#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Whether an element that hides a tile, or none, holds back what somebody looks for. Of the kinds within a mech only
/// the colours of simple tiles count.
inline bool TestHidesTileOfKind(const Tile* hiddenTile, const TileKinds& tiles) {
    if (!hiddenTile || hiddenTile->ParentMechId() != tiles.parentMechId) return false;
    if (tiles.IsEverySubId()) return true;
    return hiddenTile->IsSimpleTile() && tiles.Include({MechId::SIMPLE_TILE, hiddenTile->ColorId()});
}

/// A belt has carried what hides the tile into the cell. The tile comes along, and may enter or leave the page.
inline void MoveHiddenTile(MechApi& api, Tile& tile, const BoardCell& cell) {
    const BoardCell* from = api.GetNearestToTileCell(tile);
    api.OnTileMovingStart(tile, cell, from);
    api.OnTileMovingFinish(tile, cell, from);
    tile.Move(cell.Pos());
}

} // namespace Quillmont::Match3

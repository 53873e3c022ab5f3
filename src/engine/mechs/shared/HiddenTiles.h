#pragma once
#include "engine/rules/interfaces/TileInterfaces.h"

namespace Quillmont::Match3 {

/// Whether an element that hides a tile, or none, holds back what somebody looks for. Of the kinds within a mech only
/// the colours of simple tiles count.
inline bool TestHidesTileOfKind(const Tile* hiddenTile, const TileKinds& tiles) {
    if (!hiddenTile || hiddenTile->ParentMechId() != tiles.parentMechId) return false;
    if (tiles.IsEverySubId()) return true;
    return hiddenTile->IsSimpleTile() && tiles.Include({MechId::SIMPLE_TILE, hiddenTile->ColorId()});
}

} // namespace Quillmont::Match3

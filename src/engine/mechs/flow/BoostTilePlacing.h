#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Puts a new tile into the cell in place of the one there, which dies without a sound. `beforeKill` gets that one, or
/// none when the cell is empty.
template<class F>
void PutTileInPlace(MechApi& api, Tile& newTile, BoardCell& cell, F beforeKill) {
    const bool hadTile = cell.fixedTile != nullptr;
    api.SpawnMech().StartSpawnProcess(newTile, cell);
    beforeKill(hadTile ? cell.fixedTile : nullptr);
    if (hadTile) api.KillTile(*cell.fixedTile, true);
}

} // namespace Quillmont::Match3

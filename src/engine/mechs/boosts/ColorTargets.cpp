/*
 * Gathers the tiles of one colour and works out when projectiles may leave for them and how long
 * each one flies. Two conditions are awaited in either order, and the call that meets the second
 * one returns true.
 */
#include "engine/mechs/boosts/ColorTargets.h"

namespace Quillmont::Match3 {

// Appends to _tiles without emptying it, so a reused object needs Clear first.
void ColorTargets::Load(MechApi& api, int colorId, const std::vector<Tile*>& exceptTiles) {
    _api = &api;
    _isWaitingForAllTilesFixed = true;
    _isMinDelayDone = false;
    for (Tile* tile : api.BoardTiles())
        if (api.IsUnhiddenTileOfColor(*tile, colorId) && std::ranges::find(exceptTiles, tile) == exceptTiles.end())
            _tiles.push_back(tile);
}

bool ColorTargets::TestAllTilesFixed() {
    if (!_isWaitingForAllTilesFixed) return false;
    if (!std::ranges::all_of(_tiles, [](const Tile* tile) { return tile->fixedCell; })) return false;
    // Once met, the condition stays met, even if a tile loses its cell later. An empty list meets
    // it at the first check.
    _isWaitingForAllTilesFixed = false;
    return _isMinDelayDone;
}

bool ColorTargets::OnMinDelayDone() {
    _isMinDelayDone = true;
    return !_isWaitingForAllTilesFixed;
}

int ColorTargets::GetFlyDuration(const BoardCell& fromCell, const Tile& tile) {
    constexpr float DURATION_PER_CELL = 20, MIN_DURATION = 350;
    const float distance = (tile.Pos() - GridPoint(fromCell.Pos().TopLeftNode())).EuclideanMagnitude();
    const float factor = _api->Random().GetFloat(0.95f, 1.1f);
    // At 5 cells this is 5 * 20 + 350 = 450 ms, which the random factor spreads over roughly 428
    // to 495 ms.
    return M3Math::ToInt((distance * DURATION_PER_CELL + MIN_DURATION) * factor);
}

} // namespace Quillmont::Match3

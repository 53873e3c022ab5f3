#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// The tiles of one colour that a colour bomb sends its projectiles to. These start once every tile lies in a cell and
/// a while has passed. Whoever holds the targets locks them, so that they stay where they are.
class ColorTargets {
public:
    /// Milliseconds until the first and the last target are hit.
    struct HitTimes {
        int first;
        int last;
    };
    static constexpr int DELAY_WITHOUT_TARGETS = 150;

    /// All that are in sight, in the order of the board's tiles.
    void Load(MechApi& api, int colorId, const std::vector<Tile*>& exceptTiles = {});
    void Clear() { _tiles.clear(); }
    const std::vector<Tile*>& Tiles() const { return _tiles; }
    void Shuffle() { _api->Random().ShuffleList(_tiles); }

    /// These two answer true once together: when there is nothing left to wait for.
    bool TestAllTilesFixed();
    bool OnMinDelayDone();
    /// It has been hit, or has died before.
    void Forget(const Tile& tile) { std::erase(_tiles, &tile); }

    /// Those whose cells have been hidden meanwhile: `release` gives back what they were locked with.
    template<class F>
    void DropHiddenTiles(F release) {
        for (std::size_t i = 0; i < _tiles.size();) {
            Tile& tile = *_tiles[i];
            if (tile.fixedCell && _api->IsCellHidden(*tile.fixedCell)) {
                Forget(tile);
                release(tile);
            } else ++i;
        }
    }
    /// Calls `launch`(tile, ms until its projectile leaves, ms of the flight) for each. One draw a target.
    template<class F>
    HitTimes LaunchProjectiles(const BoardCell& fromCell, F launch) {
        HitTimes times{DELAY_WITHOUT_TARGETS, DELAY_WITHOUT_TARGETS};
        int startDelay = 0;
        for (Tile* tile : _tiles) {
            const int flyDuration = GetFlyDuration(fromCell, *tile), hitTime = startDelay + flyDuration;
            launch(*tile, startDelay, flyDuration);
            times = startDelay == 0 ? HitTimes{hitTime, hitTime}
                                    : HitTimes{std::min(times.first, hitTime), std::max(times.last, hitTime)};
            startDelay += PROJECTILE_START_STEP;
        }
        return times;
    }

private:
    static constexpr int PROJECTILE_START_STEP = 20;
    int GetFlyDuration(const BoardCell& fromCell, const Tile& tile);

    MechApi* _api = nullptr;
    std::vector<Tile*> _tiles;
    bool _isWaitingForAllTilesFixed = false;
    bool _isMinDelayDone = false;
};

} // namespace Quillmont::Match3

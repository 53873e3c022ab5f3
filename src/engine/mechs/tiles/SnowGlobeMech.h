/*
 * Defines a tile with levels and a look, the rules that fold both into one sub id, and the mech
 * that heals it. The base template does the general work and calls back through SetUp and
 * OnLevelLowered.
 */
#pragma once
#include "engine/mechs/shared/AfterTurn.h"
#include "engine/mechs/tiles/ElementTileMech.h"

namespace Quillmont::Match3 {

class SnowGlobeTile : public LevelTile {
public:
    int variation = 1; ///< which of the three looks
    // Set when a hit lowers the level, and cleared after the turn or when the tile is cleared.
    bool isDamagedOnTurn = false;

protected:
    void PerformClear() override {
        LevelTile::PerformClear();
        isDamagedOnTurn = false;
    }
};

struct SnowGlobeRules : ElementTileRules {
    static constexpr int ID = MechId::SNOW_GLOBE;
    static constexpr int LEVEL_COUNT = 3;
    static constexpr int VARIATION_COUNT = 3;
    static constexpr int GOAL_PRIORITY = 4;
    static constexpr bool HAS_FINE_COUNT = false;
    int DeathLockTime(const GoalBook&) const { return 500; }

    static constexpr int SUB_ID_COUNT = VARIATION_COUNT * LEVEL_COUNT;
    // Look 2 at level 2 gives (2 - 1) * 3 + 2 = 5. GetVariant must stay the exact inverse: 5 gives
    // level 4 % 3 + 1 = 2 and look 4 / 3 + 1 = 2.
    static int GetSubId(const SnowGlobeTile& globe) { return (globe.variation - 1) * LEVEL_COUNT + globe.level; }
    static ElementTileLevelMech::Element GetVariant(int subId) {
        return {{}, (subId - 1) % LEVEL_COUNT + 1, {}, (subId - 1) / LEVEL_COUNT + 1};
    }
};

/// Snow globes: whatever hits them, up to three hits each. One that a whole turn has left alone mends by a level.
class SnowGlobeMech final : public ElementTileMech<SnowGlobeTile, SnowGlobeRules>, public AfterTurn<SnowGlobeMech> {
public:
    int StabilizationReactOrder() const override { return StabilizationOrder::ELEMENTS; }
    void ActAfterTurn();

private:
    void SetUp(SnowGlobeTile& globe, const Element& element) override;
    void OnLevelLowered(SnowGlobeTile& globe) override { globe.isDamagedOnTurn = true; }
    bool MayMend(const SnowGlobeTile& globe) const;
};

} // namespace Quillmont::Match3

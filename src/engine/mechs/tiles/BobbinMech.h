#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/tiles/ElementTileMech.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

struct BobbinRules : ElementTileRules {
    static constexpr int ID = MechId::BOBBIN;
    static constexpr int LEVEL_COUNT = 4;
    static constexpr int GOAL_PRIORITY = 4;

    bool Accepts(const LevelTile& tile, const Hit& hit) const { return hit.IsStrong() || tile.level < 2; }
    int DeathLockTime(const GoalBook&) const { return 500; }
    static bool HasColorType(int level) { return level > 1; }

    /// The bare one, then every colour of each level above.
    static constexpr int SUB_ID_COUNT = 1 + (LEVEL_COUNT - 1) * M3Diff::COLOR_COUNT;
    static int GetSubId(const LevelTile& tile) {
        return tile.level < 2 ? 1 : tile.ColorId() + (tile.level - 2) * M3Diff::COLOR_COUNT + 1;
    }
    static ElementTileLevelMech::Element GetVariant(int subId) {
        if (subId == 1) return {};
        return {{}, (subId - 2) / M3Diff::COLOR_COUNT + 2, (subId - 2) % M3Diff::COLOR_COUNT + 1};
    }
};

/// Bobbins of coloured thread. They match by colour and lose a turn of thread each time; a bare one has no colour any
/// more and goes with the next hit, a match beside it too.
class BobbinMech final : public ElementTileMech<LevelTile, BobbinRules>, public SpawnVeto<BobbinMech> {
    void OnLevelLowered(LevelTile& bobbin) override {
        if (bobbin.level == 1) bobbin.isColorType = bobbin.hasColor = false;
    }
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/tiles/ElementTileMech.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

struct JellyRules : ElementTileRules {
    static constexpr int ID = MechId::JELLY;
    static constexpr int LEVEL_COUNT = 2;
    static constexpr int GOAL_PRIORITY = 4;

    bool Accepts(const LevelTile&, const Hit& hit) const { return hit.IsStrong(); }
    static bool HasColorType(int) { return true; }

    static constexpr int SUB_ID_COUNT = LEVEL_COUNT * M3Diff::COLOR_COUNT;
    static int GetSubId(const LevelTile& tile) { return tile.ColorId() + M3Diff::COLOR_COUNT * (tile.level - 1); }
    static ElementTileLevelMech::Element GetVariant(int subId) {
        return {{}, (subId - 1) / M3Diff::COLOR_COUNT + 1, (subId - 1) % M3Diff::COLOR_COUNT + 1};
    }
};

/// Tiles in a coat of jelly. They match by colour like any other; what the last hit leaves is a simple tile of that
/// colour, so whoever looks for simple tiles is shown the jellies, too.
class JellyMech final : public ElementTileMech<LevelTile, JellyRules>,
                        public SpawnVeto<JellyMech>,
                        public ITileGeneratingMech {
public:
    bool AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles, const GridRect& currentPageArea,
                                                     const GridRect& nextPageArea) const override;
    void MarkJetHitCellsForVisibleTileGeneration(IJetHitCellMarker& marker, const TileKinds& expectedTiles) override;
    void MarkJetHitCellsForPossibleTileGeneration(IJetHitCellMarker&, const TileKinds&, bool) override {}

private:
    void Destroy(LevelTile& jelly) override;
};

} // namespace Quillmont::Match3

#include "engine/mechs/tiles/JellyMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(ElementTileLevelMech& mech, const LevelBlock& block) { mech.Read(block, "jellies"); }

constexpr BlockReader READERS[] = {{64, ReadBlock<Read>}};

/// The sub ids of simple tiles are their colours.
template<class F>
void ForEachColorId(const TileKinds& simpleTiles, F visit) {
    for (int i = 0; i < simpleTiles.subIdCount; ++i) visit(simpleTiles.initialSubId + i * simpleTiles.subIdStep);
}

} // namespace

extern const MechKind JELLY_MECH = MechKindOf<JellyMech>;
extern const LevelDataKind JELLY_DATA{MakeLevelMech<ElementTileLevelMech>, READERS};

/// No cell lock: the simple tile is there at once.
void JellyMech::Destroy(LevelTile& jelly) {
    Tile& simpleTile = Api().SimpleTileMech().CreateTile(true, jelly.ColorId());
    Api().ExchangeOnBoardTile(jelly, simpleTile);
    Api().KillTile(jelly, true);
}

bool JellyMech::AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles, const GridRect& currentPageArea,
                                                            const GridRect& nextPageArea) const {
    if (tiles.parentMechId != MechId::SIMPLE_TILE) return true;
    bool allows = true;
    ForEachColorId(tiles, [&](int colorId) {
        allows = allows && std::ranges::none_of(_stock, [&](const LevelTile* jelly) {
                     return jelly->isOnBoard && jelly->ColorId() == colorId &&
                            IsLeftBehind(jelly->NearestGridCell(), currentPageArea, nextPageArea);
                 });
        allows = allows &&
                 Api().AllowsProgressionPageSwitchByTileGenerators({ID, colorId, 1, 1}, currentPageArea, nextPageArea);
    });
    return allows;
}

void JellyMech::MarkJetHitCellsForVisibleTileGeneration(IJetHitCellMarker& marker, const TileKinds& expectedTiles) {
    if (expectedTiles.parentMechId != MechId::SIMPLE_TILE) return;
    if (expectedTiles.IsEverySubId()) return Harvest(marker, true);
    ForEachColorId(expectedTiles, [&](int colorId) {
        for (const LevelTile* jelly : _stock)
            if (jelly->ColorId() == colorId)
                JetUtil::TryMarkHitCellsForVisibleTileHitReaction(marker, Api(), *jelly, jelly->level);
        JetUtil::MarkHitCellsForVisibleTileGenerationOrProbableSearch(
            marker, Api(), {ID, colorId, JellyRules::LEVEL_COUNT, M3Diff::COLOR_COUNT});
    });
}

} // namespace Quillmont::Match3

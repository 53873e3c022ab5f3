/*
 * Reads the starting tiles, the cells to leave bare and, in the older block formats, the colour
 * goals from level data into SimpleTileLevelMech.
 */
#include "engine/mechs/tiles/SimpleTileLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(SimpleTileLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& tile : block.List("tiles"))
        mech.tiles.push_back({block.ToCell(tile["p"]), block.ToColorId(tile["c"])});
    mech.noTilePoses = block.Cells("noTiles");
}

void ReadGoals(LegacyGoals& goals, const LevelBlock& block) {
    for (const Base::Json& goal : block.List("goals"))
        goals.Add(LevelBlock::ToInt(goal["cnt"]), LevelBlock::ToInt(goal["clr"]), false);
}

// The last entry has no goal reader, so from there on goals are not taken from this block.
constexpr BlockReader READERS[] = {
    {20, ReadBlock<Read>, ReadGoals}, {44, ReadBlock<Read>, ReadGoals}, {55, ReadBlock<Read>}};

} // namespace

extern const LevelDataKind SIMPLE_TILE_DATA{MakeLevelMech<SimpleTileLevelMech>, READERS};

} // namespace Quillmont::Match3

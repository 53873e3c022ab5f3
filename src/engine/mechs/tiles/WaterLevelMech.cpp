/*
 * Turns the water block of a level into WaterLevelMech, whichever format it was written in. The
 * reader table picks a tile reader and, for older formats, a goal reader; the tile readers share
 * one template and differ in the list key and in how a direction is written.
 */
#include "engine/mechs/tiles/WaterLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

GridDir ToWaterDir(const LevelBlock& block, const Base::Json& dirId) {
    const GridDir dir = block.ToDir(dirId);
    // WaterMech has just two kinds of tile, so a sideways direction has no meaning here.
    if (dir != GridDir::UP && dir != GridDir::DOWN) block.Refuse("invalid water dir");
    return dir;
}
/// As older files have it.
GridDir ToOldWaterDir(const LevelBlock&, const Base::Json& flag) {
    // Here the value is a flag and not a direction id: 0 is up, and anything else is down.
    return LevelBlock::ToInt(flag) == 0 ? GridDir::UP : GridDir::DOWN;
}

// ToDir is a template argument, so each format fixes its way of reading \"d\" while the other
// fields are read alike.
template<auto ToDir>
void Read(WaterLevelMech& mech, const LevelBlock& block, std::string_view tilesKey) {
    mech.maxCansOnBoard = block.Int("maxCansOnBoard");
    mech.maxSpongesOnBoard = block.Int("maxSpongesOnBoard");
    mech.waterRow = block.Int("row");
    for (const Base::Json& tile : block.List(tilesKey))
        mech.tiles.push_back({block.ToCell(tile["p"]), block.ToColorId(tile["c"]), ToDir(block, tile["d"])});
}
void ReadV20(WaterLevelMech& mech, const LevelBlock& block) { Read<ToOldWaterDir>(mech, block, "cans"); }
void ReadV21(WaterLevelMech& mech, const LevelBlock& block) { Read<ToOldWaterDir>(mech, block, "tiles"); }
void ReadV52(WaterLevelMech& mech, const LevelBlock& block) { Read<ToWaterDir>(mech, block, "tiles"); }

/// The goal goes as far as the board does, so none of them names a count.
void AddGoalV20(LegacyGoals& goals, const LevelBlock&) { goals.Add(0, GridDir::UP, true); }
void AddGoalV21(LegacyGoals& goals, const LevelBlock& block) {
    goals.Add(0, block.Int("goalDir") != 0 ? GridDir::DOWN : GridDir::UP, true);
}
// From this format on goalDir is already a direction id and goes through as it is;
// WaterMech::SetUpGoal throws on any but up and down.
void AddGoalV52(LegacyGoals& goals, const LevelBlock& block) { goals.Add(0, block.Int("goalDir"), true); }

// The last entry reads no goal from the block.
constexpr BlockReader READERS[] = {{20, ReadBlock<ReadV20>, ReadGoalById<AddGoalV20>},
                                   {21, ReadBlock<ReadV21>, ReadGoalById<AddGoalV21>},
                                   {44, ReadBlock<ReadV21>, ReadGoalByFlag<AddGoalV21>},
                                   {52, ReadBlock<ReadV52>, ReadGoalByFlag<AddGoalV52>},
                                   {55, ReadBlock<ReadV52>}};

} // namespace

extern const LevelDataKind WATER_DATA{MakeLevelMech<WaterLevelMech>, READERS};

} // namespace Quillmont::Match3

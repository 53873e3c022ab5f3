#include "engine/mechs/tiles/GuidableTileLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

// The tiles' key has changed its name over time.
constexpr char TILES[] = "tiles", KEYS[] = "keys", RUNES[] = "runes", DUCKS[] = "ducks";

template<const char* TilesKey>
void Read(GuidableTileLevelMech& mech, const LevelBlock& block) {
    mech.maxTotalTiles = block.Int("maxTotal");
    mech.maxTilesOnBoard = block.Int("maxOnBoard");
    mech.tilePoses = block.Cells(TilesKey);
    mech.receiverPoses = block.Cells("receivers");
}

template<const char* TilesKey>
void AddGoal(LegacyGoals& goals, const LevelBlock& block) {
    const int count = block.Int("maxTotal");
    goals.Add(count, 0, static_cast<std::size_t>(count) == block.List(TilesKey).size());
}

void ReadRuneGoal(LegacyGoals& goals, const LevelBlock& block) {
    if (block.Int("goalId") > 1) AddGoal<RUNES>(goals, block);
}

constexpr BlockReader V36{36, ReadBlock<Read<TILES>>, ReadGoalById<AddGoal<TILES>>};
constexpr BlockReader V44{44, ReadBlock<Read<TILES>>, ReadGoalByFlag<AddGoal<TILES>>};
constexpr BlockReader V55{55, ReadBlock<Read<TILES>>};

constexpr BlockReader KEY_READERS[] = {V36,
                                       V44,
                                       V55,
                                       {31, ReadBlock<Read<KEYS>>, ReadGoalById<AddGoal<KEYS>>},
                                       {20, ReadBlock<Read<RUNES>>, ReadRuneGoal, "mech:rune"}};
constexpr BlockReader DUCK_READERS[] = {V36,
                                        V44,
                                        V55,
                                        {31, ReadBlock<Read<TILES>>, ReadGoalById<AddGoal<TILES>>},
                                        {20, ReadBlock<Read<DUCKS>>, ReadGoalById<AddGoal<DUCKS>>}};

} // namespace

extern const LevelDataKind KEY_DATA{MakeLevelMech<GuidableTileLevelMech>, KEY_READERS};
extern const LevelDataKind DUCK_DATA{MakeLevelMech<GuidableTileLevelMech>, DUCK_READERS};

} // namespace Quillmont::Match3

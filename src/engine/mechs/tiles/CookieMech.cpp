#include "engine/mechs/tiles/CookieMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

constexpr std::string_view COOKIES = "cookies";

void Read(ElementTileLevelMech& mech, const LevelBlock& block) { mech.Read(block, COOKIES); }

void AddGoal(LegacyGoals& goals, const LevelBlock& block) {
    const int cookieCount = static_cast<int>(block.List(COOKIES).size()), goalCount = block.Int("goalCount");
    const bool isGoalAll = block["isGoalAll"].AsBool();
    goals.Add(isGoalAll ? cookieCount : goalCount, 0, isGoalAll);
}
void ReadGoalV20(LegacyGoals& goals, const LevelBlock& block) {
    const int cookieCount = static_cast<int>(block.List(COOKIES).size()), goalCount = block.Int("goalCount");
    if (block.Int("goalId") > 0) goals.Add(goalCount, 0, goalCount == cookieCount);
}
void ReadGoalV28(LegacyGoals& goals, const LevelBlock& block) {
    if (block.Int("goalId") > 0) AddGoal(goals, block);
}
void ReadGoalV44(LegacyGoals& goals, const LevelBlock& block) {
    if (block.Int("goal") == 1) AddGoal(goals, block);
}

constexpr BlockReader READERS[] = {{20, ReadBlock<Read>, ReadGoalV20},
                                   {28, ReadBlock<Read>, ReadGoalV28},
                                   {44, ReadBlock<Read>, ReadGoalV44},
                                   {55, ReadBlock<Read>}};

} // namespace

extern const MechKind COOKIE_MECH = MechKindOf<CookieMech>;
extern const LevelDataKind COOKIE_DATA{MakeLevelMech<ElementTileLevelMech>, READERS};

} // namespace Quillmont::Match3

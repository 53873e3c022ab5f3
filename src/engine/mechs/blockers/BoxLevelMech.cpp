#include "engine/mechs/blockers/BoxLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(BoxLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& box : block.List("boxes"))
        mech.boxes.push_back({block.ToCell(box["p"]), LevelBlock::ToInt(box["l"])});
}

void AddGoal(LegacyGoals& goals, const LevelBlock& block) {
    goals.Add(static_cast<int>(block.List("boxes").size()), 0, true);
}
void ReadGoalV30(LegacyGoals& goals, const LevelBlock& block) {
    if (block.Int("goalId") > 0) AddGoal(goals, block);
}
void ReadGoalV44(LegacyGoals& goals, const LevelBlock& block) {
    if (block.Int("goal") == 1) AddGoal(goals, block);
}

constexpr BlockReader READERS[] = {{20, ReadBlock<Read>},
                                   {30, ReadBlock<Read>, ReadGoalV30},
                                   {44, ReadBlock<Read>, ReadGoalV44},
                                   {55, ReadBlock<Read>}};

} // namespace

extern const LevelDataKind BOX_DATA{MakeLevelMech<BoxLevelMech>, READERS};

} // namespace Quillmont::Match3

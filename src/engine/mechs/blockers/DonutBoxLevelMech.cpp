/*
 * Reads donut boxes and the limits for loose donuts from a level's data block. The older form
 * lists only the top left cells of boxes, and the rest is filled in from that; the newer one
 * states levels, limits and loose donuts itself. Goals from the older blocks are counted from the
 * boxes, too.
 */
#include "engine/mechs/blockers/DonutBoxLevelMech.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/shared/SquareObjectMech.h"

namespace Quillmont::Match3 {
namespace {

GridRect ReadRect(const LevelBlock& block, const Base::Json& topLeftCell) {
    return block.ToRect(topLeftCell, SquareObject::SIZE, SquareObject::SIZE);
}
// Every box starts full, so 4 boxes give 4 * 9 = 36 donuts.
int GetDonutCountInBoxes(const LevelBlock& block) {
    return static_cast<int>(block.List("boxes").size()) * DonutBoxLevelMech::BOX_INNER_DONUT_COUNT;
}

void ReadV20(DonutBoxLevelMech& mech, const LevelBlock& block) {
    // Each entry is itself the cell, and level 1 means that no layer covers the donuts.
    for (const Base::Json& box : block.List("boxes")) mech.boxes.push_back({ReadRect(block, box), 1});
    // The total is just what the boxes hold, which leaves none for loose donuts; maxDonutsOnBoard
    // stays 0.
    mech.maxTotalDonuts = GetDonutCountInBoxes(block);
}
void ReadV73(DonutBoxLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& box : block.List("boxes"))
        mech.boxes.push_back({ReadRect(block, box["p"]), LevelBlock::ToInt(box["l"])});
    // This total takes in the donuts in boxes; DonutBoxMech::Load subtracts them again.
    mech.maxTotalDonuts = block.Int("maxTotal");
    mech.maxDonutsOnBoard = block.Int("maxOnBoard");
    mech.donutPoses = block.Cells("donuts");
}

void AddGoal(LegacyGoals& goals, const LevelBlock& block) { goals.Add(GetDonutCountInBoxes(block), 0, true); }

constexpr BlockReader READERS[] = {{20, ReadBlock<ReadV20>, ReadGoalById<AddGoal>},
                                   {44, ReadBlock<ReadV20>, ReadGoalByFlag<AddGoal>},
                                   {55, ReadBlock<ReadV20>},
                                   {73, ReadBlock<ReadV73>}};

} // namespace

extern const LevelDataKind DONUT_BOX_DATA{MakeLevelMech<DonutBoxLevelMech>, READERS};

} // namespace Quillmont::Match3

/*
 * Turns level data for bushes and foliage into one shared form, a list of cells with levels, and
 * registers both mechs with their readers. The growing and the harm are left to the common base
 * class, so the two differ here only in keys, levels and goals.
 */
#include "engine/mechs/covers/PlantMechs.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/covers/SpreadableElementLevelMech.h"

namespace Quillmont::Match3 {
namespace {

void ReadWeakPlants(SpreadableElementLevelMech& mech, const LevelBlock& block, std::string_view key) {
    // This data holds cells alone, so each plant starts at level 1.
    for (const GridCell pos : block.Cells(key)) mech.elements.push_back({pos, 1});
}

void ReadBushes(SpreadableElementLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& bush : block.List("bushes"))
        mech.elements.push_back({block.ToCell(bush["p"]), LevelBlock::ToInt(bush["l"])});
}
void ReadBushesV41(SpreadableElementLevelMech& mech, const LevelBlock& block) {
    // Both lists end up in the same elements, and a weak bush is from then on simply a bush of
    // level 1.
    ReadBushes(mech, block);
    ReadWeakPlants(mech, block, "weakBushes");
}
void ReadFoliage(SpreadableElementLevelMech& mech, const LevelBlock& block) { ReadWeakPlants(mech, block, "elements"); }

// The goal is read by id in the first two entries, by flag in the third, and not at all in the
// last. Foliage follows the same steps from 43 on.
constexpr BlockReader BUSH_READERS[] = {{41, ReadBlock<ReadBushesV41>, ReadGoalById<AddGoalForAll<"bushes">>},
                                        {43, ReadBlock<ReadBushes>, ReadGoalById<AddGoalForAll<"bushes">>},
                                        {44, ReadBlock<ReadBushes>, ReadGoalByFlag<AddGoalForAll<"bushes">>},
                                        {55, ReadBlock<ReadBushes>}};
constexpr BlockReader FOLIAGE_READERS[] = {{43, ReadBlock<ReadFoliage>, ReadGoalById<AddGoalForAll<"elements">>},
                                           {44, ReadBlock<ReadFoliage>, ReadGoalByFlag<AddGoalForAll<"elements">>},
                                           {55, ReadBlock<ReadFoliage>}};

} // namespace

extern const MechKind BUSH_MECH = MechKindOf<BushMech>;
extern const MechKind FOLIAGE_MECH = MechKindOf<FoliageMech>;
extern const LevelDataKind BUSH_DATA{MakeLevelMech<SpreadableElementLevelMech>, BUSH_READERS};
extern const LevelDataKind FOLIAGE_DATA{MakeLevelMech<SpreadableElementLevelMech>, FOLIAGE_READERS};

} // namespace Quillmont::Match3

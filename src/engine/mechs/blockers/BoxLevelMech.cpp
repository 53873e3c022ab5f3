/*
 * Reads the boxes of a level from its data block, for plain and coloured boxes alike. Both kinds
 * share one reader function and one class for the result, and differ in their reader tables; only
 * the table for plain boxes has goal readers.
 */
#include "engine/mechs/blockers/BoxLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(BoxLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& box : block.List("boxes"))
        mech.boxes.push_back({block.ToCell(box["p"]), LevelBlock::ToInt(box["l"]), block.ToColorId(box["c"])});
}

constexpr BlockReader READERS[] = {{20, ReadBlock<Read>},
                                   {30, ReadBlock<Read>, ReadGoalById<AddGoalForAll<"boxes">>},
                                   {44, ReadBlock<Read>, ReadGoalByFlag<AddGoalForAll<"boxes">>},
                                   {55, ReadBlock<Read>}};
constexpr BlockReader COLOR_BOX_READERS[] = {{84, ReadBlock<Read>}};

} // namespace

// A const at namespace scope is local to its file by default; extern lets other files link to it.
extern const LevelDataKind BOX_DATA{MakeLevelMech<BoxLevelMech>, READERS};
extern const LevelDataKind COLOR_BOX_DATA{MakeLevelMech<BoxLevelMech>, COLOR_BOX_READERS};

} // namespace Quillmont::Match3

/*
 * Registers the cookie mech and the readers for four versions of its block. All of them take the
 * elements from "cookies"; the first three read a goal from the block too, each in its own way,
 * and the one for 55 reads none.
 */
#include "engine/mechs/tiles/CookieMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(ElementTileLevelMech& mech, const LevelBlock& block) { mech.Read(block, "cookies"); }

void AddGoalV20(LegacyGoals& goals, const LevelBlock& block) {
    const int count = block.Int("goalCount");
    // The last argument tells whether the goal asks for all listed cookies: with 12 in the list,
    // 12 gives true and 11 false.
    goals.Add(count, 0, count == static_cast<int>(block.List("cookies").size()));
}

constexpr BlockReader READERS[] = {{20, ReadBlock<Read>, ReadGoalById<AddGoalV20>},
                                   {28, ReadBlock<Read>, ReadGoalById<AddGoalForAllOrSome<"cookies">>},
                                   {44, ReadBlock<Read>, ReadGoalByFlag<AddGoalForAllOrSome<"cookies">>},
                                   {55, ReadBlock<Read>}};

} // namespace

extern const MechKind COOKIE_MECH = MechKindOf<CookieMech>;
extern const LevelDataKind COOKIE_DATA{MakeLevelMech<ElementTileLevelMech>, READERS};

} // namespace Quillmont::Match3

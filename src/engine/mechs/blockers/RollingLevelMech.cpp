/*
 * Turns the level data of rulers and towels into the object list that their mechs load from.
 * ReadObject checks what both have in common, a straight direction and a length that fits the
 * board; ReadRulers and ReadTowels then add the look or the colour. The reader tables tie these
 * functions to the two kinds of level data.
 */
#include "engine/mechs/blockers/RollingLevelMech.h"
#include "base/Text.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

/// They lie straight, and on the board from end to end.
RollingLevelMech::Object ReadObject(const LevelBlock& block, const Base::Json& data, int minLength) {
    const GridCell headPos = block.ToCell(data["p"]);
    const GridDir dir = block.ToDir(data["d"]);
    const int length = LevelBlock::ToInt(data["l"]);
    if (!dir.IsMain()) block.Refuse("invalid dir");
    // The last cell is length - 1 steps from the head: from column 2, a length of 3 along the row
    // ends in column 4. The bounds on the length are tested first, so a huge one never gets into
    // the multiplication.
    if (length < minLength || length > block.BoardArea().CellCount() ||
        !block.BoardArea().HasCell(headPos + dir.Vector() * (length - 1)))
        block.Refuse(Base::Format("invalid length: {0}", length));
    return {headPos, dir, length};
}

void ReadRulers(RollingLevelMech& mech, const LevelBlock& block) {
    // RulerMech counts length - 1 steps for a ruler, so one of a single cell would have nothing to
    // roll up.
    constexpr int MIN_LENGTH = 2;
    for (const Base::Json& ruler : block.List("rulers"))
        mech.objects.emplace_back(ReadObject(block, ruler, MIN_LENGTH)).variation = LevelBlock::ToInt(ruler["v"]);
}
void ReadTowels(RollingLevelMech& mech, const LevelBlock& block) {
    // One cell is enough here, because the last cell of a towel takes a hit of its own.
    constexpr int MIN_LENGTH = 1;
    for (const Base::Json& towel : block.List("towels"))
        mech.objects.emplace_back(ReadObject(block, towel, MIN_LENGTH)).colorId = block.ToColorId(towel["c"]);
}

constexpr BlockReader RULER_READERS[] = {{42, ReadBlock<ReadRulers>, ReadGoalById<AddGoalForAll<"rulers">>},
                                         {44, ReadBlock<ReadRulers>, ReadGoalByFlag<AddGoalForAll<"rulers">>},
                                         {55, ReadBlock<ReadRulers>}};
constexpr BlockReader TOWEL_READERS[] = {{68, ReadBlock<ReadTowels>}};

} // namespace

// Both kinds make the same class, so whoever loads from it has to ask by ID as well.
extern const LevelDataKind RULER_DATA{MakeLevelMech<RollingLevelMech>, RULER_READERS};
extern const LevelDataKind TOWEL_DATA{MakeLevelMech<RollingLevelMech>, TOWEL_READERS};

} // namespace Quillmont::Match3

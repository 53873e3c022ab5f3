/*
 * Reads elements that need just a cell, a level and a variation. Four kinds of element share this
 * reader and the class it fills, and differ in the name of their list and the number in their
 * reader table.
 */
#include "engine/mechs/blockers/CellElementLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

// The list's name is a template argument so that each instance remains a plain function of mech
// and block, as ReadBlock is given elsewhere.
template<ListKey KEY>
void Read(CellElementLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& element : block.List(KEY.text))
        mech.elements.push_back(
            {block.ToCell(element["p"]), LevelBlock::ToInt(element["l"]), LevelBlock::ToInt(element["v"])});
}

constexpr BlockReader SCULPT_READERS[] = {{66, ReadBlock<Read<"sculpts">>}};
constexpr BlockReader POPCORN_READERS[] = {{56, ReadBlock<Read<"popcorns">>}};
constexpr BlockReader GRASS_SACK_READERS[] = {{72, ReadBlock<Read<"sacks">>}};
constexpr BlockReader ICE_BLOCK_READERS[] = {{74, ReadBlock<Read<"elems">>}};

} // namespace

// All four make the same class, so the class alone does not tell their data apart.
extern const LevelDataKind SCULPT_DATA{MakeLevelMech<CellElementLevelMech>, SCULPT_READERS};
extern const LevelDataKind POPCORN_DATA{MakeLevelMech<CellElementLevelMech>, POPCORN_READERS};
extern const LevelDataKind GRASS_SACK_DATA{MakeLevelMech<CellElementLevelMech>, GRASS_SACK_READERS};
extern const LevelDataKind ICE_BLOCK_DATA{MakeLevelMech<CellElementLevelMech>, ICE_BLOCK_READERS};

} // namespace Quillmont::Match3

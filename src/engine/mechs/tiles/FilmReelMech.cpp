/*
 * Registers the film reel mech and its block readers, of which only the one for 54 reads a goal
 * too.
 */
#include "engine/mechs/tiles/FilmReelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(ElementTileLevelMech& mech, const LevelBlock& block) { mech.Read(block, "reels"); }
void ReadV73(ElementTileLevelMech& mech, const LevelBlock& block) {
    Read(mech, block);
    // With 1, FilmReelRules accepts weak hits at levels above 1 as well.
    mech.altMode = block.Int("altMode") == 1;
}

constexpr BlockReader READERS[] = {
    {54, ReadBlock<Read>, ReadGoalByMode<"reels">}, {55, ReadBlock<Read>}, {73, ReadBlock<ReadV73>}};

} // namespace

extern const MechKind FILM_REEL_MECH = MechKindOf<FilmReelMech>;
extern const LevelDataKind FILM_REEL_DATA{MakeLevelMech<ElementTileLevelMech>, READERS};

} // namespace Quillmont::Match3

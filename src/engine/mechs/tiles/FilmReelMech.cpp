#include "engine/mechs/tiles/FilmReelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

constexpr std::string_view REELS = "reels";

void Read(ElementTileLevelMech& mech, const LevelBlock& block) { mech.Read(block, REELS); }
void ReadV73(ElementTileLevelMech& mech, const LevelBlock& block) {
    mech.Read(block, REELS);
    mech.altMode = block.Int("altMode") == 1;
}

void ReadGoalV54(LegacyGoals& goals, const LevelBlock& block) {
    const Base::Json& goal = block["goal"];
    const int mode = LevelBlock::ToInt(goal["m"]);
    if (mode == 1) goals.Add(static_cast<int>(block.List(REELS).size()), 0, true);
    if (mode == 2) goals.Add(LevelBlock::ToInt(goal["c"]), 0, false);
}

constexpr BlockReader READERS[] = {{54, ReadBlock<Read>, ReadGoalV54}, {55, ReadBlock<Read>}, {73, ReadBlock<ReadV73>}};

} // namespace

extern const MechKind FILM_REEL_MECH = MechKindOf<FilmReelMech>;
extern const LevelDataKind FILM_REEL_DATA{MakeLevelMech<ElementTileLevelMech>, READERS};

} // namespace Quillmont::Match3

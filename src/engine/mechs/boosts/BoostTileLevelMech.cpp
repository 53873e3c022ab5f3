/*
 * Turns level blocks into the start positions of boost tiles: plain cells for bombs, jets and
 * colour bombs, cells with an orientation for lines.
 */
#include "engine/mechs/boosts/BoostTileLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(BoostTileLevelMech& mech, const LevelBlock& block) {
    // Cells A, B, A give A, B, and cells from an earlier call count too. A second A would make
    // BombMech::Load put two tiles into one cell.
    for (const GridCell cell : block.Cells("tiles"))
        if (std::ranges::find(mech.tilePoses, cell) == mech.tilePoses.end()) mech.tilePoses.push_back(cell);
}

void ReadLines(LineLevelMech& mech, const LevelBlock& block) {
    // Repeated cells are kept here, unlike in Read.
    for (const Base::Json& tile : block.List("tiles"))
        mech.tiles.push_back({block.ToCell(tile["p"]), GridOrient::FromId(LevelBlock::ToInt(tile["o"]))});
}

constexpr BlockReader READERS[] = {{20, ReadBlock<Read>}, {50, ReadBlock<Read>}};
constexpr BlockReader LINE_READERS[] = {{20, ReadBlock<ReadLines>}, {50, ReadBlock<ReadLines>}};

} // namespace

extern const LevelDataKind BOMB_DATA{MakeLevelMech<BoostTileLevelMech>, READERS};
extern const LevelDataKind JET_DATA{MakeLevelMech<JetLevelMech>, READERS};
extern const LevelDataKind COLOR_BOMB_DATA{MakeLevelMech<BoostTileLevelMech>, READERS};
extern const LevelDataKind LINE_DATA{MakeLevelMech<LineLevelMech>, LINE_READERS};

} // namespace Quillmont::Match3

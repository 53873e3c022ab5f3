/*
 * Reads the level data of the coins: how many may be on the board and where they lie at the start.
 */
#include "engine/mechs/tiles/CoinLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(CoinLevelMech& mech, const LevelBlock& block) {
    mech.maxCoinsOnBoard = block.Int("maxOnBoard");
    mech.coinPoses = block.Cells("coins");
}

constexpr BlockReader READERS[] = {{76, ReadBlock<Read>}};

} // namespace

extern const LevelDataKind COIN_DATA{MakeLevelMech<CoinLevelMech>, READERS};

} // namespace Quillmont::Match3

/*
 * Turns the level blocks of flower pots, books and aquariums into one common shape: a limit for
 * the board, the starting tiles and the receivers they fly to. The readers differ only in the keys
 * they look up and in how a receiver gets its group and count. The tables at the end tie a number
 * to a block reader and, in some rows, a goal reader.
 */
#include "engine/mechs/transfer/TileReceiverLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void ReadColoredTiles(TileReceiverLevelMech& mech, const LevelBlock& block, const char* key) {
    for (const Base::Json& tile : block.List(key))
        mech.tiles.push_back({block.ToCell(tile["p"]), block.ToColorId(tile["c"])});
}
// Leaves count at 0; a kind that counts something fills it in afterwards, as ReadBooks does.
TileReceiverLevelMech::Receiver ReadReceiver(const LevelBlock& block, const Base::Json& data) {
    return {{block.ToCell(data["p1"]), block.ToCell(data["p2"])}, LevelBlock::ToInt(data["g"])};
}

void ReadFlowerPots(TileReceiverLevelMech& mech, const LevelBlock& block) {
    mech.maxTilesOnBoard = block.Int("maxPotOnBoard");
    ReadColoredTiles(mech, block, "pots");
    for (const Base::Json& shelf : block.List("shelves")) mech.receivers.push_back(ReadReceiver(block, shelf));
}
/// Shelves were served in the order of the level.
void ReadFlowerPotsV37(TileReceiverLevelMech& mech, const LevelBlock& block) {
    // This has to run first, as it fills the receivers. The loop then overwrites the groups just
    // read: three shelves get 1, 2 and 3 in list order, whatever "g" held.
    ReadFlowerPots(mech, block);
    int groupId = 0;
    for (TileReceiverLevelMech::Receiver& shelf : mech.receivers) shelf.groupId = ++groupId;
}
void ReadBooks(TileReceiverLevelMech& mech, const LevelBlock& block) {
    mech.maxTilesOnBoard = block.Int("maxBookOnBoard");
    ReadColoredTiles(mech, block, "books");
    // emplace_back returns the stored receiver, so the count lands in the list and not in a copy.
    for (const Base::Json& bookcase : block.List("bookcases"))
        mech.receivers.emplace_back(ReadReceiver(block, bookcase)).count = LevelBlock::ToInt(bookcase["c"]);
}
void ReadAquariums(TileReceiverLevelMech& mech, const LevelBlock& block) {
    constexpr int AQUARIUM_SIZE = 2;
    mech.maxTilesOnBoard = block.Int("maxFishFoodOnBoard");
    // The level gives food no colour, so colorId stays empty.
    for (const GridCell pos : block.Cells("fishFoods")) mech.tiles.push_back({pos, {}});
    for (const Base::Json& aquarium : block.List("aquariums"))
        mech.receivers.push_back({block.ToRect(aquarium["p"], AQUARIUM_SIZE, AQUARIUM_SIZE),
                                  LevelBlock::ToInt(aquarium["g"]), LevelBlock::ToInt(aquarium["c"])});
}

constexpr BlockReader FLOWER_POT_READERS[] = {
    {37, ReadBlock<ReadFlowerPotsV37>, ReadGoalById<AddGoalForAll<"shelves">>},
    {42, ReadBlock<ReadFlowerPots>, ReadGoalById<AddGoalForAll<"shelves">>},
    {44, ReadBlock<ReadFlowerPots>, ReadGoalByFlag<AddGoalForAll<"shelves">>},
    {55, ReadBlock<ReadFlowerPots>}};
constexpr BlockReader BOOK_READERS[] = {{59, ReadBlock<ReadBooks>}};
constexpr BlockReader AQUARIUM_READERS[] = {{65, ReadBlock<ReadAquariums>}};

} // namespace

extern const LevelDataKind FLOWER_POT_DATA{MakeLevelMech<TileReceiverLevelMech>, FLOWER_POT_READERS};
extern const LevelDataKind BOOK_DATA{MakeLevelMech<TileReceiverLevelMech>, BOOK_READERS};
extern const LevelDataKind AQUARIUM_DATA{MakeLevelMech<TileReceiverLevelMech>, AQUARIUM_READERS};

} // namespace Quillmont::Match3

/*
 * Checks level elements that move or change by themselves: caskets, nesting cats, kites, water and
 * ducks. Some tests only load a level from JSON blocks and compare the result code; the others
 * play a round, in which hits on single cells or spent turns drive the element, and then look at
 * its cell, its locks and the goal count. Positions in the blocks are cell numbers counted row by
 * row, so 4 on a board three cells wide is (1,1). Lists of tiles are held by reference, so they
 * show what the round has done since.
 */
#include "engine/mechs/ElementTest.h"
#include "engine/mechs/tiles/CasketMech.h"
#include "engine/mechs/tiles/DuckMech.h"
#include "engine/mechs/tiles/KiteMech.h"
#include "engine/mechs/tiles/NestingCatMech.h"
#include "engine/mechs/tiles/WaterMech.h"

using namespace Quillmont;
using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;
namespace Code = LevelLoadingResultCode;

// --- Caskets

namespace {

// Takes the objects already joined by commas, without the brackets around them.
std::string Caskets(const std::string& list) { return TestLevel::Block("casket", 58, R"({"caskets":[)" + list + "]}"); }

} // namespace

TEST(Casket, GetsTheRingsThatTheGoalNeeds) {
    // All but the first begin with a comma, so they can only be appended to it.
    const std::string on = R"({"p":0,"l":1,"r":1})", off = R"(,{"p":1,"l":1})", random1 = R"(,{"p":2,"l":1,"r":2})",
                      random2 = R"(,{"p":3,"l":1,"r":2})";
    struct Case {
        std::string caskets;
        int goalCount;
        int code;
    };
    // Only caskets with r count towards the goal. One with 1 and two with 2 cover a goal of 3;
    // with one of the latter missing just 2 are left, and loading fails. A goal of 1 is met by the
    // first alone.
    for (const auto& [caskets, goalCount, code] : {Case{on + off + random1 + random2, 3, Code::OK},
                                                   {on + off + random1, 3, Code::NOT_ENOUGH_RING_MARKS},
                                                   {on + off, 1, Code::OK}})
        EXPECT_EQ(LoadCode({.blocks = {Goals(MechId::CASKET, goalCount), Caskets(caskets)}}), code) << caskets;
    EXPECT_EQ(LoadCode({.blocks = {Caskets(on)}}), Code::CASKET_GOAL_NOT_FOUND);
}

TEST(Casket, CountsOnlyWithARing) {
    TestRound test(
        {.rows = {"..."}, .blocks = {Goals(MechId::CASKET, 1), Caskets(R"({"p":0,"l":2,"r":1},{"p":1,"l":1,"r":2})")}});
    CasketMech& caskets = *test.round.FindMech<CasketMech>();
    test.Put(0, 2);
    EXPECT_FALSE(test.api.NearbyPosActionMech().TryTrigger({0, 2}, {0, 1}));
    // The goal of 1 is already covered by the casket at (0,0), so this one, with r 2, gets no
    // ring. It goes without counting, and its cell is free by 50.
    HitCell(test, 0, 1, EHitStrength::Weak);
    EXPECT_EQ(GoalCount(test), 0);
    test.round.Update(50);
    EXPECT_EQ(test.Cell(0, 1).tileFixLockCount, 0);
    HitCell(test, 0, 0);
    // The first of two hits shows in the progress at once, though the goal counts only after the
    // second.
    EXPECT_EQ(caskets.GetAccurateRoundGoalProgress(0)->Text(), M3CountRelation(2, 1).Text());
    HitCell(test, 0, 0);
    EXPECT_TRUE(caskets.GetAccurateRoundGoalProgress(0)->IsComplete());
    EXPECT_EQ(GoalCount(test), 1);
    test.round.Update(599);
    // With a ring the cell stays locked much longer, here at least 599.
    EXPECT_EQ(test.Cell(0, 0).tileFixLockCount, 1);
}

// --- Nesting cats

TEST(NestingCat, ComesOutAndChangesPlaces) {
    TestRound test(
        {.rows = {"#.#", "...", "###"},
         .blocks = {Goals(MechId::NESTING_CAT, 1), TestLevel::Block("box", 55, R"({"boxes":[{"p":5,"l":1}]})"),
                    TestLevel::Block("nesting-cat", 77, R"({"cats":[{"p":4,"clrs":[2,4,1]}]})")}});
    Tile& left = test.Put(1, 0, 3);
    // Leaves (1,0) as the one way out: (0,1) is locked, (1,2) holds a box and (2,1) is a hole.
    test.api.AddCellLock(test.Cell(0, 1));
    const auto& cats = test.round.FindMech<NestingCatMech>()->Tiles();
    HitCell(test, 1, 1, EHitStrength::Weak);
    ASSERT_EQ(cats.size(), 1u);
    // The second of the colours listed in clrs, which it shows once the first hit has brought it
    // out.
    EXPECT_EQ(cats[0]->ColorId(), 4);
    HitWave wave;
    Hit hit(wave);
    test.api.HitMech().HitTile(*cats[0], hit);
    EXPECT_EQ(cats[0]->order, 1) << "it is on its way";
    // While the two change places, nothing else may be put into the cell the cat is heading for.
    EXPECT_FALSE(test.api.IsTileSpawnOrReplaceAllowedAtCell(&test.Cell(1, 0)));
    test.round.Update(NestingCatMech::SWAP_DURATION);
    EXPECT_EQ(cats[0]->fixedCell, &test.Cell(1, 0)) << "the only neighbour that is free to go";
    EXPECT_EQ(left.fixedCell, &test.Cell(1, 1));
    // Now the cat at (1,0) has holes above and below and a locked cell beside it. The hit must
    // neither move it nor leave its own cell locked.
    test.api.AddCellLock(test.Cell(1, 1));
    HitCell(test, 1, 0);
    test.round.Update(NestingCatMech::SWAP_DURATION);
    EXPECT_EQ(cats[0]->fixedCell, &test.Cell(1, 0)) << "no room anywhere";
    EXPECT_EQ(test.Cell(1, 0).tileFixLockCount, 0);
    // The last hit takes the cat off the board, and only now does the goal count it.
    HitCell(test, 1, 0);
    EXPECT_TRUE(cats.empty());
    EXPECT_EQ(GoalCount(test), 1);
}

// --- Kites

namespace {

std::string Kites(const std::string& kites, int generatorCell) {
    // Doubled braces come out as single ones, and {0} and {1} are filled in. An empty list with
    // cell 0 gives {"kites":[],"generators":{"pos":[0],"prob":1}}.
    return TestLevel::Block(
        "kite", 62, Base::Format(R"({{"kites":[{0}],"generators":{{"pos":[{1}],"prob":1}}}})", kites, generatorCell));
}

} // namespace

TEST(Kite, NeedsAGoalAndAGenerator) {
    const std::string two = R"({"p":0,"c":1},{"p":1,"c":2})";
    // Each level mends the fault of the one before: first there is no goal, then two kites for a
    // goal of 1, then a fitting goal but no generator.
    EXPECT_EQ(LoadCode({.blocks = {Kites(two, 2)}}), Code::KITE_GOAL_NOT_FOUND);
    EXPECT_EQ(LoadCode({.blocks = {Goals(MechId::KITE, 1), Kites(two, 2)}}), Code::TOO_MANY_KITES);
    EXPECT_EQ(LoadCode({.blocks = {Goals(MechId::KITE, 2), TestLevel::Block("kite", 62, "{}")}}),
              Code::KITE_GENERATOR_REQUIRED);
}

TEST(Kite, RisesWithEveryTurnUntilItIsGone) {
    // The kite starts at the bottom of the column and the generator sits in the top cell. Each
    // turn it changes places with the tile above it.
    TestRound test({.rows = {".", ".", "."}, .blocks = {Goals(MechId::KITE, 2), Kites(R"({"p":2,"c":1})", 0)}});
    const auto& kites = test.round.FindMech<KiteMech>()->Tiles();
    Tile &middle = test.Put(1, 0, 3), &top = test.Put(0, 0, 2);
    test.round.Update(100);
    test.api.TurnMech().SpendTurn({});
    // Input stays off until the kite has arrived, so no move can get in between.
    EXPECT_FALSE(test.api.InputMech().IsInputEnabled());
    test.Settle();
    EXPECT_TRUE(test.api.InputMech().IsInputEnabled());
    EXPECT_EQ(kites[0]->fixedCell, &test.Cell(1, 0));
    EXPECT_EQ(middle.fixedCell, &test.Cell(2, 0));
    EXPECT_TRUE(test.round.FindMech<KiteMech>()->Generators()[0].isCharged);
    SpendTurn(test);
    // The generator was charged after the first turn, but the kite now lies in its cell, so none
    // is born.
    EXPECT_EQ(kites[0]->fixedCell, &test.Cell(0, 0)) << "the generator had to wait";
    EXPECT_EQ(top.fixedCell, &test.Cell(1, 0));
    SpendTurn(test);
    // From the top cell the kite leaves the board. That doesn't count for the goal, which is why
    // the generator may send another.
    EXPECT_TRUE(kites.empty());
    SpendTurn(test);
    EXPECT_EQ(kites.size(), 1u) << "another one comes for it";
    EXPECT_EQ(GoalCount(test), 0);
}

TEST(Kite, RisesThroughPortals) {
    // The portal links (1,0), where the kite starts, with (0,1). Above the kite is a hole, so it
    // must trade with the tile at the far end, which comes back through the portal.
    TestRound test(
        {.rows = {"#.", ".."},
         .blocks = {Goals(MechId::KITE, 1), Kites(R"({"p":2,"c":1})", 0),
                    TestLevel::Block("portal", 26, R"({"portals":[{"g1":{"p":2,"d":4},"g2":{"p":1,"d":2}}]})")}});
    test.Put(1, 1, 2);
    Tile& behindPortal = test.Put(0, 1, 4);
    test.round.Update(100);
    SpendTurn(test);
    EXPECT_EQ(test.round.FindMech<KiteMech>()->Tiles()[0]->fixedCell, &test.Cell(0, 1));
    EXPECT_EQ(behindPortal.fixedCell, &test.Cell(1, 0));
}

TEST(Kite, IsBornInTheColourOfTheTile) {
    TestRound test({.rows = {"."}, .blocks = {Goals(MechId::KITE, 1), Kites("", 0)}});
    Tile& tile = test.Put(0, 0, 3);
    test.round.Update(100);
    // The first turn leaves the tile alone; the kite is born only with the second.
    SpendTurn(test);
    EXPECT_EQ(test.Cell(0, 0).fixedTile, &tile);
    test.api.TurnMech().SpendTurn({});
    test.round.Update(100);
    // Between tile and kite the cell is empty, but nothing else may be put there.
    EXPECT_FALSE(test.Cell(0, 0).fixedTile);
    EXPECT_FALSE(test.api.IsTileSpawnOrReplaceAllowedAtCell(&test.Cell(0, 0)));
    test.Settle();
    const auto& kites = test.round.FindMech<KiteMech>()->Tiles();
    ASSERT_EQ(kites.size(), 1u);
    EXPECT_EQ(test.Cell(0, 0).fixedTile, kites[0]);
    EXPECT_EQ(kites[0]->ColorId(), 3);
    HitCell(test, 0, 0, EHitStrength::Weak);
    HitCell(test, 0, 0);
    EXPECT_EQ(GoalCount(test), 1);
}

// --- Water and ducks

TEST(Water, RisesRowByRowAndTurnsTheFall) {
    // The water starts at row 3 and the three cans lie in that row. Three hits on two of them
    // raise it by two rows, since the weak and the strong hit on (3,0) together make one.
    TestRound test({.rows = {"...", "...", "...", "..."},
                    .blocks = {TestLevel::Block("water", 55,
                                                R"({"row":3,"tiles":[{"p":9,"c":1,"d":4},)"
                                                R"({"p":10,"c":1,"d":4},{"p":11,"c":4,"d":4}]})")},
                    .goals = R"({"dmi":20,"smi":62,"c":2,"si":4},{"dmi":20,"smi":40,"c":9,"si":1})"});
    WaterMech& water = *test.round.FindMech<WaterMech>();
    Tile& tile = test.Put(0, 0, 2);
    test.Settle();
    EXPECT_EQ(tile.fixedCell, &test.Cell(2, 0)) << "it falls to the water";
    HitCell(test, 3, 0, EHitStrength::Weak);
    HitCell(test, 3, 0);
    HitCell(test, 3, 1);
    // The rows are gained one after the other, each after its own delay: from 3 to 2, then to 1.
    test.round.Update(WaterMech::RISE_DELAY);
    EXPECT_EQ(water.CurrentWaterRow(), 2);
    test.round.Update(WaterMech::RISE_DELAY);
    EXPECT_EQ(water.CurrentWaterRow(), 1);
    EXPECT_EQ(GoalCount(test), 2);
    test.Settle();
    EXPECT_EQ(tile.fixedCell, &test.Cell(1, 0)) << "it rises to the air";
    EXPECT_TRUE(water.Tiles().empty());
    ASSERT_TRUE(test.Cell(1, 2).fixedTile);
    EXPECT_TRUE(test.Cell(1, 2).fixedTile->IsSimpleTile()) << "the can that was left over";
    EXPECT_EQ(test.Cell(1, 2).fixedTile->ColorId(), 4);
}

TEST(Water, LosesNoCanThatDidNotMoveIt) {
    TestRound test({.rows = {"...", "...", "...", "..."},
                    .blocks = {Goals(MechId::WATER, 2, 0, GridDir::UP),
                               TestLevel::Block("water", 55,
                                                R"({"maxCansOnBoard":5,"row":2,"tiles":[)"
                                                R"({"p":3,"c":1,"d":4},{"p":4,"c":1,"d":2}]})")}});
    WaterMech& water = *test.round.FindMech<WaterMech>();
    const TileGenerationSource& cans = water.GetOwnTileGenerationSource(1);
    test.HoldTiles();
    // Counting has an effect: each can is really created, and the loop ends only because the
    // source then closes. The can made by the first count is therefore still there at the second.
    const auto canCount = [&] {
        int count = 0;
        for (; cans.IsEnabledForGeneratorMech(true); ++count) water.GetOwnTileGenerationSource(1).CreateTile();
        return count;
    };
    EXPECT_EQ(canCount(), 1) << "two rows to go, and one can is there";
    HitCell(test, 1, 0);
    HitCell(test, 1, 1);
    test.round.Update(WaterMech::RISE_DELAY);
    // One tile raises the water and the other lowers it, so the level stays the same and both rows
    // are still to go.
    EXPECT_EQ(water.CurrentWaterRow(), 2);
    EXPECT_EQ(canCount(), 1) << "for the one that the sponge has undone";
    EXPECT_FALSE(water.GetOwnTileGenerationSource(6).IsEnabledForGeneratorMech(false)) << "0 sponges are none at all";
}

TEST(Water, RefusesAGoalToTheSide) {
    const TestLevel level{.blocks = {Goals(MechId::WATER, 2, 0, GridDir::LEFT), TestLevel::Block("water", 55, "{}")}};
    // This comes as an exception, not as a result code like the faults in the other blocks.
    EXPECT_THROW(LoadCode(level), M3Exception);
}

TEST(Duck, RisesThroughTheWaterToItsReceiver) {
    // Water up to row 0 covers the whole column, so the duck rises from the bottom cell to the
    // receiver at the top without a hit or a turn.
    TestRound test({.rows = {".", ".", "."},
                    .blocks = {Goals(MechId::DUCK, 1), TestLevel::Block("water", 55, R"({"row":0})"),
                               TestLevel::Block("duck", 55, R"({"maxTotal":1,"tiles":[2],"receivers":[0]})")}});
    test.Settle();
    EXPECT_TRUE(test.round.FindMech<DuckMech>()->Tiles().empty());
    EXPECT_EQ(GoalCount(test), 1);
}

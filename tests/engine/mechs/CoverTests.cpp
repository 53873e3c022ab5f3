/*
 * Tests the things that lie over, under or between tiles, each on a tiny level built from JSON
 * blocks. A test usually puts tiles down, hits cells, lets the board settle and then compares
 * three views: the element in the cell, the goal count and the finer count of steps. Positions in
 * the blocks count cells row by row, so p 3 on a board two cells wide is row 1, column 1. Tiles
 * fall while the board settles unless HoldTiles was called, so that call has to come before any
 * check on tiles that should stay where they were put. The Showcase near the end puts many covers
 * on one board for snapshots and jet marks.
 */
#include "engine/mechs/ElementTest.h"
#include "engine/mechs/blockers/BoxMech.h"
#include "engine/mechs/blockers/EnvelopeMech.h"
#include "engine/mechs/blockers/SafeMech.h"
#include "engine/mechs/boosts/ComboMech.h"
#include "engine/mechs/covers/BlanketMech.h"
#include "engine/mechs/covers/BubbleMech.h"
#include "engine/mechs/covers/ChainMech.h"
#include "engine/mechs/covers/GiftMech.h"
#include "engine/mechs/covers/GrassMech.h"
#include "engine/mechs/covers/HollowMech.h"
#include "engine/mechs/covers/IceMech.h"
#include "engine/mechs/covers/JamMech.h"
#include "engine/mechs/covers/ParquetMech.h"
#include "engine/mechs/covers/PipeMech.h"
#include "engine/mechs/covers/PlantMechs.h"
#include "engine/mechs/covers/WallpaperMech.h"
#include "engine/rules/RoundState.h"

using namespace Quillmont;
using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

namespace {

std::string TilesAt(const char* tiles) { return TestLevel::Block("simple-tile", 55, tiles); }
// Steps count single levels where the goal counts whole elements. The pointer is dereferenced
// unchecked, so the mech must have progress to report.
const M3CountRelation& Steps(const IGoalProvideMech& mech) { return *mech.GetAccurateRoundGoalProgress(0); }

} // namespace

// The ice has levels 2, 1 and 1, which makes 4 steps, while the goal asks for 3 pieces. The tile
// starts on the level 2 ice in the top left cell.
TEST(Ice, KeepsItsTileUntilItHasMelted) {
    TestRound test(
        {.rows = {"..", "..", ".."},
         .blocks = {Goals(MechId::ICE, 3),
                    TestLevel::Block("ice", 73, R"({"elems":[{"p":0,"l":2},{"p":2,"l":1},{"p":3,"l":1}]})")}});
    IceMech& ice = *test.round.FindMech<IceMech>();
    Tile& tile = test.Put(0, 0);
    BoardCell& cell = test.Cell(0, 0);
    test.Settle();
    EXPECT_EQ(tile.fixedCell, &cell);
    EXPECT_TRUE(ice.BlocksNearbyPosActionWithCellsStably(test.Cell(0, 1), cell));

    // A weak hit leaves ice alone, so two strong ones are still needed. The first of them moves
    // the steps but not the goal, because the piece is still there.
    HitCell(test, 0, 0, EHitStrength::Weak);
    EXPECT_EQ(cell.Find<IceElement>()->level, 2);
    HitCell(test, 0, 0);
    EXPECT_EQ(cell.Find<IceElement>()->level, 1);
    EXPECT_EQ(GoalCount(test), 0);
    EXPECT_EQ(Steps(ice).CurrentCount(), 1);
    HitCell(test, 0, 0);
    EXPECT_FALSE(cell.Find<IceElement>());
    EXPECT_FALSE(tile.IsInPool()) << "the ice took the hits";
    test.Settle();
    EXPECT_EQ(tile.fixedCell, &cell) << "there is ice below";
    // Taking the ice away without a hit also counts: the goal goes from 1 to 2 and the steps from
    // 2 to 3. The last step belongs to the ice at (1,1), which nothing touches here.
    ice.RemoveGravityRouteAffectionAtCell(test.Cell(1, 0));
    test.Settle();
    EXPECT_EQ(tile.fixedCell, &test.Cell(2, 0));
    EXPECT_EQ(GoalCount(test), 2);
    EXPECT_EQ(Steps(ice).CurrentCount(), 3);
    EXPECT_EQ(Steps(ice).TotalCount(), 4);
}

// The chain hangs in the middle cell of a single column. The first tile passes it and rests at the
// bottom; the second stops in the chained cell because the bottom is taken.
TEST(Chains, LetTilesFallThrough) {
    TestRound test(
        {.rows = {".", ".", "."},
         .blocks = {Goals(MechId::CHAIN, 1), TestLevel::Block("chain", 55, R"({"elems":[{"p":1,"l":2,"f":1}]})")}});
    ChainMech& chains = *test.round.FindMech<ChainMech>();
    BoardCell& cell = test.Cell(1, 0);
    EXPECT_TRUE(cell.Find<ChainElement>()->isFlipped);
    Tile& first = test.Put(0, 0);
    test.Settle();
    EXPECT_EQ(first.fixedCell, &test.Cell(2, 0));
    Tile& second = test.Put(0, 0);
    test.Settle();
    EXPECT_EQ(second.fixedCell, &cell);
    // A tile held by a chain may not be replaced, so a boost or a new tile cannot be spawned over
    // it.
    EXPECT_FALSE(test.api.IsTileSpawnOrReplaceAllowedAtCell(&cell));
    // The weak hit does nothing and the strong one takes level 2 down to 1.
    HitCell(test, 1, 0, EHitStrength::Weak);
    HitCell(test, 1, 0);
    EXPECT_EQ(cell.Find<ChainElement>()->level, 1);
    // The robot takes the last level. The second call finds no chain any more and returns false,
    // which callers can use to tell whether something happened.
    EXPECT_TRUE(chains.ReactOnRobotMove(test.Cell(0, 0), cell));
    EXPECT_FALSE(chains.ReactOnRobotMove(test.Cell(0, 0), cell));
    EXPECT_FALSE(second.IsInPool());
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_TRUE(Steps(chains).IsComplete());
}

TEST(Covers, RideBelts) {
    TestRound test({.rows = {"..."}, .blocks = {TestLevel::Block("gift", 55, R"({"gifts":[{"p":0,"l":2,"f":1}]})")}});
    GiftMech& gifts = *test.round.FindMech<GiftMech>();
    BoardCell &from = test.Cell(0, 0), &to = test.Cell(0, 2);
    const BoardCell* moved = nullptr;
    // An empty owner for the handler. The handler writes to the locals by reference, and moved
    // stays null until the event comes, so the last check also proves that it was raised.
    struct Watcher : Base::Trackable {
    } watcher;
    gifts.ElementsMovedToCells.Add(Base::Bind(&watcher, [&](std::span<const GiftMech::MovedGift> movedGifts) {
        EXPECT_EQ(movedGifts[0].formerCell, &from);
        moved = movedGifts[0].newCell;
    }));
    // The element must be fetched before it is unfixed, since afterwards the old cell no longer
    // finds it. Between the two calls the gift is in no cell, and the move is what still leads to
    // it.
    const IConveyorMovingReactMech::Move move{&to, gifts.GetConveyorMovableElementAtCell(from)};
    gifts.UnfixElementInCellForConveyor(from);
    EXPECT_FALSE(from.Find<Gift>());
    gifts.FixElementsInCellsForConveyor({&move, 1});
    // The flower has to survive the ride, or a gift that counts for the goal would turn into one
    // that does not.
    EXPECT_TRUE(to.Find<Gift>() && to.Find<Gift>()->hasFlower);
    EXPECT_EQ(moved, &to);
}

/// The second row of the board lies under the layer, a box in its last cell.
TEST(Covers, TakeTheirTileAlongToAnotherPage) {
    // Compares with a std::string on purpose: comparing the two char pointers would compare
    // addresses, not text.
    for (const char* hider : {"box", "gift"}) {
        const std::string key = hider == std::string("box") ? "boxes" : "gifts";
        // The board is one column of twelve rows, so p is the row. Each page shows eleven rows,
        // the second beginning one row lower, which leaves row 11, with the hider and the cookie
        // in it, off the first page. Base::Format turns the doubled braces into single ones.
        TestRound test(
            {.rows = std::vector<std::string>(12, "."),
             .pages = {{0, 0, 11, 9}, {1, 0, 11, 9}},
             .blocks = {
                 TestLevel::Block("goal", 81, R"({"goals":[{"dmi":20,"smi":64,"c":1},{"dmi":20,"smi":107,"c":2}]})"),
                 TestLevel::Block("cookie", 55, R"({"maxTotal":1,"cookies":[{"p":11,"l":1}]})"),
                 TestLevel::Block("ice-block", 74, R"({"elems":[{"p":0,"l":1},{"p":10,"l":1}]})"),
                 TestLevel::Block("conveyor", 25, R"({"conveyors":[{"cells":[10,11]}]})"),
                 TestLevel::Block(hider, 55, Base::Format(R"({{"{0}":[{{"p":11,"l":3}}]}})", key))}});
        SpendTurn(test);
        // The goal must still stand at 0 before each of the four hits. A hider that lost its tile
        // on the way to the new page, or let it go too soon, would break one of these checks.
        for (int hits = 0; hits < 4; ++hits) {
            EXPECT_EQ(GoalCount(test), 0);
            HitCell(test, 10, 0);
            ExpectRest(test);
        }
        EXPECT_EQ(GoalCount(test), 1) << hider;
    }
}

// Cells 3, 4 and 5 are the lower row. The jam run counts jam for its goal, the hollow run counts
// tiles, so the same hits give 2 in one and 0 in the other at the check below.
TEST(Hollows, AndJamTakeOneHitForTheWholeCell) {
    for (const bool isJam : {false, true}) {
        SCOPED_TRACE(isJam);
        TestRound test({.rows = {"...", "..."},
                        .blocks = {Goals(isJam ? MechId::JAM : MechId::SIMPLE_TILE, 3, 0, isJam ? 0 : 1),
                                   isJam ? TestLevel::Block("jam", 74, R"({"jamCells":[3,4,5]})")
                                         : TestLevel::Block("hollow", 28, R"({"hollowCells":[3,4,5]})"),
                                   TestLevel::Block("box", 55, R"({"boxes":[{"p":5,"l":1}]})")}});
        Tile& tile = test.Put(1, 0);
        BoardCell& cell = test.Cell(1, 0);
        EXPECT_FALSE(cell.IsUnhidden());
        EXPECT_FALSE(test.api.HitMech().TestTileHitAllowed(&tile));
        // Asks what a strong hit would do. The answer is yes because the layer would go, although
        // the tile below cannot be hit yet.
        EXPECT_TRUE(test.api.HitMech().TestSomeEffectWillOccurOnCellStrongHit(cell));
        EXPECT_FALSE(cell.IsUnhidden()) << "a question changes nothing";
        // Even a weak hit takes the layer off, unlike ice or chains. The hit is spent on it, so
        // the tile stays.
        HitCell(test, 1, 0, EHitStrength::Weak);
        EXPECT_TRUE(cell.IsUnhidden());
        EXPECT_FALSE(tile.IsInPool());
        HitCell(test, 1, 2);
        EXPECT_TRUE(test.Cell(1, 2).Find<BaseBox>()) << "the layer shields the box";
        EXPECT_EQ(GoalCount(test), isJam ? 2 : 0);
        // With the layers gone, the same two cells pass the next hits on to the tile and the box.
        HitCell(test, 1, 0);
        HitCell(test, 1, 2);
        EXPECT_TRUE(tile.IsInPool());
        EXPECT_FALSE(test.Cell(1, 2).Find<BaseBox>());
    }
}

// The safe at cell 0 takes up 0, 1, 3 and 4. One hit on any part clears the jam from all four, so
// the goal jumps to 4 and the right column keeps its jam.
TEST(Jam, LeavesAWholeObjectAtOnce) {
    TestRound test({.rows = {"...", "..."},
                    .blocks = {Goals(MechId::JAM, 6), TestLevel::Block("jam", 74, R"({"jamCells":[0,1,2,3,4,5]})"),
                               TestLevel::Block("safe", 71, R"({"safes":[{"p":0,"l":1}]})")}});
    HitCell(test, 0, 1);
    EXPECT_EQ(GoalCount(test), 4);
    EXPECT_EQ(test.round.FindMech<JamMech>()->JamCells(), (std::vector{&test.Cell(0, 2), &test.Cell(1, 2)}));
    EXPECT_TRUE(test.Cell(0, 0).Find<Safe>()) << "the jam took the hit";
}

// A gift of level 4 hides its tile for two hits, shows it for two more and then lets it go. Weak
// hits count here like strong ones, as the first round of the loop shows.
TEST(Gifts, ShowTheirTileBeforeTheyOpen) {
    TestRound test({.rows = {"...", "..."},
                    .blocks = {TestLevel::Block("gift", 55, R"({"gifts":[{"p":0,"l":4},{"p":1,"l":4}]})"),
                               TilesAt(R"({"tiles":[{"p":0,"c":1},{"p":1,"c":1}],"noTiles":[2,3,4,5]})")}});
    GiftMech& gifts = *test.round.FindMech<GiftMech>();
    BoardCell& cell = test.Cell(0, 0);
    for (const int hitCount : {1, 2}) {
        EXPECT_FALSE(cell.fixedTile);
        HitCell(test, 0, 0, hitCount == 1 ? EHitStrength::Weak : EHitStrength::Strong);
    }
    ASSERT_TRUE(cell.fixedTile);
    Tile& tile = *cell.fixedTile;
    // Settling now proves that the half open gift still keeps the tile from falling to the free
    // cell below.
    test.Settle();
    EXPECT_EQ(tile.fixedCell, &cell) << "the gift still holds it";
    HitCell(test, 0, 0);
    HitCell(test, 0, 0);
    test.Settle();
    EXPECT_EQ(tile.fixedCell, &test.Cell(1, 0));
    // Without this the tile set free by the robot would drop to the lower row before it could be
    // checked.
    test.HoldTiles();
    // The robot opens the second gift in one move, from level 4 to nothing, and its tile comes out
    // all the same.
    EXPECT_TRUE(gifts.ReactOnRobotMove(cell, test.Cell(0, 1)));
    EXPECT_TRUE(test.Cell(0, 1).fixedTile) << "for the robot";
    EXPECT_TRUE(gifts.Elements().empty());
}

// The box with two envelopes lies in the same cell as a gift of level 4. Both ways clear the cell
// without a single hit, and both envelopes must still reach the goal.
TEST(Gifts, LeaveAnEnvelopeToItsBox) {
    using Remove = void (*)(EnvelopeMech&, TestRound&);
    // Lambdas without captures turn into plain function pointers, which is why the round is passed
    // in instead of being captured.
    const Remove ways[] = {
        [](EnvelopeMech& mech, TestRound& test) { mech.UnoccupyCellTileSlot(test.Cell(0, 1)); },
        [](EnvelopeMech& mech, TestRound& test) { mech.ReactOnRobotMove(test.Cell(0, 0), test.Cell(0, 1)); }};
    for (const Remove remove : ways) {
        TestRound test({.rows = {"...."},
                        .blocks = {Goals(MechId::ENVELOPE, 2),
                                   TestLevel::Block("envelope", 55, R"({"boxes":[{"p":1,"clrs":[1,2]}]})"),
                                   TestLevel::Block("gift", 55, R"({"gifts":[{"p":1,"l":4}]})")}});
        remove(*test.round.FindMech<EnvelopeMech>(), test);
        ExpectRest(test);
        EXPECT_EQ(GoalCount(test), 2);
    }
}

// Gift, box and cookie share cell 1 and take 3, 1 and 1 hits, one after the other. The cookie is
// won with the fifth hit and not earlier.
TEST(Gifts, MayLieOverABoxWithATileInIt) {
    TestRound test({.rows = {"..."},
                    .blocks = {Goals(MechId::COOKIE, 1), TestLevel::Block("box", 55, R"({"boxes":[{"p":1,"l":1}]})"),
                               TestLevel::Block("cookie", 55, R"({"maxTotal":1,"cookies":[{"p":1,"l":1}]})"),
                               TestLevel::Block("gift", 55, R"({"gifts":[{"p":1,"l":3}]})")}});
    for (int hits = 0; hits < 5; ++hits) {
        EXPECT_EQ(GoalCount(test), 0);
        HitCell(test, 0, 1);
        ExpectRest(test);
    }
    EXPECT_EQ(GoalCount(test), 1);
}

// Here f 1 is a sure flower, f 2 a place where one may be put, and a gift without f gets none. A
// goal of 2 therefore takes the first gift and one of the two candidates.
TEST(Gifts, GetAsManyFlowersAsTheGoalAsksFor) {
    const auto make = [](int goalCount, const char* gifts) {
        return TestLevel{.rows = {"...."},
                         .blocks = {Goals(MechId::GIFT, goalCount), TestLevel::Block("gift", 55, gifts)}};
    };
    const char* const gifts =
        R"({"gifts":[{"p":0,"l":3,"f":1},{"p":1,"l":1,"f":2},{"p":2,"l":1,"f":2},{"p":3,"l":1}]})";
    // One sure flower and two candidates make 3 at most, so a goal of 4 cannot be met and the
    // level is refused.
    EXPECT_EQ(LoadCode(make(4, gifts)), LevelLoadingResultCode::NOT_ENOUGH_FLOWER_MARKS);
    TestRound test(make(2, gifts));
    GiftMech& mech = *test.round.FindMech<GiftMech>();
    EXPECT_EQ(std::ranges::count_if(mech.Elements(), &Gift::hasFlower), 2);
    EXPECT_FALSE(test.Cell(0, 3).Find<Gift>()->hasFlower);
    // The flowered gifts have levels 3 and 1, which gives 4 steps whichever candidate was chosen.
    EXPECT_EQ(Steps(mech).TotalCount(), 4);
    HitCell(test, 0, 0);
    EXPECT_EQ(Steps(mech).CurrentCount(), 1);
    // The hit before this left level 2. Removing the gift counts both levels at once, so the steps
    // go from 1 to 3 and the goal to 1.
    mech.RemoveGravityRouteAffectionAtCell(test.Cell(0, 0));
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_EQ(Steps(mech).CurrentCount(), 3);
    HitCell(test, 0, 3);
    EXPECT_EQ(GoalCount(test), 1) << "there was none in this one";
}

// Two limits are at work: three bubbles over the whole round and two at a time on the board. A
// listed cell without a tile gets no bubble and uses up neither limit, which leaves two to be made
// later.
TEST(Bubbles, AreMadeWithinTheLimitsAndWonWithTheirTiles) {
    TestRound test({.rows = {"...."},
                    .blocks = {Goals(MechId::BUBBLE, 3), TilesAt(R"({"tiles":[{"p":0,"c":1}],"noTiles":[1,2,3]})"),
                               TestLevel::Block("bubble", 55, R"({"maxTotal":3,"maxOnBoard":2,"bubbles":[0,1]})")}});
    BubbleMech& bubbles = *test.round.FindMech<BubbleMech>();
    ASSERT_EQ(bubbles.BubbledTiles().size(), 1u) << "there was no tile in the other cell";
    // The bubble is asked for before the tile joins the board, so the tile arrives with it already
    // on. Whether it was refused has to be read from HasBubble.
    const auto generate = [&](int col) -> Tile& {
        Tile& tile = test.api.SimpleTileMech().CreateTile(true, 2);
        bubbles.TryGenerateBubbleOnTile(tile);
        test.api.AddTileOnBoard(tile);
        test.api.FixTileInCell(tile, test.Cell(0, col));
        return tile;
    };
    Tile& second = generate(1);
    EXPECT_TRUE(bubbles.HasBubble(second));
    EXPECT_FALSE(test.api.IsTileSpawnOrReplaceAllowedAtCell(second.fixedCell));
    EXPECT_FALSE(bubbles.HasBubble(generate(2))) << "two are on the board";
    // Killing a bubbled tile wins its bubble and makes room on the board, so the next request
    // succeeds and becomes the third and last.
    test.api.KillTile(second, true);
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_TRUE(bubbles.HasBubble(generate(1)));
    // This leaves one bubble on the board. The refusal after it can therefore come only from the
    // total.
    test.api.KillTile(*test.Cell(0, 0).fixedTile);
    EXPECT_FALSE(bubbles.HasBubble(generate(0))) << "three were made";
}

// The grass in cell 0 has level 1, that in cell 1 level 2; the third cell is no playable one.
TEST(Grass, IsMownBelowTheTilesAndGrowsWithItsGoal) {
    const std::string grass = TestLevel::Block("grass", 71, R"({"elements1":[0],"elements2":[1]})");
    TestRound test({.rows = {"..#"}, .blocks = {Goals(MechId::GRASS, 2), grass}});
    GrassMech& mech = *test.round.FindMech<GrassMech>();
    Tile& tile = test.Put(0, 1);
    HitCell(test, 0, 1, EHitStrength::Weak);
    EXPECT_EQ(test.Cell(0, 1).Find<GrassElement>()->level, 2);
    // A strong hit goes through to the ground: it kills the tile and lowers the grass from 2 to 1.
    // The weak hit before it did neither.
    HitCell(test, 0, 1);
    EXPECT_TRUE(tile.IsInPool());
    EXPECT_EQ(test.Cell(0, 1).Find<GrassElement>()->level, 1) << "one hit for both";
    HitCell(test, 0, 1);
    EXPECT_FALSE(test.Cell(0, 1).Find<GrassElement>());

    // Four cases in one loop: grass that grows from level 1 to 2, a bare cell that gets new grass,
    // a disabled cell and a null pointer. The last two must be ignored, which leaves two elements.
    for (BoardCell* cell : {&test.Cell(0, 0), &test.Cell(0, 1), &test.Cell(0, 2), static_cast<BoardCell*>(nullptr)})
        mech.TrySpawnMaxLevelElementAtCell(cell);
    EXPECT_EQ(mech.Elements().size(), 2u);
    EXPECT_EQ(test.Cell(0, 0).Find<GrassElement>()->level, 2);
    EXPECT_EQ(Steps(mech).TotalCount(), 3) << "only new grass makes the goal longer";
    // A level with grass but no goal for it does not load.
    EXPECT_EQ(LoadCode({.blocks = {grass}}), LevelLoadingResultCode::GRASS_GOAL_NOT_FOUND);
}

// A bush from the weak list becomes an ordinary element of level 1, placed after those of the main
// list. That is why index 0 is the bush in column 2 and index 1 the one in column 0.
TEST(Plants, OfOldFilesCountOnlyTheStrongOnesForTheGoal) {
    TestRound test({.rows = {"..."},
                    .blocks = {TestLevel::Block("bush", 41, R"({"bushes":[{"p":2,"l":2}],"weakBushes":[0]})"),
                               TestLevel::Block("foliage", 55, R"({"elements":[1]})")}});
    const auto& bushes = test.round.FindMech<BushMech>()->Elements();
    ASSERT_EQ(bushes.size(), 2u);
    EXPECT_EQ(bushes[0]->cell->Pos().col, 2);
    EXPECT_EQ(bushes[1]->level, 1);
    // The foliage between the bushes goes with one hit, and the bushes on both sides stay. The
    // list is held by reference, so its size below is the current one.
    HitCell(test, 0, 1);
    EXPECT_TRUE(test.round.FindMech<FoliageMech>()->Elements().empty());
    EXPECT_EQ(bushes.size(), 2u);
}

// Two elements for the same cell throw an exception; there is no result code for it.
TEST(Covers, CannotLieTwiceInOneCell) {
    const TestLevel level{.blocks = {TestLevel::Block("ice", 73, R"({"elems":[{"p":1,"l":1},{"p":1,"l":1}]})")}};
    EXPECT_THROW(LoadCode(level), M3Exception);
}

namespace {

/// Two blankets side by side on the upper rows; the buttons of the first take three hits.
constexpr const char* BLANKETS =
    R"({"blankets":[{"p":0,"w":2,"h":2},{"p":2,"w":1,"h":2}],"buttons":[{"p":0,"l":2},{"p":3,"l":1},{"p":2,"l":1}]})";

} // namespace

// The first blanket covers (0,0) to (1,1), with buttons of level 2 and 1 in its left column. The
// third button belongs to the narrow blanket on the right, which stays to the end.
TEST(Blankets, ComeOffRowByRowAfterTheirLastButton) {
    TestRound test({.rows = {"...", "...", "..."},
                    .blocks = {Goals(MechId::BLANKET, 3), TestLevel::Block("blanket", 55, BLANKETS)}});
    BlanketMech& blankets = *test.round.FindMech<BlanketMech>();
    Tile &upper = test.Put(0, 1), &lower = test.Put(1, 1);
    test.Settle();
    // There is no button in this cell, so the hit achieves nothing. The weak hit on a real button
    // after it does count.
    HitCell(test, 0, 1);
    HitCell(test, 0, 0, EHitStrength::Weak);
    EXPECT_EQ(test.Cell(0, 0).Find<BlanketButton>()->level, 1);
    EXPECT_EQ(GoalCount(test), 0);
    HitCell(test, 0, 0);
    HitCell(test, 1, 0);
    // Two of three buttons are off, and with levels 2, 1 and 1 that makes 3 of 4 steps.
    EXPECT_EQ(GoalCount(test), 2);
    EXPECT_EQ(Steps(blankets).CurrentCount(), 3);
    EXPECT_EQ(Steps(blankets).TotalCount(), 4);
    // The times are exact. After 699 the upper row is still covered; at 1099 it is free while the
    // lower tile is still held, and one update later the lower row lets go as well.
    test.round.Update(699);
    EXPECT_TRUE(test.Cell(0, 1).Find<Blanket>());
    test.round.Update(399 + 1);
    EXPECT_FALSE(test.Cell(0, 1).Find<Blanket>());
    EXPECT_EQ(lower.fixedCell, &test.Cell(1, 1)) << "the upper row comes first";
    test.round.Update(1);
    EXPECT_FALSE(lower.fixedCell);
    test.Settle();
    EXPECT_EQ(lower.fixedCell, &test.Cell(2, 1));
    EXPECT_NE(upper.fixedCell, &test.Cell(0, 1));
    // The lock on matching must go with the blanket. The right blanket still holds its own, so a
    // count other than 1 there would mean that the wrong lock was removed.
    EXPECT_EQ(test.Cell(0, 0).matchingLockCount, 0);
    EXPECT_EQ(test.Cell(0, 2).matchingLockCount, 1);
}

TEST(Blankets, AreRefusedWhenTheyCannotComeOff) {
    // Only the blankets and, where needed, the rows differ between the cases; the default board is
    // a full three by three.
    const auto load = [](const char* blankets, std::vector<std::string> rows = {"...", "...", "..."}) {
        return LoadCode({.rows = std::move(rows), .blocks = {TestLevel::Block("blanket", 55, blankets)}});
    };
    EXPECT_EQ(load(R"({"blankets":[{"p":0,"w":1,"h":1}]})"), LevelLoadingResultCode::BLANKET_WITHOUT_BUTTONS);
    const char* const all = R"({"blankets":[{"p":0,"w":3,"h":3}],"buttons":[{"p":0,"l":1}]})";
    EXPECT_EQ(load(all), LevelLoadingResultCode::OK);
    // A disabled cell in the middle of the blanket is accepted, one on its edge is not.
    EXPECT_EQ(load(all, {"...", ".#.", "..."}), LevelLoadingResultCode::OK);
    EXPECT_EQ(load(all, {"...", "..#", "..."}), LevelLoadingResultCode::DISABLED_CELL_UNDER_BLANKET_BOUND);
    // A safe is two cells wide and high. At 0 it fits under the blanket of the same size; at 1
    // half of it would stick out on the right.
    for (const auto& [place, code] : {std::pair{0, LevelLoadingResultCode::OK},
                                      {1, LevelLoadingResultCode::PARTIAL_MULTI_CELL_OBJECT_UNDER_BLANKET}}) {
        const std::string safe =
            TestLevel::Block("safe", 71, Base::Format(R"({{"safes":[{{"p":{0},"l":1}}]}})", place));
        const char* const blanket = R"({"blankets":[{"p":0,"w":2,"h":2}],"buttons":[{"p":0,"l":1}]})";
        EXPECT_EQ(LoadCode({.blocks = {TestLevel::Block("blanket", 55, blanket), safe}}), code);
    }
    // Broken data throws instead of returning a code: first a button outside its blanket, then a
    // blanket two wide that starts in the last column.
    EXPECT_THROW(load(R"({"blankets":[{"p":0,"w":1,"h":1}],"buttons":[{"p":1,"l":1}]})"), M3Exception);
    EXPECT_THROW(load(R"({"blankets":[{"p":2,"w":2,"h":1}],"buttons":[{"p":2,"l":1}]})"), M3Exception);
}

namespace {

// The first goal asks for two wallpapers. The inner goals are appended to the same array, so a
// text passed in has to begin with a comma.
std::string WallpaperGoals(const char* innerGoals) {
    return TestLevel::Block("goal", 81, Base::Format(R"({{"goals":[{{"dmi":20,"smi":89,"c":2}}{0}]}})", innerGoals));
}
// Two strips, each one cell wide and three high, over columns 0 and 1.
const std::string WALLPAPERS =
    TestLevel::Block("wallpaper", 75, R"({"wallpapers":[{"p":0,"w":1,"h":3},{"p":1,"w":1,"h":3}]})");

} // namespace

// In an inner goal dsi is the index of the wallpaper it belongs to. The one with index 1 hangs
// over column 1 and needs two tiles, the one with index 0 needs a single tile of another color.
TEST(Wallpapers, ComeDownWhenTheirOwnGoalsAreReached) {
    TestRound test({.rows = {"....", "....", "...."},
                    .blocks = {WallpaperGoals(R"(,{"dmi":89,"dsi":1,"smi":40,"c":2,"si":1},)"
                                              R"({"dmi":89,"dsi":0,"smi":40,"c":1,"si":2})"),
                               WALLPAPERS}});
    WallpaperMech& wallpapers = *test.round.FindMech<WallpaperMech>();
    Tile& covered = test.Put(0, 1);
    // A covered tile cannot be hit, so this must neither kill it nor count for an inner goal.
    HitCell(test, 0, 1);
    EXPECT_FALSE(covered.IsInPool());
    // Both wallpapers are still up before each of the two tiles. The second tile completes the
    // inner goal, and the wallpaper over column 1 comes down.
    for (const int count : {1, 2}) {
        EXPECT_EQ(wallpapers.Wallpapers().size(), 2u);
        test.Put(0, 3);
        HitCell(test, 0, 3);
        EXPECT_EQ(Steps(wallpapers).CurrentCount(), count);
    }
    EXPECT_EQ(wallpapers.Wallpapers().size(), 1u);
    EXPECT_EQ(GoalCount(test), 1);
    test.Settle();
    EXPECT_EQ(covered.fixedCell, &test.Cell(2, 1));

    // One that goes with its page has nothing more to do with its goal.
    wallpapers.RemoveGravityRouteAffectionAtCell(test.Cell(1, 0));
    // The wallpaper counts for the main goal although its inner goal was never met. The tile of
    // color 2 hit next would have met it, and must not count a second time.
    EXPECT_EQ(GoalCount(test), 2);
    test.Put(0, 3, 2);
    HitCell(test, 0, 3);
    EXPECT_EQ(GoalCount(test), 2);
}

// The first case leaves wallpaper 0 without a goal, which is a result code. The second names index
// 2 where there are only 0 and 1, which throws.
TEST(Wallpapers, NeedAGoalEach) {
    const auto load = [](const char* innerGoals) {
        return LoadCode({.rows = {"...", "...", "..."}, .blocks = {WallpaperGoals(innerGoals), WALLPAPERS}});
    };
    EXPECT_EQ(load(R"(,{"dmi":89,"dsi":1,"smi":40,"c":2,"si":1})"),
              LevelLoadingResultCode::WALLPAPER_WITHOUT_INNER_GOAL_FOUND);
    EXPECT_THROW(load(R"(,{"dmi":89,"dsi":2,"smi":40,"c":2,"si":1})"), M3Exception);
}

TEST(Pipes, PartTheirCellsUntilAHitCrossesThem) {
    // Edge 2 lies between the two cells of the left column.
    TestRound test({.rows = {"..", ".."}, .blocks = {TestLevel::Block("pipe", 61, R"({"pipes":[2,2]})")}});
    PipeMech& pipes = *test.round.FindMech<PipeMech>();
    BoardCell &above = test.Cell(0, 0), &below = test.Cell(1, 0);
    ASSERT_TRUE(pipes.HasPipe({above.Pos(), below.Pos()}));
    // The pipe closes the straight way down for falling tiles, but not for a portal, nor the
    // diagonal past its end.
    EXPECT_FALSE(pipes.AllowsGravityRoute(above, below, EMovingType::Default));
    EXPECT_TRUE(pipes.AllowsGravityRoute(above, below, EMovingType::Portal));
    EXPECT_TRUE(pipes.AllowsGravityRoute(above, test.Cell(1, 1), EMovingType::Default)) << "round the end of the pipe";
    // Fills the cell that the upper tile could slide into diagonally, so that only the way through
    // the pipe is left.
    Tile& blocker = test.Put(1, 1);
    Tile& tile = test.Put(0, 0);
    test.Settle();
    EXPECT_EQ(tile.fixedCell, &above);
    // Returns whether the wave was stopped at the edge. Each call makes a new wave, so no hit is
    // affected by the one before.
    const auto hit = [&](EHitStrength strength, bool isHypo) {
        HitWave wave(strength, 0, 0, false, isHypo);
        test.api.HitMech().HitCellEdge(above, below, wave, 0);
        return wave.IsStopped();
    };
    // The order matters, since the real strong hit removes the pipe. A weak wave stops and leaves
    // it, a hypothetical strong one passes and leaves it, a real strong one passes and takes it
    // away.
    EXPECT_TRUE(hit(EHitStrength::Weak, false));
    EXPECT_FALSE(hit(EHitStrength::Strong, true));
    EXPECT_FALSE(pipes.ReactOnRobotMove(test.Cell(0, 1), below)) << "a road that jumps crosses no pipe";
    EXPECT_TRUE(pipes.HasPipe({above.Pos(), below.Pos()}));
    EXPECT_FALSE(hit(EHitStrength::Strong, false));
    EXPECT_FALSE(pipes.HasPipe({above.Pos(), below.Pos()}));
    test.Settle();
    EXPECT_EQ(tile.fixedCell, &below);
    EXPECT_EQ(blocker.fixedCell, &test.Cell(1, 1));
}

// The two characters stand for BlocksDiagonal(true) and BlocksDiagonal(false). A bend such as DOWN
// and RIGHT walls off the lower right cell and blocks the one diagonal that leads into it; UP and
// LEFT block the same one from the other end. A straight run blocks both, a single end none.
TEST(Pipes, BlockTheDiagonalsThatTheyBendAround) {
    using enum PipeJoint::EPipe;
    const std::pair<int, const char*> cases[] = {
        {0, "--"},          {DOWN, "--"},        {RIGHT, "--"},        {DOWN | RIGHT, "x-"}, {DOWN | UP, "xx"},
        {RIGHT | UP, "-x"}, {DOWN | LEFT, "-x"}, {RIGHT | LEFT, "xx"}, {UP | LEFT, "x-"},    {UP | LEFT | DOWN, "xx"}};
    for (const auto& [pipes, blocked] : cases) {
        const PipeJoint joint{{}, pipes};
        EXPECT_EQ(joint.BlocksDiagonal(true), blocked[0] == 'x') << pipes;
        EXPECT_EQ(joint.BlocksDiagonal(false), blocked[1] == 'x') << pipes;
    }
}

namespace {

std::string ParquetAt(const char* cells) {
    return TestLevel::Block("parquet", 55, Base::Format(R"({{"parquetCells":[{0}]}})", cells));
}
void Trigger(TestRound& test, IBoostTileMech& mech, Tile& tile) {
    mech.TryTriggerTile(tile);
    test.Settle();
}

} // namespace

// Parquet lies in the first cell of the lower row, a chain in its last.
TEST(Parquet, SpreadsWithMatchesThatTouchIt) {
    TestRound test({.rows = {"...", "..."},
                    .blocks = {Goals(MechId::PARQUET, 5), ParquetAt("3"),
                               TestLevel::Block("chain", 55, R"({"elems":[{"p":5,"l":2}]})")}});
    // Three tiles alike fill the row and match once the board settles.
    const auto match = [&](int row) {
        for (int col = 0; col < 3; ++col) test.Put(row, col);
        test.Settle();
    };
    test.HoldTiles();
    // The matched row is right above the parquet, but no matched cell has any, so nothing spreads.
    match(0);
    EXPECT_EQ(GoalCount(test), 0) << "parquet was beside it";
    // Now the match includes the parquet cell. Of its two bare cells the middle one gets parquet
    // and the chained one does not.
    match(1);
    EXPECT_EQ(GoalCount(test), 1) << "the chain keeps it out";
    EXPECT_TRUE(test.Cell(1, 1).hasParquet);
    EXPECT_FALSE(test.Cell(1, 2).hasParquet);
}

TEST(Parquet, IsCarriedByBoostsThatStartOnItAndByLinesThatCrossIt) {
    // From 0 the line carries parquet from the start and lays 1, 3 and 4. From 1 it picks it up at
    // 2 and lays 3 and 4, while its own cell stays bare. From 3 the left half picks it up at 2 and
    // lays 1; the right half has none to lay at 4.
    for (const auto& [startCol, expected] : {std::pair{0, 3}, {1, 2}, {3, 1}}) {
        SCOPED_TRACE(startCol);
        // Parquet lies in the first cell and in the third.
        TestRound test({.rows = {"....."}, .blocks = {Goals(MechId::PARQUET, 5), ParquetAt("0,2")}});
        IBoostTileMech& lines = *test.api.LineMech();
        Tile& line = lines.CreateTileWithOrient(GridOrient::HOR);
        test.api.AddTileOnBoard(line);
        test.api.FixTileInCell(line, test.Cell(0, startCol));
        Trigger(test, lines, line);
        EXPECT_EQ(GoalCount(test), expected);
    }
}

// Popcorn on the parquet cell strews two more cells when it is hit. One cell further on, beside
// the parquet, it strews none.
TEST(Parquet, IsStrewnByPopcornThatStandsOnIt) {
    for (const auto& [popcorn, expected] : {std::pair{1, 2}, {2, 0}}) {
        SCOPED_TRACE(popcorn);
        TestRound test({.rows = {"....."},
                        .blocks = {Goals(MechId::PARQUET, 4), ParquetAt("1"),
                                   TestLevel::Block("popcorn", 56,
                                                    Base::Format(R"({{"popcorns":[{{"p":{0},"l":1}}]}})", popcorn))}});
        HitCell(test, 0, popcorn);
        test.Settle();
        EXPECT_EQ(GoalCount(test), expected);
    }
}

// The combo mech serves both swaps, so it must not remember from the first that it started on
// parquet.
TEST(Parquet, IsForgottenByCombosThatStartAgain) {
    TestRound test({.rows = {".....", ".....", ".....", ".....", "....."},
                    .blocks = {Goals(MechId::PARQUET, 24), ParquetAt("20")}});
    test.HoldTiles();
    const auto combine = [&](int row) {
        for (int col = 0; col < 2; ++col) {
            Tile& bomb = test.api.BombMech()->CreateTile();
            test.api.AddTileOnBoard(bomb);
            test.api.FixTileInCell(bomb, test.Cell(row, col));
        }
        EXPECT_TRUE(test.round.FindMech<ComboMech>()->TryPerformNearbyPosAction(test.Cell(row, 0), test.Cell(row, 1)));
        test.Settle();
        return GoalCount(test);
    };
    const int first = combine(4);
    EXPECT_GT(first, 1);
    // Clears the flags directly, which leaves the goal count as it is. Any rise after the second
    // combo could then come only from parquet carried over.
    for (BoardCell& cell : test.api.BoardCells()) cell.hasParquet = false;
    EXPECT_EQ(combine(0), first) << "this one started on bare ground";
}

namespace {

/// One of each in the upper row, over tiles.
struct Showcase : TestRound {
    // With eight columns, 0 to 7 are the upper row, one cover to a cell; jam cell 11 lies below 3,
    // and pipe edge 15 below column 7. One bubble sits on the tile inside the gift, the other on
    // the open tile at 7. Tiles are held so that they stay in their columns through all hits.
    Showcase()
        : TestRound(
              {.rows = {"........", "........"},
               .blocks = {
                   Goals(MechId::JAM, 2), TestLevel::Block("ice", 73, R"({"elems":[{"p":0,"l":2}]})"),
                   TestLevel::Block("chain", 55, R"({"elems":[{"p":1,"l":2}]})"),
                   TestLevel::Block("gift", 55, R"({"gifts":[{"p":2,"l":4}]})"),
                   TestLevel::Block("jam", 74, R"({"jamCells":[3,11]})"),
                   TestLevel::Block("hollow", 28, R"({"hollowCells":[4]})"),
                   TestLevel::Block("bush", 55, R"({"bushes":[{"p":5,"l":2}]})"),
                   TestLevel::Block("blanket", 55, R"({"blankets":[{"p":6,"w":1,"h":1}],"buttons":[{"p":6,"l":2}]})"),
                   TestLevel::Block("parquet", 55, R"({"parquetCells":[7]})"),
                   TestLevel::Block("pipe", 61, R"({"pipes":[15]})"),
                   TestLevel::Block("bubble", 55, R"({"bubbles":[2,7]})"),
                   TilesAt(R"({"tiles":[{"p":2,"c":1},{"p":7,"c":1}],"noTiles":[0,1,3,4,8,9,10,11,12,13,14,15]})")}}) {
        HoldTiles();
        Settle();
    }
    void HitAll() {
        for (int col = 0; col < 8; ++col) HitCell(*this, 0, col);
        // The pipe lies between two cells, so it gets a hit of its own on the edge.
        api.HitMech().HitOneCellEdgeOnly(Cell(0, 7), Cell(1, 7), EHitStrength::Strong, 0, 0);
        Settle();
    }
    /// The levels of what there is, and how many bubbles are left.
    std::string Text() {
        // A missing element gives a dash, so the places in the text stay in order: ice, chain,
        // gift, bush, button, then the number of bubbles. Jam, hollow, pipe and the gift's tile
        // appear as words only while they are there.
        const auto level = [](const auto* element) { return element ? Base::ToText(element->level) : "-"; };
        return level(Cell(0, 0).Find<IceElement>()) + level(Cell(0, 1).Find<ChainElement>()) +
               level(Cell(0, 2).Find<Gift>()) + (Cell(0, 2).fixedTile ? "tile" : "") +
               (Cell(0, 3).hasJam ? "jam" : "") + (Cell(0, 4).hasHollow ? "hollow" : "") +
               level(Cell(0, 5).Find<SpreadableElement>()) + level(Cell(0, 6).Find<BlanketButton>()) +
               (round.FindMech<PipeMech>()->HasPipe({GridCell{0, 7}, GridCell{1, 7}}) ? "pipe" : "") +
               Base::ToText(round.FindMech<BubbleMech>()->BubbledTiles().size());
    }
};

} // namespace

TEST(Covers, ComeBackFromASnapshot) {
    Showcase test;
    const std::string once = test.Text();
    // Reads as ice 2, chain 2, gift 4, jam, hollow, bush 2, button 2, pipe and two bubbles.
    EXPECT_EQ(once, "224jamhollow22pipe2");
    // Taken before the first hit, so loading it has to bring back elements that are gone by then
    // as well as levels that have dropped.
    const auto state = test.round.SaveState();
    test.HitAll();
    // One round takes a level from each element and removes jam, hollow and pipe. The tile at 7 is
    // killed too, which leaves the bubble in the gift.
    EXPECT_EQ(test.Text(), "11311"
                           "1");
    test.HitAll();
    // Ice, chain, bush and button are gone; the gift is at 2 and shows its tile.
    EXPECT_EQ(test.Text(), "--2tile--1");
    test.round.LoadState(*state);
    EXPECT_EQ(test.Text(), once);
    // Repeating the same two rounds checks that the restored board also behaves as before, not
    // just that it looks the same.
    test.HitAll();
    test.HitAll();
    EXPECT_EQ(test.Text(), "--2tile--1");
    EXPECT_FALSE(test.Cell(0, 6).Find<Blanket>());
}

TEST(Covers, ShowJetsWhatOpensThem) {
    Showcase test;
    // Each mark is a cell and the number of hits it takes to clear what lies there, so ice of
    // level 2 gives x2. The jam names both of its cells, and the pipe offers no cell at all.
    const std::pair<int, const char*> cases[] = {
        {MechId::ICE, "(0,0)x2"},        {MechId::CHAIN, "(0,1)x2"},  {MechId::GIFT, "(0,2)x4"},
        {MechId::JAM, "(0,3)x1(1,3)x1"}, {MechId::HOLLOW, "(0,4)x1"}, {MechId::BUSH, "(0,5)x2"},
        {MechId::BLANKET, "(0,6)x2"},    {MechId::PIPE, ""},
    };
    for (const auto& [mechId, marks] : cases) {
        MarkTrace trace;
        test.api.FindMech<IHinderingMech>(mechId)->MarkJetHitCellsForHindranceRemoval(trace);
        EXPECT_EQ(trace.text, marks) << MechName(mechId);
    }
    // For their goals also where more may come to light.
    const std::pair<int, const char*> goalCases[] = {
        {MechId::GIFT, "(0,2)x2++++++++++(0,6)x2(0,4)x1"},
        {MechId::BUBBLE, "(0,7)x1(0,6)x2(0,4)x1(0,2)x2"},
        {MechId::PARQUET, "(0,0)x2(0,1)x2(0,2)x4(0,5)x2(0,6)x2(0,4)x1"},
    };
    for (const auto& [mechId, marks] : goalCases) {
        MarkTrace trace;
        test.api.FindMech<IGoalProvideMech>(mechId)->MarkJetHitCellsForOwnGoals(trace, *test.api.GoalMech().Goals()[0]);
        EXPECT_EQ(trace.text, marks) << MechName(mechId);
    }
}

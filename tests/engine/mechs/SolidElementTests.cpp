/*
 * Short rounds on small boards check how blockers and covers take hits, lock their cells and move.
 * A test describes its level as JSON blocks, strikes cells with HitCell, pushes the clock forward
 * with Update and reads goal counts and cells in between, so both sides of a deadline can be
 * checked. ExpectRest then brings the round to rest. Cells in the JSON are numbered row by row:
 * with three columns, cell 4 is (1, 1).
 */
#include "engine/mechs/ElementTest.h"
#include "engine/mechs/blockers/ColorBoxMech.h"
#include "engine/mechs/blockers/EnvelopeMech.h"
#include "engine/mechs/blockers/HydrantMech.h"
#include "engine/mechs/blockers/RulerMech.h"
#include "engine/mechs/blockers/SculptMech.h"
#include "engine/mechs/covers/ConveyorMech.h"
#include "engine/mechs/covers/GrassMech.h"

using namespace Quillmont;
using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

namespace {

// Doubled braces come out of Format as single ones. Block("sculpt", 66, "sculpts", 4, 2) thus
// holds {"sculpts":[{"p":4,"l":2}]}, one element of level 2 on cell 4.
std::string Block(std::string_view mech, int version, std::string_view key, int cell, int level) {
    return TestLevel::Block(mech, version, Base::Format(R"({{"{0}":[{{"p":{1},"l":{2}}}]}})", key, cell, level));
}

} // namespace

// With level 2 the first hit must leave goal and tile slot as they were. The second counts and
// frees the slot at once, though the cell itself stays locked for a while.
TEST(SolidElements, TakeAsManyHitsAsTheirLevelSays) {
    const struct {
        int mechId;
        std::string block;
        EHitStrength harmless; ///< Strong when nothing is
        int lockTime;          ///< how long the cell stays closed
    } CASES[] = {{MechId::SCULPT, Block("sculpt", 66, "sculpts", 4, 2), STRONG, 350},
                 {MechId::POPCORN, Block("popcorn", 56, "popcorns", 4, 2), STRONG, 1000},
                 {MechId::ICE_BLOCK, Block("ice-block", 74, "elems", 4, 2), WEAK, 400}};
    for (const auto& [mechId, block, harmless, lockTime] : CASES) {
        SCOPED_TRACE(mechId);
        TestRound test({.blocks = {Goals(mechId, 1, 1), block}});
        // If this hit did damage, the next one would already be the second, and the goal count of
        // 0 expected below would fail.
        if (harmless == WEAK) HitCell(test, 1, 1, WEAK);
        HitCell(test, 1, 1);
        EXPECT_EQ(GoalCount(test), 0);
        EXPECT_TRUE(test.api.TestCellTileSlotOccupied(test.Cell(1, 1)));
        HitCell(test, 1, 1);
        EXPECT_EQ(GoalCount(test), 1);
        EXPECT_FALSE(test.api.TestCellTileSlotOccupied(test.Cell(1, 1)));
        // One time unit before the end the lock must still be there. A slot that is free does not
        // yet mean a cell that is free to be filled.
        test.round.Update(lockTime - 1);
        EXPECT_EQ(test.Cell(1, 1).tileFixLockCount, 1);
        ExpectRest(test);
    }
}

// The sculpt lies on cell 0, which is (0, 0). The swap is tried from both ends, because an input
// names a start and a target and must be refused whichever of the two is the sculpt.
TEST(SolidElements, AreNoPlaceToSwapTilesInto) {
    TestRound test({.rows = {"....", "...."}, .blocks = {Block("sculpt", 66, "sculpts", 0, 1)}});
    test.Put(1, 0, 1);
    for (const int col : {1, 2}) test.Put(1, col, 2);
    EXPECT_FALSE(test.round.TryTriggerInputAction({.id = InputActionId::NEARBY_POS, .pos = {0, 0}, .toPos = {1, 0}}));
    EXPECT_FALSE(test.round.TryTriggerInputAction({.id = InputActionId::NEARBY_POS, .pos = {1, 0}, .toPos = {0, 0}}));
}

TEST(Sculpt, IsAskedForWithAllOthers) {
    EXPECT_EQ(LoadCode({.blocks = {Goals(MechId::SCULPT, 1), Block("sculpt", 66, "sculpts", 4, 2)}}),
              LevelLoadingResultCode::SCULPT_GOAL_REQUIRES_ALL_MODE);
}

// The popcorn on cell 5 is at (1, 1) of a board with four columns. Its burst breaks the box at (0,
// 0), takes the one at (2, 2) from level 2 to 1 and leaves the one at (0, 3) alone, since that is
// two columns away.
TEST(Popcorn, BurstsOverAllThatIsNear) {
    TestRound test(
        {.rows = {"....", "....", "...."},
         .blocks = {Goals(MechId::BOX, 3), Block("popcorn", 56, "popcorns", 5, 1),
                    TestLevel::Block("box", 55, R"({"boxes":[{"p":0,"l":1},{"p":10,"l":2},{"p":3,"l":1}]})")}});
    HitCell(test, 1, 1);
    // The burst comes exactly 500 after the hit: nothing counts at 499, and one unit later the
    // first box does.
    test.round.Update(499);
    EXPECT_EQ(GoalCount(test), 0);
    test.round.Update(1);
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_EQ(test.Cell(2, 2).Find<BaseBox>()->level, 1);
    EXPECT_EQ(test.Cell(0, 3).Find<BaseBox>()->level, 1);
    ExpectRest(test);
}

// The only grass lies on cell 0, so the first hit already brings the count to the 1 asked for. The
// goal must stay open all the same while the sack still has grass to spread.
TEST(GrassSack, HoldsTheGrassGoalUntilItsGrassIsThere) {
    TestRound test({.blocks = {Goals(MechId::GRASS, 1), TestLevel::Block("grass", 71, R"({"elements1":[0]})"),
                               Block("grass-sack", 72, "sacks", 8, 1)}});
    HitCell(test, 0, 0);
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_FALSE(test.api.GoalMech().RoundGoalGroupInfos()[0].goals[0]->IsComplete());
    HitCell(test, 2, 2);
    test.round.Update(300);
    // The sack's own cell and its three neighbours; in the corner of a board of three by three
    // there are no others.
    for (const auto& [row, col] : {std::pair(2, 2), {1, 1}, {1, 2}, {2, 1}})
        EXPECT_TRUE(test.Cell(row, col).Find<GrassElement>());
}

// Level 3 stays 3 after a weak hit of colour 1, falls to 2 with a weak hit of colour 2 and to 1
// with a strong hit, whose colour 1 does not matter.
TEST(ColorBox, FearsMatchesOfItsColourAndAllBoosts) {
    TestRound test({.blocks = {Goals(MechId::COLOR_BOX, 1),
                               TestLevel::Block("color-box", 84, R"({"boxes":[{"p":4,"l":3,"c":2}]})")}});
    HitCell(test, 1, 1, WEAK, 1);
    EXPECT_EQ(test.Cell(1, 1).Find<ColorBox>()->level, 3);
    HitCell(test, 1, 1, WEAK, 2);
    HitCell(test, 1, 1, STRONG, 1);
    EXPECT_EQ(test.Cell(1, 1).Find<ColorBox>()->level, 1);
}

// Four hits on (1, 1) in the same instant count only two envelopes, and they count in turn: the
// first at 133, the second 100 later, at 233. The tile then in the cell has colour 1, the one of
// the three that no weak hit had.
TEST(Envelope, TearsOffOneAfterTheOther) {
    TestRound test(
        {.blocks = {Goals(MechId::ENVELOPE, 5),
                    TestLevel::Block("envelope", 73, R"({"boxes":[{"p":4,"clrs":[1,2,3]},{"p":8,"clrs":[1,1]}]})")}});
    EnvelopeMech& envelopes = *test.round.FindMech<EnvelopeMech>();
    HitCell(test, 1, 1, WEAK, 2);
    HitCell(test, 1, 1, WEAK, 3);
    HitCell(test, 1, 1, WEAK, 3);
    HitCell(test, 1, 1, STRONG, 0);
    test.round.Update(132);
    EXPECT_EQ(GoalCount(test), 0);
    test.round.Update(1);
    EXPECT_EQ(GoalCount(test), 1);
    test.round.Update(99);
    EXPECT_EQ(GoalCount(test), 1);
    test.round.Update(1);
    EXPECT_EQ(GoalCount(test), 2);
    EXPECT_EQ(test.Cell(1, 1).fixedTile->ColorId(), 1);
    // Here one envelope is on its way when the cell is cleared by force. Both envelopes of this
    // cell count at once, 2 + 2 = 4, and the pending one must not count again when its time comes.
    HitCell(test, 2, 2);
    envelopes.UnoccupyCellTileSlot(test.Cell(2, 2));
    EXPECT_EQ(GoalCount(test), 4) << "the one that was about to go counts once";
    ExpectRest(test);
    EXPECT_EQ(GoalCount(test), 4);
}

// The box on cell 4 is three cells from the hydrant on cell 1. It breaks 875 + 120 = 995 after the
// third hit, and the charge is back at 0 once the round rests.
TEST(Hydrant, StrikesWithTheThirdHit) {
    TestRound test(
        {.rows = {"....."},
         .blocks = {Goals(MechId::BOX, 2), TestLevel::Block("hydrant", 70, R"({"hydrants":[{"p":1,"od":[1,3]}]})"),
                    TestLevel::Block("box", 55, R"({"boxes":[{"p":4,"l":1}]})")}});
    for (int i = 0; i < 3; ++i) HitCell(test, 0, 1, WEAK, 0, 7);
    test.round.Update(875 + 119);
    EXPECT_EQ(GoalCount(test), 0);
    test.round.Update(1);
    EXPECT_EQ(GoalCount(test), 1) << "three cells away";
    ExpectRest(test);
    EXPECT_EQ(test.Cell(0, 1).Find<Hydrant>()->chargeCount, 0);
}

TEST(Conveyor, MovesAllButWhatIsHeldAndWhatStandsBehindIt) {
    const struct {
        const char* before; ///< colours along the belt
        const char* after;
    } CASES[] = {{"1234", "4123"}, {"12-4", "412-"}, {"1---", "-1--"}};
    // The same order as the cells 0, 1, 3, 2 of the JSON, a ring around the board. Written along
    // it, "12-4" becomes "412-": everything moves one place on, and the 4 goes from the end to the
    // start.
    constexpr GridCell BELT[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (const auto& [before, after] : CASES) {
        TestRound test({.rows = {"..", ".."},
                        .blocks = {TestLevel::Block("conveyor", 25, R"({"conveyors":[{"cells":[0,1,3,2]}]})")}});
        test.HoldTiles();
        for (std::size_t i = 0; i < std::size(BELT); ++i)
            if (before[i] != '-') test.Put(BELT[i].row, BELT[i].col, before[i] - '0');
        SpendTurn(test);
        std::string text;
        for (const GridCell pos : BELT) {
            const Tile* tile = test.Cell(pos.row, pos.col).fixedTile;
            text += tile ? static_cast<char>('0' + tile->ColorId()) : '-';
        }
        EXPECT_EQ(text, after);
    }
}

// The belt runs through cells 0, 1, 2, 5, 4, 3 and back to 0. The ruler on cell 2 stands still and
// so holds the tile on cell 1, while the box on cell 3, the last of the belt, can move on into the
// empty cell 0.
TEST(Conveyor, StopsBehindAnObstacleAsFarAsTheNextGap) {
    TestRound test({.rows = {"...", "..."},
                    .blocks = {TestLevel::Block("conveyor", 25, R"({"conveyors":[{"cells":[0,1,2,5,4,3]}]})"),
                               TestLevel::Block("ruler", 55, R"({"rulers":[{"p":2,"d":2,"l":2}]})"),
                               TestLevel::Block("box", 55, R"({"boxes":[{"p":3,"l":1}]})")}});
    test.HoldTiles();
    test.Put(0, 1, 2);
    SpendTurn(test);
    EXPECT_TRUE(test.Cell(0, 0).Find<BaseBox>()) << "a box rides into the gap";
    EXPECT_TRUE(test.Cell(0, 1).fixedTile) << "held by the ruler";
    EXPECT_TRUE(test.Cell(0, 2).Find<Ruler>());
}

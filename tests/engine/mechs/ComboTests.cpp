/*
 * Checks what happens when one boost tile is swapped onto another, by comparing a timed trace of
 * the hits with a literal text. StartCombo places both boosts and asks the combo mech directly;
 * TraceCombo then collects the trace and makes sure that no boost is left over. In the expected
 * texts the number before a colon is the moment, 12 is the cell in row 1 and column 2, and 11>12
 * is the step between these neighbours. Strikes around the swap spread from the second position,
 * so the order of the arguments matters.
 */
#include "engine/mechs/BoostTest.h"

using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

namespace {

// One side of the swap. The tests set an orientation for lines alone; the other boosts keep the
// default.
struct Boost {
    int mechId;
    GridCell pos;
    GridOrient orient = GridOrient::HOR;
};

/// Swaps the first with the second, for one turn.
void StartCombo(BoostTest& test, Boost from, Boost to) {
    test.PutBoost(from.mechId, from.pos, from.orient);
    test.PutBoost(to.mechId, to.pos, to.orient);
    BoardCell &fromCell = *test.api.GetBoardCell(from.pos), &toCell = *test.api.GetBoardCell(to.pos);
    // The result shows that the mech accepted the pair, and the check below that the swap cost
    // exactly one turn.
    EXPECT_TRUE(
        test.api.FindMech<INearbyPosActionReactMech>(MechId::COMBO)->TryPerformNearbyPosAction(fromCell, toCell));
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 1);
}

// The trace is taken before the tiles are examined, so a boost that the combo should have used up,
// or made and never fired, fails the test with its own text.
std::string TraceCombo(BoostTest& test, Boost from, Boost to) {
    StartCombo(test, from, to);
    const std::string trace = test.Trace();
    for (const Tile* tile : test.api.BoardTiles()) EXPECT_FALSE(tile->BoostMech()) << tile->Text();
    return trace;
}

} // namespace

// Both arms start at 11, the place of the second line. The step to the right comes 10 later than
// the other three, hence 830 and 850 instead of 820 and 840.
TEST(Combos, OfTwoLinesAreACross) {
    BoostTest test({"...", "...", "..."});
    EXPECT_EQ(TraceCombo(test, {MechId::LINE, {1, 0}, GridOrient::VER}, {MechId::LINE, {1, 1}}),
              "810: 11\n"
              "820: 11>10 11>01 11>21\n"
              "830: 11>12\n"
              "840: 10 01 21\n"
              "850: 12");
}

// The three columns are swept first, from 11, 10 and 12 at once; the three rows follow from 1100
// on.
TEST(Combos, OfALineAndABombAreThreeLinesEachWay) {
    BoostTest test({"...", "...", "..."});
    EXPECT_EQ(TraceCombo(test, {MechId::BOMB, {1, 0}}, {MechId::LINE, {1, 1}, GridOrient::VER}),
              "600: 11 10 12\n"
              "820: 11>01 11>21 10>00 10>20 12>02 12>22\n"
              "840: 01 21 00 20 02 22\n"
              "1100: 11 01 21\n"
              "1320: 11>12 11>10 01>02 01>00 21>22 21>20\n"
              "1340: 12 10 02 00 22 20");
}

// The blast grows by one step every 40. On this board the rings hold 1, 4, 8, 8 and 4 cells, 25 in
// all, and the corners come last at 930.
TEST(Combos, OfTwoBombsGrowStepByStep) {
    BoostTest test({".....", ".....", ".....", ".....", "....."});
    EXPECT_EQ(TraceCombo(test, {MechId::BOMB, {1, 2}}, {MechId::BOMB, {2, 2}}),
              "770: 22\n"
              "810: 22>32 32 22>12 12 22>21 21 22>23 23\n"
              "850: 32>42 42 32>31 21>31 31 32>33 23>33 33 12>02 02 12>11 21>11 11 12>13 23>13 13 21>20 20 23>24 24\n"
              "890: 42>41 31>41 41 42>43 33>43 43 31>30 20>30 30 33>34 24>34 34"
              " 02>01 11>01 01 02>03 13>03 03 11>10 20>10 10 13>14 24>14 14\n"
              "930: 41>40 30>40 40 43>44 34>44 44 01>00 10>00 00 03>04 14>04 04");
}

// Along a straight row the blast ends three cells from its centre: 01 and 07 are hit, 00 and 08
// are not. The corners of the board above are four steps away too, but round a bend, and are
// reached.
TEST(Combos, OfTwoBombsHaveNoTips) {
    BoostTest test({"........."});
    EXPECT_EQ(TraceCombo(test, {MechId::BOMB, {0, 3}}, {MechId::BOMB, {0, 4}}), "770: 04\n"
                                                                                "810: 04>03 03 04>05 05\n"
                                                                                "850: 03>02 02 05>06 06\n"
                                                                                "890: 02>01 01 06>07 07");
}

// The wave leaves 11 and takes the four neighbours at 1174 and the corners at 1198, one step every
// 24.
TEST(Combos, OfTwoColorBombsClearThePageWhileItStandsStill) {
    BoostTest test({"...", "...", "..."});
    EXPECT_EQ(TraceCombo(test, {MechId::COLOR_BOMB, {1, 0}}, {MechId::COLOR_BOMB, {1, 1}}),
              "1150: 11\n"
              "1174: 11>01 11>21 11>10 11>12 01 12 21 10\n"
              "1198: 10>00 10>20 01>00 01>02 12>02 12>22 21>20 21>22 02 22 20 00");
}

// Starts the combo without tracing it, because the locks have to be seen midway. Each cell holds a
// single lock up to 1621, well after the last hit at 1198, and loses it at 1622.
TEST(Combos, OfTwoColorBombsHoldEveryCellUntilTheyAreOver) {
    BoostTest test({"...", "...", "..."});
    StartCombo(test, {MechId::COLOR_BOMB, {1, 0}}, {MechId::COLOR_BOMB, {1, 1}});
    test.round.Update(1621);
    for (const BoardCell& cell : test.api.BoardCells()) EXPECT_EQ(cell.tileFixLockCount, 1);
    test.round.Update(1);
    for (const BoardCell& cell : test.api.BoardCells()) EXPECT_EQ(cell.tileFixLockCount, 0);
}

TEST(Combos, OfAColorBombTurnTheMostCommonColorIntoBoostTiles) {
    BoostTest test({"....", "....", "...."});
    test.Put(0, 0, 1);
    // Color 2 now has two tiles against one of color 1, so 03 and 20 are the cells that become
    // bombs. They go off at 3002 and 3062, and their waves overlap in the trace.
    for (const GridCell pos : {GridCell{0, 3}, {2, 0}}) test.Put(pos.row, pos.col, 2);
    EXPECT_EQ(TraceCombo(test, {MechId::COLOR_BOMB, {1, 1}}, {MechId::BOMB, {1, 2}}),
              "2252: 20\n"
              "2292: 03\n"
              "3002: 20\n"
              "3042: 20>10 20>21 10 21\n"
              "3062: 03\n"
              "3082: 10>11 21>11 11\n"
              "3102: 03>13 03>02 13 02\n"
              "3122: 10>00 21>22 00 22\n"
              "3142: 13>12 02>12 12\n"
              "3162: 22>12 00>01 11>01 11>12 01 12\n"
              "3182: 13>23 02>01 23 01\n"
              "3222: 23>22 01>11 12>11 12>22 11 22");
}

// The swap strikes all nine cells at 625; the three single hits after it are the landings of the
// three jets.
TEST(Combos, OfTwoJetsAreThree) {
    BoostTest test({"...", "...", "..."});
    for (const int col : {0, 1, 2}) test.Put(2, col, col == 1 ? 2 : 1);
    EXPECT_EQ(TraceCombo(test, {MechId::JET, {1, 0}}, {MechId::JET, {1, 1}}),
              "625: 11 11>01 11>21 11>10 11>12 01 21 10 12"
              " 01>02 01>00 10>00 10>20 21>20 21>22 12>02 12>22 02 00 20 22\n"
              "2551: 00\n"
              "2663: 11\n"
              "2666: 20");
}

// The tile at 33 is the only target. The jet lands there at 2530 in both cases, and then the
// carried boost works from that cell: the line runs along row 3, the bomb spreads step by step.
TEST(Combos, OfAJetCarryTheOtherBoostToItsTarget) {
    const std::pair<int, std::string> cases[] = {{MechId::LINE, "2750: 33>32\n"
                                                                "2770: 32\n"
                                                                "2790: 32>31\n"
                                                                "2810: 31\n"
                                                                "2830: 31>30\n"
                                                                "2850: 30"},
                                                 {MechId::BOMB, "2570: 33>23 33>32 23 32\n"
                                                                "2610: 23>22 32>22 22\n"
                                                                "2650: 23>13 32>31 13 31\n"
                                                                "2690: 13>12 31>21 22>12 22>21 12 21"}};
    for (const auto& [mechId, carried] : cases) {
        BoostTest test({"....", "....", "....", "...."});
        test.Put(3, 3, 1);
        EXPECT_EQ(TraceCombo(test, {mechId, {0, 0}}, {MechId::JET, {0, 1}}), "525: 01 01>11 01>00 01>02 11 00 02\n"
                                                                             "2530: 33\n" +
                                                                                 carried);
    }
}

TEST(Combos, OfAJetAndABombLandWhereTheyReachMost) {
    BoostTest test({".........", ".........", "........."});
    // The lone tile lies at least four columns from the pair, out of reach of a bomb that lands
    // there. It must be the one survivor, since the pair offers two tiles for one blast.
    Tile& alone = test.Put(2, 3, 1);
    for (const int col : {7, 8}) test.Put(2, col, 1);
    TraceCombo(test, {MechId::BOMB, {0, 0}}, {MechId::JET, {0, 1}});
    ASSERT_EQ(test.api.BoardTiles().size(), 1u);
    EXPECT_EQ(test.api.BoardTiles().front(), &alone);
}

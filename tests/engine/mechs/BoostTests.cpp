/*
 * Sets off boost tiles on small boards and compares the complete course of hits, with times, to a
 * written trace. BoostTest keeps tiles from falling, so the trace shows only what the boosts do,
 * and its Trace method first lets the round come to rest. The order inside a moment counts as
 * well, for instance edges before cells. Further tests cover what a swap costs, how colour bombs
 * share out colours and how jets choose, change and release their targets.
 */
#include "engine/mechs/BoostTest.h"
#include "engine/mechs/boosts/ColorBombMech.h"
#include "engine/mechs/boosts/JetMech.h"

using namespace Quillmont;
using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

TEST(Line, WavesWalkToBothEdgesAndTheFirstHitsTheEpicenter) {
    // The line fires at 210. The left wave enters its first edge 10 later and the right one 20
    // later; each hits the cell 20 after its edge and needs 40 from cell to cell. The rows above
    // and below stay untouched.
    BoostTest test({"....", "....", "...."});
    test.PutBoost(MechId::LINE, {1, 1});
    test.DoubleTap({1, 1});
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 1);
    EXPECT_EQ(test.Trace(), "210: 11\n"
                            "220: 11>10\n"
                            "230: 11>12\n"
                            "240: 10\n"
                            "250: 12\n"
                            "270: 12>13\n"
                            "290: 13");
}

TEST(Line, HitByAnotherLineFiresAcrossIt) {
    BoostTest test({"...", "..."});
    test.PutBoost(MechId::LINE, {0, 0});
    // Both lines are placed horizontally. The second is hit at 290 along its own direction and
    // fires downwards instead, after the same delay of 210, at 500.
    test.PutBoost(MechId::LINE, {0, 2});
    test.DoubleTap({0, 0});
    EXPECT_EQ(test.Trace(), "210: 00\n"
                            "230: 00>01\n"
                            "250: 01\n"
                            "270: 01>02\n"
                            "290: 02\n"
                            "500: 02\n"
                            "510: 02>12\n"
                            "530: 12");
}

TEST(Boosts, ASwappedOneGoesOffWhereItArrivesAndCostsATurn) {
    BoostTest test({"...", "..."});
    test.PutBoost(MechId::LINE, {0, 0}, GridOrient::VER);
    Tile& other = test.Put(0, 1);
    // The swap is started from the ordinary tile, and the line still goes off in the cell it is
    // moved to.
    ASSERT_TRUE(test.api.LineMech()->TryPerformNearbyPosAction(test.Cell(0, 1), test.Cell(0, 0)));
    test.round.Update(300);
    EXPECT_EQ(other.fixedCell, &test.Cell(0, 0));
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 1);
    // Nothing sets it off before its time.
    test.api.HitMech().HitOneCellOnly(test.Cell(0, 1), EHitStrength::Strong, 0, 0);
    // The additional strong hit at 300 is recorded but has no effect: a line that it had set off
    // would fire at 510, after the usual 210, and not at 610.
    EXPECT_EQ(test.Trace(), "300: 01\n"
                            "610: 01\n"
                            "620: 01>11\n"
                            "640: 11");
}

TEST(Boosts, AWeakHitLeavesThemAlone) {
    BoostTest test({"..."});
    for (const int id : {MechId::LINE, MechId::BOMB, MechId::JET, MechId::COLOR_BOMB}) {
        Tile& tile = test.PutBoost(id, {0, 1});
        test.api.HitMech().HitOneCellOnly(test.Cell(0, 1), EHitStrength::Weak, 0, 0);
        EXPECT_EQ(test.Cell(0, 1).fixedTile, &tile);
        // Frees the cell for the next kind. The round is never advanced in the loop, so all four
        // weak hits share the moment 0.
        test.api.KillTile(tile);
    }
    EXPECT_EQ(test.Trace(), "0: ~01 ~01 ~01 ~01");
}

TEST(Bomb, HitsRingAfterRingEdgesBeforeCells) {
    BoostTest test({".....", ".....", ".....", ".....", "....."});
    test.PutBoost(MechId::BOMB, {2, 2});
    test.DoubleTap({2, 2});
    // The cells that the bomb will reach are locked for tiles until 210, which is 40 after the
    // last ring. The corner (0,0) is out of reach and never locked.
    test.round.Update(209);
    EXPECT_EQ(test.Cell(0, 1).tileFixLockCount, 1);
    EXPECT_EQ(test.Cell(0, 0).tileFixLockCount, 0);
    test.round.Update(1);
    EXPECT_EQ(test.Cell(0, 1).tileFixLockCount, 0);
    // Rings follow at steps of 40: the four direct neighbours, the diagonal ones, the cells two
    // away in a straight line, and last those beside them. A cell such as 11 is entered over two
    // edges but hit once. The four corners of the board are missing.
    EXPECT_EQ(test.Trace(), "10: 22\n"
                            "50: 22>12 22>32 22>21 22>23 12 32 21 23\n"
                            "90: 12>11 12>13 32>31 32>33 21>11 21>31 23>13 23>33 11 13 31 33\n"
                            "130: 12>02 32>42 21>20 23>24 02 42 20 24\n"
                            "170: 02>01 42>41 20>10 24>14 02>03 42>43 20>30 24>34"
                            " 11>01 13>03 11>10 31>30 31>41 33>43 13>14 33>34 01 03 10 30 41 43 14 34");
}

TEST(Bomb, InACornerHitsWhatThereIs) {
    BoostTest test({"..#", "..."});
    test.PutBoost(MechId::BOMB, {0, 0});
    test.DoubleTap({0, 0});
    // There is no moment 130, because the only cell two away in a straight line is the hole at 02.
    // The edge 02>12 is still reported at 170, though the hole itself is never hit.
    EXPECT_EQ(test.Trace(), "10: 00\n"
                            "50: 00>10 00>01 10 01\n"
                            "90: 10>11 01>11 11\n"
                            "170: 02>12 11>12 12");
}

TEST(ColorBomb, HitsEveryTileOfTheColorItIsSwappedWith) {
    BoostTest test({".....", "....."});
    test.PutBoost(MechId::COLOR_BOMB, {0, 0});
    for (const GridCell pos : {GridCell{0, 1}, {0, 3}, {1, 0}, {1, 4}}) test.Put(pos.row, pos.col, 2);
    test.Put(1, 2, 1);
    ASSERT_TRUE(test.api.ColorBombMech()->TryPerformNearbyPosAction(test.Cell(0, 0), test.Cell(0, 1)));
    test.round.Update(300);
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 1);
    // After the swap the bomb sits at 01 and its partner at 00. The hit at 301 is the bomb's own
    // cell; the four from 1584 on are the tiles of colour 2, with the partner last.
    EXPECT_EQ(test.Trace(), "301: 01\n"
                            "1584: 03\n"
                            "1616: 14\n"
                            "1638: 10\n"
                            "1650: 00");
    EXPECT_EQ(test.api.BoardTiles().size(), 1u) << "the tile of another color";
}

TEST(ColorBomb, LetsTheNeighboursOfItsTargetsFeelIt) {
    BoostTest test({.rows = {"....", "...."}}, RegistryWith<HitProbe, WeakSenseMech>());
    Tile& bomb = test.PutBoost(MechId::COLOR_BOMB, {0, 0});
    test.Put(0, 2);
    bomb.BoostMech()->TryTriggerTile(bomb);
    // The target at 02 is hit strongly, and its three neighbours get weak hits, each over the edge
    // first. The bomb's own cell at moment 0 spreads nothing.
    EXPECT_EQ(test.Trace(), "0: 00\n"
                            "1278: 02 ~02>01 ~01 ~02>03 ~03 ~02>12 ~12");
}

TEST(ColorBomb, WithoutASwapTakesTheMostCommonColorOrAFreeOne) {
    BoostTest test({"......"});
    for (const int col : {0, 1, 2}) test.PutBoost(MechId::COLOR_BOMB, {0, col});
    for (const auto& [col, colorId] : {std::pair{3, 3}, {4, 3}, {5, 1}}) test.Put(0, col, colorId);
    ColorBombMech& mech = *test.round.FindMech<ColorBombMech>();
    std::string colors;
    for (const int col : {0, 1, 2}) {
        mech.TryTriggerTile(*test.Cell(0, col).fixedTile);
        for (const Tile* tile : mech.AllTargetTiles()) colors += Base::ToText(tile->ColorId());
        colors += " ";
    }
    // The list holds the targets of all running bombs together. The first takes both tiles of
    // colour 3, the second has to turn to colour 1, and the third finds no colour left and adds
    // nothing.
    EXPECT_EQ(colors, "33 331 331 ");
    test.Trace();
    EXPECT_TRUE(test.api.BoardTiles().empty());
}

TEST(ColorBomb, DoesNotFallAwayFromItsOwnBlow) {
    // A plain TestRound is needed here, since BoostTest would keep the bomb from falling in the
    // first place.
    TestRound test({.rows = {"..", ".."}});
    test.Put(1, 0, 1);
    Tile& below = test.Put(1, 1, 1);
    test.Put(0, 1, 2);
    ASSERT_TRUE(test.api.TrySpawnBoostTileForDebug({0, 0}, MechId::COLOR_BOMB, {}));
    ASSERT_TRUE(test.round.TryTriggerInputAction({.id = InputActionId::NEARBY_POS, .pos = {0, 0}, .toPos = {0, 1}}));
    test.round.Update(200);
    // At 200 the swap is still under way. The bomb is heading for (0,1), and the cell below that
    // is now empty, so on arrival it could drop before its blow is over.
    test.api.KillTile(below); // while the bomb is on its way
    test.Settle();
    EXPECT_EQ(test.api.BoardTiles().size(), 1u) << "bomb and target are gone";
    EXPECT_EQ(FindFaultsAtRest(test.api), "");
}

TEST(ColorBomb, GoesBackWithoutATurnWhenTheOtherTileHasNoColor) {
    BoostTest test({"..."});
    Tile& bomb = test.PutBoost(MechId::COLOR_BOMB, {0, 0});
    // There is no tile at (0,1) at all. The action is accepted, but the bomb returns, nothing is
    // hit and no turn is counted.
    ASSERT_TRUE(test.api.ColorBombMech()->TryPerformNearbyPosAction(test.Cell(0, 0), test.Cell(0, 1)));
    EXPECT_EQ(test.Trace(), "");
    EXPECT_EQ(bomb.fixedCell, &test.Cell(0, 0));
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 0);
}

namespace {

/// Marks what the test wants jets to see.
struct MarkingMech final : BaseMech, IHinderingMech {
    static constexpr int ID = MechId::PIPE;
    std::vector<std::pair<BoardCell*, int>> hitCounts;
    int timeout = 0;
    void MarkJetHitCellsForHindranceRemoval(IJetHitCellMarker& marker) override {
        for (const auto& [cell, hitCount] : hitCounts) marker.MarkHitCell(cell, hitCount);
        marker.AddTimeout(timeout);
    }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell&) const override { return false; }
};

// Limits a landing to the one cell, so a choice depends on that cell's own marks and not on its
// surroundings.
struct SingleHit final : IJetFinishController {
    void PerformJetFinalEffect(BoardCell&, MechApi&) override {}
    AffectedCells EnumerateAffectedCells(BoardCell& cell) const override {
        AffectedCells cells;
        cells.Add(&cell);
        return cells;
    }
};

} // namespace

TEST(JetTargetChoice, TakesFreeCellsWaitsForBetterOnesAndEndsSomewhere) {
    TestRound test({.rows = {"...."}}, RegistryWith<MarkingMech>());
    MarkingMech& marking = *test.round.FindMech<MarkingMech>();
    JetFlightProcess flight;
    SingleHit finish;
    const auto choose = [&](BoardCell* destCell, bool isTimeUp) {
        return test.round.FindMech<JetMech>()->TargetChoice().ChooseDestCellOrTimeout(
            {flight, finish, destCell, isTimeUp});
    };
    BoardCell &target = test.Cell(0, 1), &other = test.Cell(0, 2);
    marking.hitCounts = {{&target, 2}};
    marking.timeout = 500;
    // The aim count tells how many jets are already on their way. With two hits wanted and one jet
    // coming there is room for another; with two coming the cell is taken, and the answer is to
    // wait for the 500 that the mech announced.
    target.jetCell->aimMarkCount = 1;
    EXPECT_EQ(choose(nullptr, false).cell, &target) << "it takes a second hit";
    target.jetCell->aimMarkCount = 2;
    EXPECT_EQ(choose(nullptr, false).timeout, 500);
    // A jet's own destination stays valid while something there still wants a hit, even though its
    // count is full. A destination without marks makes it wait, until its time is up and it lands
    // there anyway.
    EXPECT_EQ(choose(&target, false).cell, &target) << "the jet is there, and has something to hit";
    EXPECT_EQ(choose(&other, false).timeout, 500);
    EXPECT_EQ(choose(&other, true).cell, &other) << "its time is up";
    EXPECT_EQ(choose(nullptr, true).timeout, 0);

    marking.timeout = 0;
    // The other cell is marked twice and so beats the target with one mark.
    marking.hitCounts = {{&target, 1}, {&other, 1}, {&other, 1}};
    target.jetCell->aimMarkCount = 0;
    EXPECT_EQ(choose(&test.Cell(0, 3), false).cell, &other) << "more marks, higher rank";
    marking.hitCounts.clear();
    EXPECT_EQ(choose(&test.Cell(0, 3), false).cell, &test.Cell(0, 3)) << "nothing is better";
}

TEST(Jet, HitsItsNeighboursAndThenWhatTheGoalNeeds) {
    BoostTest test({"....", "....", "....", "...."});
    test.PutBoost(MechId::JET, {3, 1});
    test.Put(0, 0, 2);
    test.Put(0, 3, 1);
    test.DoubleTap({3, 1});
    // The start hits the jet's own cell and then its neighbours, edges before cells. The flight
    // ends at 03 with the tile of colour 1, and the one of colour 2 at 00 is left.
    EXPECT_EQ(test.Trace(), "75: 31 31>21 31>30 31>32 21 30 32\n"
                            "1945: 03");
    EXPECT_EQ(test.api.BoardTiles().size(), 1u);
}

TEST(Jet, TurnsToAnotherTargetWhenItsOwnIsGone) {
    BoostTest test({"......"});
    test.PutBoost(MechId::JET, {0, 0});
    Tile* tiles[] = {&test.Put(0, 3, 1), &test.Put(0, 5, 1)};
    test.DoubleTap({0, 0});
    // The jet's aim mark on a cell shows which tile it has picked. A tile may have no cell, hence
    // the check before looking at the mark.
    const auto findTarget = [&]() -> Tile* {
        for (Tile* tile : tiles)
            if (tile->fixedCell && tile->fixedCell->jetCell->aimMarkCount == 1) return tile;
        return nullptr;
    };
    while (!findTarget()) test.round.Update(1);
    test.api.KillTile(*findTarget());
    test.Trace();
    EXPECT_TRUE(test.api.BoardTiles().empty());
    // The mark on the abandoned cell has to be taken back as well. One left behind would make
    // later jets treat that cell as taken.
    for (const BoardCell& cell : test.api.BoardCells()) EXPECT_EQ(cell.jetCell->aimMarkCount, 0);
}

TEST(Jet, ComesInPairsOnceDoubled) {
    BoostTest test({"......"});
    test.PutBoost(MechId::JET, {0, 0});
    for (const int col : {2, 3, 5}) test.Put(0, col, 1);
    test.api.FindMech<IJetMech>()->SetDoubleSpawn();
    test.DoubleTap({0, 0});
    // One tile now sends out two jets, each with its own target. They hit 03 and 05, so of the
    // three tiles the one at 02 remains.
    EXPECT_EQ(test.Trace(), "75: 00 00>01 01\n"
                            "1821: 03\n"
                            "1943: 05");
    EXPECT_EQ(test.api.BoardTiles().size(), 1u);
}

TEST(BoostTileGoal, CountsEachKindAndAllOfThem) {
    BoostTest test({.rows = {".....", ".....", "....."},
                    .blocks = {R"({"id":"boost-tile-goal","reqVer":55,"data":"{}"})"},
                    .goals = R"({"dmi":20,"smi":78,"c":10,"si":0,"a":0},{"dmi":20,"smi":78,"c":3,"si":41,"a":0})"});
    test.PutBoost(MechId::JET, {2, 0});
    test.PutBoost(MechId::LINE, {0, 4});
    test.DoubleTap({2, 0});
    test.Trace();
    // The jet has flown to the line and set it off.
    const std::vector<M3CountRelation> progress = test.api.GoalMech().RoundGoalProgress();
    // The jet and the line both went off. The first goal counts the two of them, the second only
    // the one kind it asks for.
    EXPECT_EQ(progress[0].CurrentCount(), 2);
    EXPECT_EQ(progress[1].CurrentCount(), 1);
}

#include "engine/mechs/BoostTest.h"
#include "engine/mechs/boosts/LineMech.h"

using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

TEST(Line, WavesWalkToBothEdgesAndTheFirstHitsTheEpicenter) {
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
    ASSERT_TRUE(test.api.LineMech()->TryPerformNearbyPosAction(test.Cell(0, 1), test.Cell(0, 0)));
    test.round.Update(300);
    EXPECT_EQ(other.fixedCell, &test.Cell(0, 0));
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 1);
    // Nothing sets it off before its time.
    test.api.HitMech().HitOneCellOnly(test.Cell(0, 1), EHitStrength::Strong, 0, 0);
    EXPECT_EQ(test.Trace(), "300: 01\n"
                            "610: 01\n"
                            "620: 01>11\n"
                            "640: 11");
}

TEST(Boosts, AWeakHitLeavesThemAlone) {
    BoostTest test({"..."});
    for (const int id : {MechId::LINE, MechId::BOMB, MechId::COLOR_BOMB}) {
        Tile& tile = test.PutBoost(id, {0, 1});
        test.api.HitMech().HitOneCellOnly(test.Cell(0, 1), EHitStrength::Weak, 0, 0);
        EXPECT_EQ(test.Cell(0, 1).fixedTile, &tile);
        test.api.KillTile(tile);
    }
    EXPECT_EQ(test.Trace(), "0: 01 01 01");
}

TEST(Bomb, HitsRingAfterRingEdgesBeforeCells) {
    BoostTest test({".....", ".....", ".....", ".....", "....."});
    test.PutBoost(MechId::BOMB, {2, 2});
    test.DoubleTap({2, 2});
    test.round.Update(209);
    EXPECT_EQ(test.Cell(0, 1).tileFixLockCount, 1);
    EXPECT_EQ(test.Cell(0, 0).tileFixLockCount, 0);
    test.round.Update(1);
    EXPECT_EQ(test.Cell(0, 1).tileFixLockCount, 0);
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
    EXPECT_EQ(test.Trace(), "301: 01\n"
                            "1602: 03\n"
                            "1603: 10\n"
                            "1627: 14\n"
                            "1650: 00");
    EXPECT_EQ(test.api.BoardTiles().size(), 1u) << "the tile of another color";
}

TEST(ColorBomb, GoesBackWithoutATurnWhenTheOtherTileHasNoColor) {
    BoostTest test({"..."});
    Tile& bomb = test.PutBoost(MechId::COLOR_BOMB, {0, 0});
    ASSERT_TRUE(test.api.ColorBombMech()->TryPerformNearbyPosAction(test.Cell(0, 0), test.Cell(0, 1)));
    EXPECT_EQ(test.Trace(), "");
    EXPECT_EQ(bomb.fixedCell, &test.Cell(0, 0));
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 0);
}

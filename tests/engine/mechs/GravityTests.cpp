/*
 * Checks how tiles fall and come to rest. Each test draws a small board as rows of text, puts
 * tiles on it and lets the clock run, then reads fixedCell, which is null while a tile is on its
 * way and points to its cell once it lies. The clock goes in counted steps where timing matters,
 * while Settle serves where only the resting place does.
 */
#include "engine/TestRound.h"
#include "engine/mechs/gravity/GravityMech.h"

using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

namespace {

// Steps the clock by one, so the result is exact. A tile that never lands ends the loop at 10000
// and fails the comparison instead of hanging the run.
int FallTime(TestRound& test, const Tile& tile) {
    int time = 0;
    for (; !tile.fixedCell && time < 10000; ++time) test.round.Update(1);
    return time;
}

} // namespace

TEST(Gravity, FallsTakeTheirTime) {
    TestRound one({.rows = {".", "."}});
    EXPECT_EQ(FallTime(one, one.Put(0, 0)), 144);
    // The second cell adds only 83 to the 144 of the first: a fall gains speed.
    TestRound two({.rows = {".", ".", "."}});
    EXPECT_EQ(FallTime(two, two.Put(0, 0)), 227);
}

TEST(Gravity, SlidesAsideOnlyWhereTheWayAheadIsBlockedForGood) {
    TestRound test({.rows = {"..", ".."}});
    test.Put(1, 0, 1);
    const Tile& upper = test.Put(0, 0, 2);
    test.Settle();
    EXPECT_EQ(upper.fixedCell, &test.Cell(1, 1));
}

TEST(Gravity, PassesPortals) {
    // Out of the lower left cell, into the upper right one.
    const std::string portal =
        R"({"id":"portal","reqVer":26,"data":"{\"portals\":[{\"g1\":{\"p\":3,\"d\":2},\"g2\":{\"p\":2,\"d\":4}}]}"})";
    TestRound test({.rows = {".#.", ".#."}, .blocks = {portal}});
    const Tile& tile = test.Put(0, 0);
    test.Settle();
    EXPECT_EQ(tile.fixedCell, &test.Cell(1, 2));
}

TEST(Gravity, EntersAPortalFromItsOwnCellAlone) {
    // Between the upper left cell and the lower right one; the cells behind both gateways are in play.
    const std::string portal =
        TestLevel::Block("portal", 26, R"({"portals":[{"g1":{"p":0,"d":2},"g2":{"p":3,"d":4}}]})");
    TestRound dry({.rows = {"..", ".."}, .blocks = {portal}});
    const Tile &through = dry.Put(0, 0, 1), &aside = dry.Put(0, 1, 2);
    dry.Settle();
    EXPECT_EQ(through.fixedCell, &dry.Cell(1, 1));
    EXPECT_EQ(aside.fixedCell, &dry.Cell(1, 0));

    // With water up to row 0 tiles rise, so the same portal is passed backwards, from (1,1) to
    // (0,0).
    TestRound drowned({.rows = {"..", ".."}, .blocks = {portal, TestLevel::Block("water", 55, R"({"row":0})")}});
    const Tile &back = drowned.Put(1, 1, 1), &besides = drowned.Put(1, 0, 2);
    drowned.Settle();
    EXPECT_EQ(back.fixedCell, &drowned.Cell(0, 0));
    EXPECT_EQ(besides.fixedCell, &drowned.Cell(0, 1));
}

TEST(Gravity, KillingAFallingTileFreesItsPlace) {
    TestRound test({.rows = {".", ".", "."}});
    Tile& lower = test.Put(1, 0, 1);
    const Tile& upper = test.Put(0, 0, 2);
    // Less than the 144 for one cell, so the lower tile is still in flight when it is killed.
    test.round.Update(60);
    ASSERT_FALSE(lower.fixedCell);
    test.api.KillTile(lower);
    test.Settle();
    EXPECT_EQ(upper.fixedCell, &test.Cell(2, 0));
}

TEST(Gravity, WhatLiesAboveAKilledTileWaitsAMoment) {
    TestRound test({.rows = {".", "."}});
    std::set<int> waits;
    for (int i = 0; i < 10; ++i) {
        Tile& lower = test.Put(1, 0, 1);
        Tile& upper = test.Put(0, 0, 2);
        test.round.Update(200);
        test.api.KillTile(lower);
        int wait = 0;
        for (; upper.fixedCell && wait < 1000; ++wait) test.round.Update(1);
        waits.insert(wait);
        // Long enough for the upper tile to land, so that each pass starts on an empty board.
        test.round.Update(500);
        test.api.KillTile(upper);
        test.round.Update(500);
    }
    EXPECT_GE(*waits.begin(), 50);
    EXPECT_LE(*waits.rbegin(), 66);
    EXPECT_GT(waits.size(), 2u) << "columns begin to fall one after the other";
}

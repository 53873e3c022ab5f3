/*
 * Checks tiles that change before they go: jelly, bobbin, lollipop and snow globe. One test makes
 * tiles through each mech's own source and reads their sub ids back; the others place tiles by a
 * level block, hit them and follow level, colour and goal count. Weak and strong hits are used
 * side by side, since which of them counts depends on the tile and its state.
 */
#include "engine/mechs/ElementTest.h"
#include "engine/mechs/tiles/BobbinMech.h"
#include "engine/mechs/tiles/JellyMech.h"
#include "engine/mechs/tiles/LollipopMech.h"
#include "engine/mechs/tiles/SnowGlobeMech.h"
#include "engine/rules/M3Diff.h"

using namespace Quillmont;
using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

TEST(ElementTiles, AreMadeAsTheirKindSays) {
    struct Case {
        int mechId;
        int firstSubId, lastSubId;
        int hitSum; ///< of the levels of all kinds
    };
    constexpr int COLOR_COUNT = M3Diff::COLOR_COUNT;
    TestRound test({.blocks = {TestLevel::Block("jelly", 64, "{}"), TestLevel::Block("lollipop", 55, "{}"),
                               TestLevel::Block("bobbin", 79, "{}"), TestLevel::Block("snow-globe", 83, "{}")}});
    // Each range of sub ids is walked to its end, and one past it must throw. The level sums grow
    // with the colours: a jelly has levels 1 and 2, so 3 per colour; a lollipop has 2 when plain
    // and 1 in each colour; a bobbin has 1 when bare and 2, 3, 4 in each colour, so 1 + 9 per
    // colour; nine snow globes in three levels give 3 x (1 + 2 + 3) = 18.
    for (const auto& [mechId, first, last, hitSum] :
         {Case{MechId::JELLY, 1, 2 * COLOR_COUNT, 3 * COLOR_COUNT},
          Case{MechId::LOLLIPOP, 0, COLOR_COUNT, 2 + COLOR_COUNT},
          Case{MechId::BOBBIN, 1, 1 + 3 * COLOR_COUNT, 1 + 9 * COLOR_COUNT}, Case{MechId::SNOW_GLOBE, 1, 9, 18}}) {
        auto& mech = *test.api.FindMech<ITileOwnMech>(mechId);
        int sum = 0;
        for (int subId = first; subId <= last; ++subId) {
            auto& tile = static_cast<LevelTile&>(mech.GetOwnTileGenerationSource(subId).CreateTile());
            EXPECT_EQ(mech.GetOwnTileSubId(tile), subId) << MechName(mechId);
            sum += tile.level;
        }
        EXPECT_EQ(sum, hitSum) << MechName(mechId);
        EXPECT_THROW(mech.GetOwnTileGenerationSource(last + 1), Base::Error) << MechName(mechId);
    }
}

TEST(Jelly, LeavesASimpleTileOfItsColour) {
    TestRound test(
        {.rows = {"..."},
         .blocks = {Goals(MechId::JELLY, 1), TestLevel::Block("jelly", 64, R"({"jellies":[{"p":1,"c":3,"l":2}]})")}});
    const BoardCell& cell = test.Cell(0, 1);
    HitCell(test, 0, 1, EHitStrength::Weak);
    HitCell(test, 0, 1);
    EXPECT_EQ(static_cast<LevelTile*>(cell.fixedTile)->level, 1);
    EXPECT_FALSE(test.api.IsTileSpawnOrReplaceAllowedAtCell(&cell));
    HitCell(test, 0, 1);
    ASSERT_TRUE(cell.fixedTile && cell.fixedTile->IsSimpleTile());
    EXPECT_EQ(cell.fixedTile->ColorId(), 3);
    EXPECT_EQ(GoalCount(test), 1);
}

// The jelly of colour 3 is on the upper page. Colours 1 and 2 do not serve it, nor do 4 and 5, so
// the page may go; a range of 1 to 3 includes its colour and holds the page.
TEST(Jelly, HoldsThePageForThoseWhoNeedItsColour) {
    TestRound test({.rows = {"..", ".."}, .blocks = {TestLevel::Block("jelly", 64, R"({"jellies":[{"p":1,"c":3}]})")}});
    const GridRect upper{0, 0, 1, 2}, lower{1, 0, 1, 2};
    const auto allows = [&](int firstColorId, int count) {
        return test.round.FindMech<JellyMech>()->AllowsProgressionPageSwitchByTileGeneration(
            {MechId::SIMPLE_TILE, firstColorId, count, 1}, upper, lower);
    };
    EXPECT_TRUE(allows(1, 2));
    EXPECT_FALSE(allows(1, 3));
    EXPECT_TRUE(allows(4, 2));
}

// A coloured bobbin ignores weak hits, so the first one counts nowhere: strong hits bring it from
// 3 to 1, where it loses its colour, and then a weak hit is enough. That makes 3 steps out of four
// hits. The cell stays locked for another 500.
TEST(Bobbin, GoesWithAnyHitOnceItIsBare) {
    TestRound test({.rows = {"..."},
                    .blocks = {Goals(MechId::BOBBIN, 1),
                               TestLevel::Block("bobbin", 79, R"({"maxTotal":1,"bobbins":[{"p":1,"c":1,"l":3}]})")}});
    BobbinMech& bobbins = *test.round.FindMech<BobbinMech>();
    const LevelTile& bobbin = *bobbins.Tiles().front();
    HitCell(test, 0, 1, EHitStrength::Weak);
    HitCell(test, 0, 1);
    EXPECT_EQ(bobbin.level, 2);
    EXPECT_TRUE(bobbin.hasColor);
    HitCell(test, 0, 1);
    EXPECT_FALSE(bobbin.hasColor || bobbin.isColorType);
    HitCell(test, 0, 1, EHitStrength::Weak);
    EXPECT_TRUE(bobbins.Tiles().empty());
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_EQ(bobbins.GetAccurateRoundGoalProgress(0)->Text(), M3CountRelation(3, 3).Text());
    test.round.Update(499);
    EXPECT_EQ(test.Cell(0, 1).tileFixLockCount, 1);
    test.round.Update(1);
    EXPECT_EQ(test.Cell(0, 1).tileFixLockCount, 0);
}

// A plain lollipop needs two steps, colour and removal, so the total is 3 x 2 + 1 = 7. The first
// colour to arrive wins: the hit with 4 does not replace the 3 already on its way.
TEST(Lollipop, TakesOnTheColourOfAMatchBesideIt) {
    TestRound test({.rows = {"....."},
                    .blocks = {Goals(MechId::LOLLIPOP, 4),
                               TestLevel::Block("lollipop", 55,
                                                R"({"maxTotal":4,"lollipops":[)"
                                                R"({"p":0,"c":-1},{"p":1,"c":2},{"p":3,"c":-1},{"p":4,"c":-1}]})")}});
    LollipopMech& mech = *test.round.FindMech<LollipopMech>();
    const auto& lollipops = mech.Tiles();
    const M3CountRelation& steps = *mech.GetAccurateRoundGoalProgress(0);
    EXPECT_EQ(steps.TotalCount(), 7); // one has its colour from the start
    HitCell(test, 0, 0, EHitStrength::Weak);
    EXPECT_TRUE(lollipops[0]->IsPlain()) << "a hit without a colour";
    EXPECT_TRUE(mech.IsStable());
    HitCell(test, 0, 0, EHitStrength::Weak, 3);
    HitCell(test, 0, 0, EHitStrength::Weak, 4);
    HitCell(test, 0, 4, EHitStrength::Weak, 4);
    EXPECT_FALSE(mech.IsStable());
    test.round.Update(LollipopMech::COLORIZATION_TIME - 1);
    EXPECT_FALSE(lollipops[0]->hasColor);
    // This lollipop goes while still being coloured and counts both its steps; with the colouring
    // begun on the first one that makes 3.
    HitCell(test, 0, 4);
    EXPECT_EQ(steps.CurrentCount(), 3);
    test.round.Update(1);
    EXPECT_TRUE(lollipops[0]->hasColor && lollipops[0]->isColorType);
    EXPECT_EQ(lollipops[0]->ColorId(), 3);
    EXPECT_TRUE(mech.IsStable());
    EXPECT_EQ(GoalCount(test), 1);
}

namespace {

// Refuses colouring in every cell, so the test need not place any cover.
struct CoverMech final : BaseMech, ILollipopAffectMech {
    static constexpr int ID = MechId::ICE;
    bool AllowsLollipopColorizationAtCell(const BoardCell&) const override { return false; }
};

} // namespace

TEST(Lollipop, StaysPlainWhereSomethingCoversIt) {
    TestRound test({.rows = {"..."}, .blocks = {TestLevel::Block("lollipop", 55, R"({"lollipops":[{"p":0,"c":-1}]})")}},
                   RegistryWith<CoverMech>());
    HitCell(test, 0, 0, EHitStrength::Weak, 3);
    EXPECT_TRUE(test.round.FindMech<LollipopMech>()->Tiles().front()->IsPlain());
}

TEST(SnowGlobe, MendsAfterATurnThatLeftItAlone) {
    TestRound test(
        {.rows = {"..."},
         .blocks = {Goals(MechId::SNOW_GLOBE, 2),
                    TestLevel::Block("snow-globe", 83, R"({"globes":[{"p":0,"l":3,"v":2},{"p":1,"l":1}]})")}});
    const auto& globes = test.round.FindMech<SnowGlobeMech>()->Tiles();
    EXPECT_EQ(globes[0]->variation, 2);
    HitCell(test, 0, 0, EHitStrength::Weak);
    // Globe 0 was hit before this turn and stays at 2, while globe 1 mends from 1 to 2. One more
    // quiet turn brings both to 3, and the one after that shows that they stop there.
    SpendTurn(test);
    EXPECT_EQ(globes[0]->level, 2);
    EXPECT_EQ(globes[1]->level, 2);
    SpendTurn(test);
    SpendTurn(test);
    EXPECT_EQ(globes[0]->level, 3);
    EXPECT_EQ(globes[1]->level, 3);
}

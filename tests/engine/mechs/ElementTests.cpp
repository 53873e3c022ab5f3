/*
 * Sets up small boards, acts on blockers, tiles and covers, and checks what each hit, fall or turn
 * leaves behind; the last tests do the same for rolling up, target order and aimed flights. Levels
 * come from rows and JSON blocks, whose positions run row by row: p 3 on a board three wide is
 * cell (1,0). Checks placed right after a hit see the board before delayed actions have run;
 * Update or settling lets those happen.
 */
#include "engine/mechs/ElementTest.h"
#include "engine/mechs/blockers/BoxMech.h"
#include "engine/mechs/blockers/CameraMech.h"
#include "engine/mechs/covers/SpreadableElementMech.h"
#include "engine/mechs/shared/AimedFlight.h"
#include "engine/mechs/shared/RollUp.h"
#include "engine/mechs/tiles/CoinMech.h"
#include "engine/mechs/tiles/CookieMech.h"
#include "engine/mechs/tiles/KeyMech.h"

using namespace Quillmont;
using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

// The goal counts cookies used up by hits, the accurate progress counts levels. Its total is 2 + 1
// for the cookies on the board plus 3 x 2 for those still to be made, so 9. Killing a cookie moves
// only the second count.
TEST(Cookies, CountSingleHitsWhenAllOfThemAreAskedFor) {
    TestRound test(
        {.rows = {"...", "..."},
         .blocks = {Goals(MechId::COOKIE, 5),
                    TestLevel::Block("cookie", 55, R"({"maxTotal":5,"cookies":[{"p":3,"l":2},{"p":4,"l":1}]})")}});
    CookieMech& cookies = *test.round.FindMech<CookieMech>();
    const M3CountRelation& steps = *cookies.GetAccurateRoundGoalProgress(0);
    EXPECT_EQ(steps.TotalCount(), 9); // one hit was never needed
    HitCell(test, 1, 0, EHitStrength::Weak);
    EXPECT_EQ(cookies.Tiles()[0]->level, 1);
    EXPECT_EQ(steps.CurrentCount(), 1);
    HitCell(test, 1, 0);
    EXPECT_EQ(cookies.Tiles().size(), 1u);
    EXPECT_EQ(GoalCount(test), 1);
    test.api.KillTile(*cookies.Tiles()[0]);
    EXPECT_EQ(GoalCount(test), 1) << "only hits count for the goal";
    EXPECT_EQ(steps.CurrentCount(), 3);

    // maxTotal is 5 and the board began with two, so three are left to make; cookies already gone
    // do not free a place.
    TileGenerationSource& source = cookies.GetOwnTileGenerationSource(2);
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(source.IsEnabledForGeneratorMech(true));
        EXPECT_EQ(static_cast<LevelTile&>(source.CreateTile()).level, 2);
    }
    EXPECT_FALSE(source.IsEnabledForGeneratorMech(true)) << "five were made";
    EXPECT_TRUE(source.IsEnabledForGeneratorMech(false));
}

// The blast goes first because a cookie of level 2 survives one hit, so the line still meets a
// cookie to stop at.
TEST(Cookies, StopLines) {
    TestRound test({.rows = {"..."}, .blocks = {TestLevel::Block("cookie", 55, R"({"cookies":[{"p":1,"l":2}]})")}});
    HitWave line(EHitStrength::Strong, 0, 1, true), blast(EHitStrength::Strong, 0, 2);
    test.api.HitMech().HitCell(test.Cell(0, 1), blast);
    EXPECT_FALSE(blast.IsStopped());
    test.api.HitMech().HitCell(test.Cell(0, 1), line);
    EXPECT_TRUE(line.IsStopped());
}

// The box at (1,0) covers a tile of colour 1, and fixedTile stays null while it stands. The tile
// returns with the next update, not within the last hit; until then the cell must refuse spawns,
// or two tiles would claim one place.
TEST(Box, ShutsItsTileInUntilTheLastHit) {
    TestRound test(
        {.rows = {"...", "..."},
         .blocks = {Goals(MechId::BOX, 1), TestLevel::Block("box", 55, R"({"boxes":[{"p":3,"l":2}]})"),
                    TestLevel::Block("simple-tile", 55, R"({"tiles":[{"p":3,"c":1}],"noTiles":[0,1,2,4,5]})")}});
    BoardCell& cell = test.Cell(1, 0);
    Tile& above = test.Put(0, 0, 2);
    test.Settle();
    EXPECT_FALSE(cell.fixedTile);
    EXPECT_EQ(above.fixedCell, &test.Cell(1, 1)) << "it can only fall aside";
    EXPECT_FALSE(test.api.IsTileSpawnOrReplaceAllowedAtCell(&cell));
    HitCell(test, 1, 0, EHitStrength::Weak);
    EXPECT_EQ(cell.Find<BaseBox>()->level, 1);
    HitCell(test, 1, 0);
    EXPECT_FALSE(cell.Find<BaseBox>());
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_FALSE(test.api.IsTileSpawnOrReplaceAllowedAtCell(&cell)) << "the tile is on its way back";
    test.round.Update(1);
    ASSERT_TRUE(cell.fixedTile);
    EXPECT_EQ(cell.fixedTile->ColorId(), 1);
    test.Settle();
    EXPECT_EQ(cell.tileFixLockCount + cell.tileMovingLockCount, 0);
}

TEST(Box, HoldsACatThatIsBornAsSoonAsItIsFree) {
    TestRound test(
        {.rows = {"...", "###"},
         .blocks = {Goals(MechId::NESTING_CAT, 1), TestLevel::Block("box", 55, R"({"boxes":[{"p":0,"l":1}]})"),
                    TestLevel::Block("nesting-cat", 77, R"({"cats":[{"p":0,"clrs":[2,3]}]})")}});
    for (int col = 1; col < 3; ++col) test.Put(0, col, 2);
    HitCell(test, 0, 0);
    ExpectRest(test);
    // All three cells are hit, so the test need not know where the cat lies after the first rest.
    for (int col = 0; col < 3; ++col) HitCell(test, 0, col);
    ExpectRest(test);
    EXPECT_EQ(GoalCount(test), 1);
}

TEST(Camera, StaysUntilThereAreEnoughPhotos) {
    TestRound test({.rows = {"..."},
                    .blocks = {Goals(MechId::CAMERA, 2), TestLevel::Block("camera", 58, R"({"cameras":[0,2]})")}});
    HitCell(test, 0, 0);
    EXPECT_TRUE(test.api.TestCellTileSlotOccupied(test.Cell(0, 0)));
    HitCell(test, 0, 2);
    for (const int col : {0, 2}) EXPECT_FALSE(test.api.TestCellTileSlotOccupied(test.Cell(0, col)));
    EXPECT_TRUE(test.round.FindMech<CameraMech>()->Elements().empty());
}

TEST(Keys, AreDeliveredByFalling) {
    TestRound test({.rows = {".", ".", "."},
                    .blocks = {Goals(MechId::KEY, 1),
                               TestLevel::Block("key", 55, R"({"maxTotal":1,"tiles":[0],"receivers":[2]})")}});
    KeyMech& keys = *test.round.FindMech<KeyMech>();
    HitCell(test, 0, 0);
    EXPECT_EQ(keys.Tiles().size(), 1u);
    EXPECT_EQ(keys.GetAccurateRoundGoalProgress(0)->TotalCount(), 2);
    test.Settle();
    EXPECT_TRUE(keys.Tiles().empty());
    EXPECT_EQ(GoalCount(test), 1);
}

// The swap would carry the key onto its receiver at (0,1). It is accepted as input but goes back,
// so the key must remain, the goal stay at 0 and no turn be spent.
TEST(Keys, AreNotDeliveredByAColorBombThatGoesBack) {
    TestRound test({.rows = {".."},
                    .blocks = {Goals(MechId::KEY, 1),
                               TestLevel::Block("key", 55, R"({"maxTotal":1,"tiles":[0],"receivers":[1]})")}});
    ASSERT_TRUE(test.api.TrySpawnBoostTileForDebug({0, 1}, MechId::COLOR_BOMB, {}));
    ASSERT_TRUE(test.round.TryTriggerInputAction({.id = InputActionId::NEARBY_POS, .pos = {0, 1}, .toPos = {0, 0}}));
    test.Settle();
    EXPECT_EQ(test.round.FindMech<KeyMech>()->Tiles().size(), 1u);
    EXPECT_EQ(GoalCount(test), 0);
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 0);
}

// The goal asks for 9 in mode 2 while the level places one coin. It completes below that number,
// but only after the turns are spent and the round rests; the scheduled action delays that rest.
TEST(Coins, AreAllThereIsToTheLevelAndCannotBeLost) {
    const std::string coins = TestLevel::Block("coin", 76, R"({"coins":[0]})");
    TestRound test({.rows = {"..."}, .blocks = {Goals(MechId::COIN, 9, 2), coins}});
    HitCell(test, 0, 0, EHitStrength::Weak);
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_FALSE(test.api.GoalMech().TestAllRoundGoalsCompleted());
    for (int i = 0; i < 25; ++i) test.api.TurnMech().SpendTurn({});
    test.api.ScheduleAction(10, [] {});
    EXPECT_FALSE(test.api.GoalMech().TestAllRoundGoalsCompleted()) << "the last coins may still come in";
    test.Settle();
    EXPECT_TRUE(test.api.GoalMech().TestAllRoundGoalsCompleted());

    EXPECT_EQ(LoadCode({.blocks = {coins}}), LevelLoadingResultCode::COIN_GOAL_NOT_FOUND);
}

namespace {

// Places two plants and leaves spreading and growing to the base. It takes the bush's ID so that
// the goal block can name it.
struct PlantMech final : SpreadableElementMech {
    static constexpr int ID = MechId::BUSH;
    PlantMech() : SpreadableElementMech(2) {}
    void Load(Level&) override {
        AddElement({0, 0}, 2).parentMech = this;
        AddElement({0, 1}, 1).parentMech = this;
    }
    int StabilizationReactOrder() const override { return StabilizationOrder::BUSH; }
};

} // namespace

TEST(Plants, GrowAfterATurnThatDidThemNoHarm) {
    TestRound test({.rows = {"..."}, .blocks = {Goals(MechId::BUSH, 2)}}, RegistryWith<PlantMech>());
    Tile& tile = test.Put(0, 2);
    PlantMech& plants = *test.round.FindMech<PlantMech>();
    // Spent without settling, so the hit still falls into this turn. The SpendTurn helper would
    // let the board rest first, and the plants would react before the hit.
    test.api.TurnMech().SpendTurn({});
    HitCell(test, 0, 0, EHitStrength::Weak);
    test.Settle();
    EXPECT_EQ(plants.Elements().size(), 2u);
    SpendTurn(test);
    EXPECT_TRUE(tile.IsInPool());
    ASSERT_EQ(plants.Elements().size(), 3u);
    // The hit left both plants at level 1. The quiet turn adds a third on (0,2) and raises the
    // level sum from 2 to 4: 1 + 1 + 2.
    int levels = 0;
    for (const SpreadableElement* element : plants.Elements()) levels += element->level;
    EXPECT_EQ(levels, 4) << "one of the three has grown";
    EXPECT_EQ(test.api.GoalMech().RoundGoalProgress().front().TotalCount(), 3);
    HitCell(test, 0, 2);
    HitCell(test, 0, 2);
    EXPECT_FALSE(test.Cell(0, 2).Find<SpreadableElement>());
}

TEST(RollUp, KeepsItsSpeedWhileHitsComeIn) {
    RollUp ruler(RollUp::RULER, 5);
    EXPECT_EQ(ruler.GetDynamicLength(0), 5);
    ruler.Start(1000);
    // A step rolls up one cell: at 1060 only 0.18 is gone, at 1144 just over 1, which leaves
    // 3.992.
    EXPECT_EQ(ruler.GetNextStepDelay(1000), 144);
    EXPECT_NEAR(ruler.GetDynamicLength(1060), 4.82f, 1e-4f);
    EXPECT_NEAR(ruler.GetDynamicLength(1144), 3.992f, 1e-4f);
    // Prolonging during the first step makes TryStop refuse once. The second step takes 83 instead
    // of 144, as the ruler is already rolling, and then the stop is granted at 5 - 2 = 3.
    EXPECT_TRUE(ruler.TryProlong());
    ruler.EndStep();
    EXPECT_FALSE(ruler.TryStop());
    EXPECT_EQ(ruler.GetNextStepDelay(1144), 83);
    ruler.EndStep();
    EXPECT_TRUE(ruler.TryStop());
    EXPECT_EQ(ruler.Length(), 3);

    RollUp shortRuler(RollUp::RULER, 2), towel(RollUp::TOWEL, 2);
    shortRuler.Start(0);
    towel.Start(0);
    EXPECT_EQ(shortRuler.GetNextStepDelay(0), 134);
    EXPECT_EQ(towel.GetNextStepDelay(0), 197);
    EXPECT_FALSE(towel.TryProlong());
}

// Groups come in rising order of id and 0 means no group, so ids 2, 0, 1 become 1, 2, 0.
TEST(GroupedTargets, ServeTheGroupsInTurnAndThenTheRest) {
    struct Target {
        int groupId;
    };
    Target a{2}, b{0}, c{1};
    M3Randomizer random;
    random.SetSeed(5);
    std::vector<Target*> targets = {&a, &b, &c};
    OrderTargetsByGroup(targets, random);
    EXPECT_EQ(targets, (std::vector<Target*>{&c, &a, &b}));
    // All three vectors have length 4, so the durations differ by direction alone; the first
    // component is the row, negative being up.
    const GridVectorF up(-4, 0), aside(0, 4), down(4, 0);
    EXPECT_EQ(GetTransferCoefs(up).GetDuration(up, 1), 850);
    EXPECT_EQ(GetTransferCoefs(aside).GetDuration(aside, 1), 840);
    EXPECT_EQ(GetTransferCoefs(down).GetDuration(down, 1), 1220);
}

namespace {

/// Shoots one blue tile at the best cell.
struct ShootingMech final : BaseMech, AimedFlights<ShootingMech> {
    static constexpr int ID = MechId::TV;
    IAimedFlightListener* listener = nullptr;
    Aiming<ITvAffectMech> aiming;
    AimingArea area;
    const GridCell preferred[1] = {{0, 3}};

    void Load(Level&) override {
        aiming.Load(Api());
        area.Load(Api(), preferred, {}, {});
    }
    // Searches with colour 2 but sends a tile of colour 5, so a change to 5 shows the landing. The
    // target is held from here on, which makes a second call choose another cell.
    BoardCell* Shoot() {
        const auto target = aiming.FindTarget(Api(), area, 2);
        if (!target) return nullptr;
        StartFlight({.startPoint = {0, 0}, .transferringTile = &Api().SimpleTileMech().CreateTile(true, 5)}, *target,
                    {100, 1000});
        return target->cell;
    }
};

} // namespace

TEST(AimedFlight, HoldsItsTargetUntilTheTileHasTakenItsPlace) {
    TestRound test({.rows = {"...."}}, RegistryWith<ShootingMech>());
    for (int col = 0; col < 4; ++col) test.Put(0, col, col == 2 ? 1 : 2);
    test.Settle();
    ShootingMech& shooter = *test.round.FindMech<ShootingMech>();
    BoardCell &first = test.Cell(0, 2), &second = test.Cell(0, 3);
    EXPECT_EQ(shooter.Shoot(), &first) << "a tile that looks the same is no good target";
    EXPECT_EQ(shooter.Shoot(), &second) << "the level prefers it";
    EXPECT_FALSE(test.api.IsTileSpawnOrReplaceAllowedAtCell(&first)) << "no bonus tile may take the place";
    // The hit must not clear the held tile, which still shows colour 1 at 1199. One tick later the
    // first tile lands, while the second, shot at the same time, is still under way.
    HitCell(test, 0, 2);
    test.round.Update(1199);
    ASSERT_TRUE(first.fixedTile);
    EXPECT_EQ(first.fixedTile->ColorId(), 1);
    test.round.Update(1);
    EXPECT_EQ(first.fixedTile->ColorId(), 5);
    EXPECT_EQ(second.fixedTile->ColorId(), 2);
    test.Settle();
    EXPECT_EQ(second.fixedTile->ColorId(), 5);
    EXPECT_EQ(FindFaultsAtRest(test.api), "");
}

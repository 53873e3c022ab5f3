#include "engine/mechs/boosts/ColorBombMech.h"
#include "engine/mechs/boosts/JetMech.h"
#include "game/match3/ShownLevel.h"
#include "game/match3/views/InputMechView.h"
#include "game/match3/views/boosts/MegaBoostMechView.h"
#include "game/match3/views/helpers/BoostActionMechView.h"
#include "platform/draw/Canvas.h"
#include "platform/driver/ScreenView.h"

namespace Quillmont::Game::M3 {
namespace {

/// Every pair of boost tiles lies ready in this level, the second beside the first.
constexpr const char* LEVEL = "demo/combo.json";
// The first cell of each pair. The second has the next column, so {5, 3} belongs with {5, 4}.
constexpr GridCell PAIRS[] = {{1, 0}, {1, 3}, {1, 6}, {3, 0}, {3, 3}, {3, 6}, {5, 0}, {5, 3}, {5, 6}, {7, 0}};

// Play answers with an error text, so empty means that the level was loaded. A failed ASSERT ends
// only this function and not the test that called it.
void StartLevel(LevelStage& stage, int seed) {
    ASSERT_EQ(stage.Play(LEVEL, seed), "");
    ASSERT_TRUE(stage.AwaitPlay());
}

// Asks the input mech directly, without a finger, and expects the swap to be accepted.
void Swap(LevelStage& stage, GridCell from, GridCell to) {
    EXPECT_TRUE(stage.screen.Round().Api().InputMech().TryTriggerAction(
        {.id = InputActionId::NEARBY_POS, .pos = from, .toPos = to}));
}

TEST(BoostViews, LeavingAComboAtAnyMomentLeavesNothingBehind) {
    LevelStage stage({.seed = 11});
    Base::Random random(5);
    // 60 rounds visit each of the ten pairs six times. Ten is even, so the direction goes with the
    // pair: {1, 0} is swapped from the second cell to the first each time, {1, 3} from the first
    // to the second. Another number of pairs would change that.
    for (int round = 0; round < 60; ++round) {
        StartLevel(stage, round);
        const GridCell cell = PAIRS[static_cast<std::size_t>(round) % std::size(PAIRS)], next = cell + GridVector{0, 1};
        SCOPED_TRACE(cell.Text());
        if (round % 2) Swap(stage, cell, next);
        else Swap(stage, next, cell);
        // Anywhere from before the first effect to well into the combo, drawn anew in each round.
        stage.driver.RunFor(random.Range(0.0f, 6.0f));
        ExpectNothingLeft(stage);
    }
}

/// Of what flies.
float DistanceOfNearest(Vec3 target) {
    // Stays 100 when nothing flies, so a hit without a flyer fails the watchers' checks. Depth is
    // left out, since only the place on the board counts.
    float nearest = 100;
    for (const Transform* flyer : Layers().explosion.fig1.Children())
        nearest = std::min(nearest, (flyer->Position() - target).XY().Length());
    return nearest;
}

/// Hears a mech in place of its view, which hears everything from it in turn.
struct HitWatcher final : IJetMechListener {
    // The view is bound to the old listener before the body takes its place, and the destructor
    // puts it back. So the mech has to outlive the watcher, and the watcher must not outlive its
    // round.
    explicit HitWatcher(JetMech& mech) : mech(mech), view(*mech.listener) { mech.listener = this; }
    ~HitWatcher() { mech.listener = &view; }

    void OnJetProcessEnd(JetFlightProcess& process) override {
        // Measured before the view hears of the hit, because the view may then clear the flyer
        // away.
        const Vec3 target = BoardView::GetCellCenter(process.DestCell()->Pos());
        EXPECT_LT(DistanceOfNearest(target), 0.1f); // the way of one frame
        ++hits;
        view.OnJetProcessEnd(process);
    }
    // This and the calls below are only handed on, since the view would otherwise miss parts of
    // the flight.
    void OnJetProcessStart(JetFlightProcess& process) override { view.OnJetProcessStart(process); }
    void OnJetProcessFlightStart(JetFlightProcess& process, GridPoint to, int duration, bool isTemporary) override {
        view.OnJetProcessFlightStart(process, to, duration, isTemporary);
    }
    void OnJetWaveProcessHitCell(BoardCell& cell) override { view.OnJetWaveProcessHitCell(cell); }
    void OnJetLaunchHits(EJetStart start, BoardCell& cell) override { view.OnJetLaunchHits(start, cell); }
    void OnDoubleJetFlightActivate() override { view.OnDoubleJetFlightActivate(); }

    JetMech& mech;
    IJetMechListener& view;
    int hits = 0;
};

TEST(BoostViews, BeesAreAtTheirTargetsWhenTheyHit) {
    // Short frames keep the way that a bee flies in one of them small, which the tolerance of 0.1
    // relies on.
    LevelStage stage({.step = 1 / 240.0f});
    int hits = 0;
    for (int seed = 1; seed <= 10; ++seed) {
        StartLevel(stage, seed);
        {
            // The inner block ends the watcher before Unload takes the round, and its mech, away.
            HitWatcher watcher(*stage.screen.Round().FindMech<JetMech>());
            Swap(stage, {5, 3}, {5, 4}); // two bees
            stage.driver.RunFor(6);
            hits += watcher.hits;
        }
        stage.screen.Unload();
    }
    // An average of three hits in each of ten levels. It proves that the watcher's check has run
    // at all.
    EXPECT_GE(hits, 30);
}

/// The same for petards.
struct PetardWatcher final : IColorBombMechListener {
    explicit PetardWatcher(ColorBombMech& mech) : mech(mech), view(*mech.listener) { mech.listener = this; }
    ~PetardWatcher() { mech.listener = &view; }

    void OnColorBombBlowProcessTileHitStart(Tile& tile) override {
        // A wider tolerance than for bees, measured from the middle of the tile that is hit.
        EXPECT_LT(DistanceOfNearest(BoardView::GetLocalPosition(tile.Pos(), 0.5f, 0.5f)), 0.4f);
        ++hits;
        view.OnColorBombBlowProcessTileHitStart(tile);
    }
    void OnColorBombBlowProcessStart(ColorBombBlowProcess& process) override {
        view.OnColorBombBlowProcessStart(process);
    }
    void OnColorBombBlowProcessProjectilesStart(ColorBombBlowProcess& process) override {
        view.OnColorBombBlowProcessProjectilesStart(process);
    }
    void OnColorBombBlowProcessProjectileStart(Tile& tile, int startDelay, int flyDuration, BoardCell& cell) override {
        view.OnColorBombBlowProcessProjectileStart(tile, startDelay, flyDuration, cell);
    }
    void OnColorBombBlowProcessHitsStart(ColorBombBlowProcess& process) override {
        view.OnColorBombBlowProcessHitsStart(process);
    }
    void OnColorBombBlowProcessTileHitDone(int tileId) override { view.OnColorBombBlowProcessTileHitDone(tileId); }

    ColorBombMech& mech;
    IColorBombMechListener& view;
    int hits = 0;
};

TEST(BoostViews, PetardsComeDownWhenTheyHit) {
    LevelStage stage({.step = 1 / 240.0f});
    StartLevel(stage, 2);
    // Declared after the stage, so it is destroyed first and can still give the listener back.
    PetardWatcher watcher(*stage.screen.Round().FindMech<ColorBombMech>());
    // Not one of PAIRS: {7, 1} is the second tile of the pair at {7, 0} and is moved to its other
    // side.
    Swap(stage, {7, 1}, {7, 2});
    stage.driver.RunFor(4);
    EXPECT_GE(watcher.hits, 10);
}

// --- Hammer, maul and glove

constexpr int HAMMER = 4, GLOVE = 6;

// Answers the level's questions from plain fields that a test sets, and counts what is reported
// back. Boosts open at level 5, so a levelOrder of 5 is the first sight of them and 6 is past it.
struct BoostOwner final : ILevelGame {
    int BoostCount(int) const override { return count; }
    int BoostMinLevel(int) const override { return 5; }
    int InfiniteBoostId() const override { return infiniteBoostId; }
    int CurrentLevelOrder() const override { return levelOrder; }
    void AddBoostUsed(int) override { ++used; }
    // Adds 1 for the hammer and 0 for another id, so a charge for the wrong boost shows as a
    // missing one.
    void SpendBoost(int boostId) override { spent += boostId == HAMMER; }

    int count = 1, levelOrder = 6, infiniteBoostId = 0;
    int used = 0, spent = 0;
};

TEST(BoostViews, AUsedBoostIsPaidForUnlessItIsFree) {
    struct Case {
        const char* name;
        int count, levelOrder, infiniteBoostId;
        bool debugMode;
        int used, spent;
    };
    // The last two numbers are the reports expected. A free hammer counts as used but is not
    // spent, 1 and 0. When only the glove is free, the hammer costs as usual, 1 and 1. In debug
    // mode neither is reported, though one is owned.
    constexpr Case CASES[] = {{"owned", 1, 6, 0, false, 1, 1},
                              {"first seen, and none owned", 0, 5, 0, false, 0, 0},
                              {"first seen, and owned", 1, 5, 0, false, 1, 1},
                              {"free in a lesson", 0, 5, HAMMER, false, 1, 0},
                              {"another one is free", 1, 6, GLOVE, false, 1, 1},
                              {"nothing counts", 1, 6, 0, true, 0, 0}};
    for (const Case& c : CASES) {
        SCOPED_TRACE(c.name);
        LevelStage stage;
        BoostOwner game;
        game.count = c.count;
        game.levelOrder = c.levelOrder;
        game.infiniteBoostId = c.infiniteBoostId;
        Match3ScreenParamsForLoad params;
        params.seed = 1;
        params.debugMode = c.debugMode;
        ASSERT_EQ(stage.Play(LEVEL, params), "");
        stage.driver.RunFor(2);
        stage.hud.BoostPanel().OnBoostChosen(HAMMER);
        stage.driver.Tap(InputMechView::GetScreenPoint({4, 4}));
        stage.driver.RunFor(3);
        // Holds in all cases, also where neither use nor cost is reported: the screen remembers
        // the boost apart from the accounts.
        EXPECT_TRUE(stage.screen.inGameBoostUsedInLastRound);
        EXPECT_EQ(game.used, c.used);
        EXPECT_EQ(game.spent, c.spent);
    }
}

TEST(BoostViews, TheGloveTakesATileAlongUnderTheFinger) {
    LevelStage stage;
    StartLevel(stage, 1);
    stage.driver.RunFor(1);
    const auto tileAt = [&](GridCell cell) { return stage.screen.Round().Api().GetBoardCell(cell)->fixedTile; };
    // The tiles are remembered by address, so the wait below proves that these very two have
    // changed places and not that two of the same kind lie there.
    const Tile *left = tileAt({2, 0}), *right = tileAt({2, 1});
    stage.hud.BoostPanel().OnBoostChosen(GLOVE);
    stage.driver.Swipe(InputMechView::GetScreenPoint({2, 0}), InputMechView::GetScreenPoint({2, 1}), 0.2f);
    ASSERT_TRUE(stage.driver.RunUntil([&] { return tileAt({2, 1}) == left && tileAt({2, 0}) == right; }, 3.0f));
}

TEST(BoostViews, InALessonTheGloveBeginsWhereItIsTold) {
    LevelStage stage;
    ASSERT_EQ(stage.Play(LEVEL, 1), "");
    stage.driver.RunFor(1);
    auto& view = *LevelRoundView::Get().GetMechView<BoostActionMechView>();
    int selectedCount = 0;
    view.FirstCellSelectedEvent.Add([&] { ++selectedCount; });
    // Set before the glove is chosen, so that the first tap already meets the limit.
    view.SetOnlyAllowedPosForSelection({2, 0});
    stage.hud.BoostPanel().OnBoostChosen(GLOVE);
    const auto countAfterTap = [&](GridCell cell) {
        stage.driver.Tap(InputMechView::GetScreenPoint(cell));
        stage.driver.RunFor(0.2f);
        return selectedCount;
    };
    // The count runs on: {4, 4} is refused and leaves 0, {2, 0} is allowed and makes 1. Once the
    // limit is lifted, {4, 4} is taken as a new first cell and makes 2.
    EXPECT_EQ(countAfterTap({4, 4}), 0);
    EXPECT_EQ(countAfterTap({2, 0}), 1);
    view.ClearOnlyAllowedPosForSelection();
    EXPECT_EQ(countAfterTap({4, 4}), 2);
}

// --- The mega boost

struct BeeKeeper final : ILevelGame {
    std::optional<MegaBoostScores> MegaBoost() const override {
        // At 3 for each bee of a match, two give 6 and fall short of 7, and a third brings 9.
        return {{.scoreToLaunch = 7, .beeScoreMatch = 3, .beeScoreSpinner = 1}};
    }
};

struct MegaBoostTest : testing::Test {
    /// Three bees land.
    void FillGlobe(int seed) {
        StartLevel(stage, seed);
        // A new level has to begin with an empty globe, even if the round before was left with a
        // full one.
        EXPECT_FALSE(View().CanActivateMegaBoost());
        Swap(stage, {5, 3}, {5, 4});
        stage.driver.RunFor(7);
        EXPECT_TRUE(View().CanActivateMegaBoost());
    }
    static MegaBoostMechView& View() { return *LevelRoundView::Get().GetMechView<MegaBoostMechView>(); }
    // An absent or inactive panel counts as 0 whatever its alpha is, so tests may compare with
    // exactly 0.
    static float Darkness() {
        const SceneObject* panel = Scenes::FindObject("ComplexHiderPanel");
        return panel && panel->IsActiveInHierarchy() ? panel->Get<CanvasGroup>().alpha : 0;
    }
    /// Three parts of the dark stand one above the other: two of the user interface, and the board's between them.
    static float DarkHeight() {
        const SceneObject& panel = *Scenes::FindObject("ComplexHiderPanel");
        float height = ScreenView::RectOf(Layers().hider.Child(0).Owner()).height;
        for (const char* side : {"Before", "After"}) height += ScreenView::RectOf(*panel.FindChild(side)).height;
        return height;
    }

    LevelStage stage{{.seed = 4}};
    BeeKeeper game;
};

TEST_F(MegaBoostTest, ItPlaysAllSwapsInTheDarkAndStartsAnew) {
    FillGlobe(2);
    // Noted before the start and compared at the end, since the mega boost must not cost a turn.
    const int turns = stage.screen.Round().Api().TurnMech().TurnsCountBalance().LeftCount();
    View().TryBoostAction();
    EXPECT_TRUE(stage.screen.inGameBoostUsedInLastRound);
    stage.driver.RunFor(1.3f);
    EXPECT_GT(Darkness(), 0.5f);
    // The screen changes while the dark is up, and its three parts must add up to the new height
    // without gap or overlap, give or take 3. The last size is the second at half scale, which
    // tells proportions from pixels.
    for (const Vec2 screen : {Vec2{1080, 1920}, Vec2{1080, 2340}, Vec2{540, 1170}}) {
        stage.driver.SetScreen(screen);
        stage.driver.RunFor(0.1f);
        EXPECT_NEAR(DarkHeight(), screen.y, 3);
    }
    EXPECT_GT(Layers().aboveHider.ChildCount(), 0);
    stage.driver.RunFor(12);
    EXPECT_EQ(Darkness(), 0);
    // The sum of two counts is zero only if both layers are empty.
    EXPECT_EQ(Layers().aboveHider.ChildCount() + Layers().hider.ChildCount(), 0);
    EXPECT_FALSE(View().CanActivateMegaBoost());
    EXPECT_EQ(stage.screen.Round().Api().TurnMech().TurnsCountBalance().LeftCount(), turns);
}

TEST_F(MegaBoostTest, ABeeThatLandsWhileItIsAtWorkDoesNotFillItAgain) {
    FillGlobe(2);
    View().TryBoostAction();
    stage.driver.RunFor(1.3f);
    View().StartSparkleCurveFly({}, false);
    stage.driver.RunFor(12);
    // The first use has set this flag. It is cleared by hand, so that only a second start through
    // the button could set it again.
    stage.screen.inGameBoostUsedInLastRound = false;
    stage.driver.Tap("MegaBoost");
    stage.driver.RunFor(0.3f);
    EXPECT_FALSE(stage.screen.inGameBoostUsedInLastRound);
}

TEST_F(MegaBoostTest, WhenItIsAbortedItStaysFull) {
    FillGlobe(3);
    Swap(stage, {1, 0}, {1, 1}); // it waits for the board to rest
    View().TryBoostAction();
    stage.driver.RunFor(0.4f);
    ASSERT_GT(Darkness(), 0.5f);
    // The engine's notice of a shuffle is called directly while the boost still waits. The dark
    // must go, but the score that filled the globe must not.
    stage.screen.Round().Api().MegaBoostMech().OnShuffleOccured();
    stage.driver.RunFor(1);
    EXPECT_EQ(Darkness(), 0);
    EXPECT_EQ(Layers().hider.ChildCount(), 0);
    EXPECT_TRUE(View().CanActivateMegaBoost());
}

TEST_F(MegaBoostTest, LeavingItAtAnyMomentLeavesNothingBehind) {
    Base::Random random(8);
    for (int round = 1; round <= 12; ++round) {
        // The round is also the seed, so twelve different boards are played and each fill checks
        // that the last round left nothing in the globe.
        FillGlobe(round);
        View().TryBoostAction();
        stage.driver.RunFor(random.Range(0.0f, 5.0f));
        ExpectNothingLeft(stage);
    }
}

} // namespace
} // namespace Quillmont::Game::M3

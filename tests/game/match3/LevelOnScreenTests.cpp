/*
 * Plays whole levels on a LevelStage and checks what is left, seen or decided afterwards. Play
 * loads a file, the stage's driver then advances the frames, and the expectations read the live
 * round and shared objects such as M3Pools, RoundInteractions and LevelRoundView. Where a LevelBot
 * is declared, nothing calls it: while it exists it makes the moves. Some tests draw files,
 * moments and numbers by chance, others hold one file and seed because the situation they need
 * arises there.
 */
#include "Luck.h"
#include "game/match3/ShownLevel.h"
#include "game/match3/screen/BoardCamera.h"
#include "game/match3/screen/LevelBot.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/InputMechView.h"

namespace Quillmont::Game::M3 {
namespace {

/// Levels one after the other, some to their end, some left at any moment, in frames of any length.
TEST(LevelOnScreen, AHundredLevelsLeaveNothingBehind) {
    constexpr int LONG_REST = 60; // frames
    LevelStage stage({.seed = 31});
    LevelBot bot(4);
    Base::Random random(12);
    int endCount = 0;
    // Subscribed once for the whole run, so the count keeps growing and each level compares it
    // with its own endsBefore.
    stage.screen.LeaveEvent.Add([&](std::optional<Match3ScreenParamsForLoad>) { ++endCount; });
    const std::vector<std::string> files = LevelStage::AllLevels();
    std::optional<Leftovers> before;
    int levelCount = 0;
    // The index also advances past files that cannot be shown, while levelCount counts only those
    // that loaded. When the files run out the modulo starts over, and the same file then gets
    // another seed.
    for (int i = 0; levelCount < 100; ++i) {
        const std::string& file = files[static_cast<std::size_t>(i) % files.size()];
        SCOPED_TRACE(file);
        const std::string fault = stage.Play(file, i + 1);
        if (fault.starts_with("Unknown mechId")) continue; // elements that cannot be seen yet
        ASSERT_EQ(fault, "");
        ++levelCount;
        const GoalMechView& goals = *LevelRoundView::Get().GetMechView<GoalMechView>();
        const int endsBefore = endCount;
        int rest = 0;
        // One index in three has up to 600 to reach its end and must reach it; the others are cut
        // off after 0 to 20, wherever they are.
        const bool isPlayedToTheEnd = i % 3 == 0;
        const bool hasEnded = stage.driver.RunUntil(
            [&] {
                // Counts stable checks in a row; one unstable check sets it back to 0. A flight
                // may still be under way at a rest of 59, but at 60 the flying count has to be 0.
                rest = stage.screen.Round().Api().AreAllMechIsStable() ? rest + 1 : 0;
                EXPECT_TRUE(rest < LONG_REST || goals.FlyingCount() == 0) << "a flight that never lands blocks the win";
                return endCount > endsBefore;
            },
            isPlayedToTheEnd ? 600 : random.Range(0.0f, 20.0f));
        EXPECT_TRUE(hasEnded || !isPlayedToTheEnd);
        ExpectNothingLeft(stage);
        stage.driver.RunFor(0.5f); // the panels leave
        Leftovers now = Leftovers::Count();
        // Cleared before the baseline is copied as well, so these two compare as 0 with 0 and only
        // the other counts matter.
        now.sounds = now.routines = 0; // they ring out, music fades
        // The first level that plays sets the baseline and so equals itself; from the second on,
        // anything that piles up shows.
        if (!before) before = now;
        EXPECT_EQ(now, *before);
    }
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

/// Whatever one of the numbers in its file has become.
TEST(LevelOnScreen, ADamagedLevelIsRefusedOrPlayed) {
    constexpr const char* DIGITS = "0123456789";
    constexpr int VALUES[] = {-1, 0, 1, 2, 3, 5, 9, 40, 1000};
    LevelStage stage;
    LevelBot bot(5);
    Base::Random random(Luck());
    const auto anyBelow = [&random](std::size_t count) {
        return static_cast<std::size_t>(random.Range(0, static_cast<int>(count)));
    };
    const std::vector<std::string> files = LevelStage::AllLevels();
    int playedCount = 0;
    for (int round = 0; round < 300; ++round) {
        const std::string& file = files[anyBelow(files.size())];
        std::string text = Files::Read("content/levels/level/" + file);
        // The search starts at any character, so it may land inside a number: in 125, starting at
        // the 2, a 9 gives 19.
        const std::size_t place = text.find_first_of(DIGITS, anyBelow(text.size()));
        // No digit follows the chosen place. This has to come before the replacement, which throws
        // when its position is past the end of the text.
        if (place == std::string::npos) continue;
        // If the digits run to the end of the text, the second search gives npos and the length
        // becomes huge; replace cuts it down to what is there.
        text.replace(place, text.find_first_not_of(DIGITS, place) - place,
                     std::to_string(VALUES[anyBelow(std::size(VALUES))]));
        // Shows 40 characters, beginning up to 20 before the change. The minimum keeps the
        // unsigned subtraction from wrapping when the place is nearer to the start: at 5 it begins
        // at 0.
        SCOPED_TRACE(file + ": " + text.substr(place - std::min<std::size_t>(place, 20), 40));
        Match3ScreenParamsForLoad params;
        try {
            // Built here and not left to Play, which would read the undamaged file. A Base::Error
            // while parsing counts as a refusal; an exception of another type fails the test.
            params.importer = std::make_shared<JsonLevelImporter>(text, file);
        } catch (const Base::Error&) {
            continue;
        }
        if (!stage.Play(file, params).empty()) continue;
        ++playedCount;
        stage.driver.RunFor(random.Range(0.0f, 10.0f));
        stage.screen.Unload();
        // Asserted, since whatever stayed behind would be counted again in the rounds that follow.
        ASSERT_EQ(M3Pools::Get().UsedCount(), 0);
        ASSERT_EQ(RoundInteractions::Get().LockCount(), 0);
    }
    // If nearly all damaged files were refused, the checks above would hardly run; more than 30 of
    // the 300 rounds must get as far as playing.
    EXPECT_GT(playedCount, 30);
}

/// Also for views that were made and never loaded.
TEST(LevelOnScreen, ALoadThatFailsHalfwayLeavesAnEmptyScreen) {
    LevelStage stage;
    for (const std::string& file : Files::List("content/levels/level/demo")) {
        SCOPED_TRACE(file);
        {
            // Throws at the first tile view that is added, when part of the level already exists.
            // The subscription ends with this block, so the last load of the test can succeed.
            const auto fault = TilesView::Get().TileViewAddedEvent.Subscribe(
                [](Tile&, TileView&) { throw Base::Error("no more tiles"); });
            EXPECT_NE(stage.Play("demo/" + file), "");
        }
        EXPECT_EQ(M3Pools::Get().UsedCount(), 0);
        EXPECT_FALSE(stage.screen.IsLoaded());
    }
    // After all those broken loads the same stage must still take a sound level.
    EXPECT_EQ(stage.Play("main/002.json"), "");
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

// Runs twice on a fresh stage. Without the lock the tap uses the boost and the cell holds another
// tile afterwards; with it the choice is gone and the tap leaves the tile alone.
TEST(LevelOnScreen, AChosenBoostIsPutAwayWhenAWindowOpens) {
    constexpr int HAMMER = 4;
    for (const bool opensWindow : {false, true}) {
        LevelStage stage;
        ASSERT_EQ(stage.Play("main/002.json"), "");
        ASSERT_TRUE(stage.AwaitPlay());
        stage.driver.RunFor(1);
        const BoardCell& cell = *stage.screen.Round().Api().GetBoardCell({3, 3});
        // Kept only to compare addresses; the boost may take this tile away, so it must not be
        // read later.
        const Tile* tile = cell.fixedTile;
        stage.hud.BoostPanel().OnBoostChosen(HAMMER);
        if (opensWindow) {
            // Adding the lock is what has to put the boost away. It is removed at once, or the
            // lock itself would stop the tap and the test would prove nothing.
            RoundInteractions::Get().AddM3RoundInteractionsLock();
            RoundInteractions::Get().RemoveM3RoundInteractionsLock();
        }
        stage.driver.Tap(InputMechView::GetScreenPoint(cell.Pos()));
        stage.driver.RunFor(3);
        EXPECT_EQ(cell.fixedTile == tile, opensWindow);
    }
}

/// A goal that two are missing for takes all tiles of a match; what was promised to it before comes too late.
TEST(LevelOnScreen, AReservedFlightThatIsNoLongerWantedDoesNotBlockTheWin) {
    LevelStage stage;
    LevelBot bot(2);
    bool hasEnded = false;
    stage.screen.LeaveEvent.Add([&](std::optional<Match3ScreenParamsForLoad>) { hasEnded = true; });
    Match3ScreenParamsForLoad params;
    params.seed = 2; // with it others take the last places
    params.importer = std::make_shared<JsonLevelImporter>(Files::Read("tests/levels/two-cookies.json"));
    ASSERT_EQ(stage.Play("two-cookies.json", params), "");
    auto& goals = *LevelRoundView::Get().GetMechView<GoalMechView>();
    Goal& goal = *stage.screen.Round().FindMech<GoalMech>()->RoundGoals().front();
    // Reserves a flight while the goal is still open. The bot's matches then complete the goal,
    // and only after that is the reserved flight started, so it arrives for a goal that needs
    // nothing more.
    goals.PrepareToStartMoveSingleElement(goal);
    ASSERT_TRUE(stage.driver.RunUntil([&] { return goal.IsComplete(); }));
    goals.StartPreparedMoveSingleElement({}, goal, {});
    // Had the late flight stayed counted as under way, the level would not end and this would run
    // out at 120.
    EXPECT_TRUE(stage.driver.RunUntil([&] { return hasEnded; }, 120));
}

/// Colours of all pictures, in their order.
std::vector<Color> ColorsBelow(const Transform& place) {
    // The flag brings in inactive objects too, so the list keeps its length when a picture is
    // merely switched off.
    std::vector<Color> colors;
    for (const auto* sprite : place.Owner().FindAllInChildren<SpriteRenderer>(true))
        colors.push_back(sprite->GetColor());
    return colors;
}

TEST(LevelOnScreen, ATileThatFadesGetsItsColoursBack) {
    LevelStage stage;
    ASSERT_EQ(stage.Play("demo/combo.json"), "");
    ASSERT_TRUE(stage.AwaitPlay());
    const std::vector<Color> before = ColorsBelow(Layers().fig1);
    for (const Tile* tile : stage.screen.Round().Api().BoardTiles())
        TilesView::Get().GetTileViewByModel(tile)->ShowConveyor();
    // At 0.4 the effect must be visible in the colours, at 0.8 it must be over. The comparison is
    // exact, so colours have to be restored and not just brought close.
    stage.driver.RunFor(0.4f);
    EXPECT_NE(ColorsBelow(Layers().fig1), before);
    stage.driver.RunFor(0.4f);
    EXPECT_EQ(ColorsBelow(Layers().fig1), before);
}

/// They have faded, and other tiles will get them.
TEST(LevelOnScreen, PicturesThatAShuffleHasReplacedCanBeSeenAgain) {
    LevelStage stage;
    ASSERT_EQ(stage.Play("main/002.json"), "");
    ASSERT_TRUE(stage.AwaitPlay());
    const auto countUnseen = [] {
        return std::ranges::count(ColorsBelow(M3Pools::Get().Container()), 0.0f, &Color::a);
    };
    // Some pictures may be fully transparent from the start, so the count after the shuffle is
    // held against this one and not against 0.
    const auto before = countUnseen();
    ASSERT_TRUE(stage.screen.Round().Api().InputMech().TryTriggerAction({.id = InputActionId::DBG_SHUFFLE}));
    stage.driver.RunFor(2.5f);
    EXPECT_EQ(countUnseen(), before);
}

/// A page is larger than this board is high.
TEST(LevelOnScreen, AllRowsOfALowBoardWithSeveralPagesAreSeen) {
    LevelStage stage;
    Match3ScreenParamsForLoad params;
    const std::string file = "tests/levels/meetings/objects-on-two-pages.json";
    params.importer = std::make_shared<JsonLevelImporter>(Files::Read(file), file);
    ASSERT_EQ(stage.Play(file, params), "");
    ASSERT_TRUE(stage.AwaitPlay());
    const GridPoint middle = stage.screen.Round().Api().BoardArea().CenterPoint();
    EXPECT_FLOAT_EQ(BoardCamera::Get().Middle().y, BoardView::GetLocalPosition(middle).y);
}

/// Views only watch: a round on screen, in frames of any length, is the one that its moves make without them.
TEST(LevelOnScreen, TheRoundGoesAsItDoesWithoutViews) {
    LevelStage stage({.seed = 9});
    LevelBot bot(8);
    ASSERT_EQ(stage.Play("main/002.json", 77), "");
    stage.driver.RunFor(14);
    // Applies to the single Frame below: a step of 5 has to lead to the same round as many short
    // ones.
    stage.driver.SetStep(5); // one very long frame
    stage.driver.Frame();
    // With hardly any turns played, the comparison below would say little.
    ASSERT_GT(stage.screen.Round().Api().TurnMech().TurnsCountBalance().CurrentCount(), 2) << "the bot has not played";
    ExpectTheSameWithoutViews(stage.screen);
}

} // namespace
} // namespace Quillmont::Game::M3

/*
 * Tests what surrounds the elements: whole rounds, turns, goals, pages, the generator and the
 * painter. Rounds are driven by input actions, by direct calls or by the clock, and levels that
 * should be refused go through LoadResult, which turns a code or an exception into text. Fixed
 * seeds make play repeatable, and the first test proves it by comparing the digests of two runs.
 */
#include "engine/TestRound.h"
#include "engine/mechs/boosts/JetHitCellMarker.h"
#include "engine/mechs/flow/GoalMech.h"
#include "engine/mechs/flow/ProgressionMech.h"
#include "engine/mechs/moves/TurnMech.h"
#include "engine/mechs/tiles/SimpleTileMech.h"
#include "engine/rules/RoundDigest.h"

using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

/// A player who takes the first turn there is. Nothing may be left over whenever the board rests.
TEST(Round, OfPlainTilesPlaysItself) {
    const TestLevel level{.rows = std::vector<std::string>(5, "....."), .seed = 7, .hasTiles = true};
    std::vector<std::uint64_t> digests;
    for (int run = 0; run < 2; ++run) {
        TestRound test(level);
        test.Settle();
        auto& turns = *test.round.FindMech<TurnMech>();
        while (!turns.TurnsCountBalance().IsComplete()) {
            const auto found = turns.FindAvailableTurns();
            // A board without a turn ends the run early, and front() needs a turn to take. The
            // checks after the loop make sure that more than five turns were played all the same.
            if (found.empty()) break;
            ASSERT_TRUE(test.round.TryTriggerInputAction(found.front().ToInputAction()));
            test.Settle();
            ASSERT_EQ(FindFaultsAtRest(test.api), "");
            for (const BoardCell& cell : test.api.BoardCells()) ASSERT_TRUE(cell.fixedTile) << cell.Text();
        }
        EXPECT_GT(turns.TurnsCountBalance().CurrentCount(), 5);
        EXPECT_GT(test.api.GoalMech().RoundGoalProgress().front().CurrentCount(), 5);
        digests.push_back(GetRoundDigest(test.api));
    }
    EXPECT_EQ(digests[0], digests[1]);
}

TEST(Round, TheRandomTurnOfTheToolsIsOneOfThePlayersOwn) {
    TestRound test({.rows = std::vector<std::string>(5, "....."), .seed = 7, .hasTiles = true});
    test.Settle();
    auto& turns = *test.round.FindMech<TurnMech>();
    turns.TryMakeRandomTurnForDebug();
    turns.TryMakeRandomTurnForDebug(); // the board moves: nothing happens
    test.Settle();
    EXPECT_EQ(turns.TurnsCountBalance().CurrentCount(), 1);
    // The debug turn is logged as an input action like a player's, so a replay contains it; the
    // refused second call leaves no entry.
    EXPECT_EQ(test.round.GetReplay().inputActionLogItems.size(), 1u);
}

TEST(TurnAction, TellsPeopleWhatWasDone) {
    EXPECT_EQ(TurnAction(17).Text(), "ActivateBoostTile(id17)");
    // The text puts the smaller position first, whichever way the swap was made.
    EXPECT_EQ(TurnAction({3, 5}, {2, 5}).Text(), "Swap((2,5),(3,5))");
    EXPECT_EQ(TurnAction().Text(), "Empty");
    EXPECT_EQ(TurnAction({1, 1}, {1, 1}).Text(), "Nothing");
}

TEST(JetHitCellMarker, CountsMarksOnThePageAndKeepsTheShortestWait) {
    TestRound test({.rows = std::vector<std::string>(12, ".")});
    // The cells keep pointers into this vector, so it has its full size from the start and must
    // not grow while they are in use.
    std::vector<JetCell> jetCells(12);
    for (BoardCell& cell : test.api.BoardCells()) cell.jetCell = &jetCells[static_cast<std::size_t>(cell.Index())];
    JetHitCellMarkers markers;
    JetHitCellMarker& marker = markers.forGoalAdvantage;
    marker.MarkHitCell(&test.Cell(0, 0), 3);
    marker.MarkHitCell(&test.Cell(0, 0), 0);
    marker.MarkHitCell(&test.Cell(11, 0), 1); // on the next page
    marker.MarkHitCell(nullptr, 1);
    // The raised priority adds to the mark: 1 + 10 = 11. Zero hits come out as 1 here, yet after
    // the 3 hits on cell 0 they leave that count at 3.
    marker.MarkerForSearch().IncrementPriority(10);
    marker.MarkerForSearch().MarkHitCell(&test.Cell(1, 0), 0);
    EXPECT_EQ(jetCells[0].goalAdvantageMarkCount, 2);
    EXPECT_EQ(jetCells[0].hitCount, 3);
    EXPECT_EQ(jetCells[11].hitCount, 0);
    EXPECT_EQ(jetCells[1].goalSearchMarkCount, 11);
    EXPECT_EQ(jetCells[1].hitCount, 1);
    // Zero and negative waits are passed over, so 500 is the shortest. The search marker keeps a
    // wait of its own, but Reset on the outer marker clears it too.
    for (const int timeout : {800, 500, 600, 0, -5}) marker.MarkerForSearch().AddTimeout(timeout);
    EXPECT_EQ(markers.forGoalSearch.Timeout(), 500);
    EXPECT_EQ(marker.Timeout(), 0);
    marker.Reset(nullptr);
    EXPECT_EQ(markers.forGoalSearch.Timeout(), 0);
}

namespace {

/// What loading the level ends with: a code, or the text of the error.
std::string LoadResult(const TestLevel& level) {
    const auto registry = RegistryWith<>();
    LevelRound round(level.hasTiles ? Mechs() : registry);
    const auto loaded = level.Make();
    // Load answers some faults with a code and throws M3Exception for others; as text both fit one
    // table. Any other exception passes through and fails the test.
    try {
        return Quillmont::Base::ToText(round.Load(*loaded));
    } catch (const M3Exception& error) {
        return error.Message();
    }
}

// Takes the goals joined by commas, without brackets; an empty string gives an empty list.
std::string GoalBlock(const std::string& goals) { return TestLevel::Block("goal", 81, R"({"goals":[)" + goals + "]}"); }

} // namespace

// The result "0" means that the level loads. Each other case adds one fault to a good goal or
// replaces it, so the code or message belongs to that fault.
TEST(Goals, OfALevelMustBeSound) {
    const std::string goal = R"({"dmi":20,"smi":40,"c":5,"si":1})", special = R"({"dmi":89,"smi":40,"c":0,"si":1})";
    const std::string done = R"({"dmi":20,"smi":40,"c":0,"si":2})", unknown = R"({"dmi":20,"smi":64,"c":5})";
    const std::pair<std::string, std::string> cases[] = {
        {goal, "0"},
        {"", "103"},
        {goal + "," + done, "104"},
        {goal + "," + special, "125"},
        {goal + "," + goal + "," + goal + "," + goal + "," + goal, "M3 Error! [m:goal] Too many goals!"},
        {unknown, "M3 Error! [m:goal] Goal provider mech is not found!"},
    };
    for (const auto& [goals, result] : cases) EXPECT_EQ(LoadResult({.blocks = {GoalBlock(goals)}}), result) << goals;
}

TEST(Goals, CompleteWhenTheirLastLockOpens) {
    TestRound test(
        {.blocks = {GoalBlock(R"({"dmi":20,"smi":40,"c":10,"si":1},{"dmi":20,"smi":40,"c":1,"si":2,"a":2})")}});
    GoalMech& goals = *test.round.FindMech<GoalMech>();
    const IGoalProvideMech& tiles = *test.round.FindMech<SimpleTileMech>();
    Goal &counted = *goals.RoundGoals()[0], &collected = *goals.RoundGoals()[1];
    // The lock keeps a full goal from completing. 8 + 5 overshoots 10 and stays at 13, but the
    // next tile is no longer counted. Once the lock is gone the goal is complete, and taking away
    // another lock throws.
    goals.AddGoalsLock(MechId::SIMPLE_TILE);
    goals.TryIncrementGoalCount(tiles, 8, 1);
    goals.TryIncrementGoalCount(tiles, 5, 1);
    goals.TryIncrementGoalCount(tiles, 1, 1);
    goals.TryIncrementGoalCount(tiles, 1, 3); // nobody asks for yellow ones
    EXPECT_EQ(counted.progress.CurrentCount(), 13);
    EXPECT_FALSE(counted.IsComplete());
    goals.RemoveGoalsLock(MechId::SIMPLE_TILE);
    EXPECT_TRUE(counted.IsComplete());
    goals.TryIncrementGoalCount(tiles, 7, 2);
    EXPECT_FALSE(collected.IsComplete()) << "a collection is complete when its mech says so";
    collected.SetCollectionComplete();
    EXPECT_TRUE(goals.TestAllRoundGoalsCompleted());
    EXPECT_THROW(counted.RemoveCompletionLock(), M3Exception);
}

TEST(Pages, GoByOnceNoGoalNeedsThem) {
    TestRound test(
        {.rows = std::vector<std::string>(13, "....."), .pages = {{0, 0, 11, 9}, {2, 0, 11, 9}}, .hasTiles = true});
    const auto isOn = [&](int page, bool isInputEnabled) {
        EXPECT_EQ(test.api.ProgressionMech().CurrentPageIndex(), page) << test.round.PassedTime();
        EXPECT_EQ(test.api.InputMech().IsInputEnabled(), isInputEnabled) << test.round.PassedTime();
    };
    // Input stays on until 2000, then goes off while the first page is still shown; 3000 later, at
    // 5000, the second page is on and input returns. Each border is checked one tick before and
    // right at it.
    test.round.Update(1999);
    isOn(0, true);
    test.round.Update(1);
    isOn(0, false);
    EXPECT_TRUE(test.Cell(0, 0).IsUnhidden());
    test.round.Update(2999);
    isOn(0, false);
    test.round.Update(1);
    isOn(1, true);
    EXPECT_FALSE(test.Cell(0, 0).IsUnhidden());
    EXPECT_TRUE(test.Cell(12, 0).IsUnhidden());
}

TEST(Generator, HandsOutItsDropListFirst) {
    const auto block = [](std::string_view weights, std::string_view drop) {
        return TestLevel::Block(
            "generator", 50,
            Quillmont::Base::Format(R"({{"colors":[1],"tiles":[{{"m":40,"t":1}},{{"m":40,"t":3}},{{"m":40,"t":4}}],)"
                                    R"("usuals":{{"props":{{"w":[1,1,1]}}}},)"
                                    R"("customs":[{{"l":{{"p":0,"d":2}},"p":{{"w":[{0}],"d":{1}}}}}]}})",
                                    weights, drop));
    };
    const std::string drop = R"({"f":0,"i":[{"t":{"m":40,"t":3}},{"t":{"m":40,"t":4}},{"t":{"m":40,"t":3}}]})";
    TestRound test({.rows = {".", ".", ".", "."}, .blocks = {block("1,0,0", drop)}});
    // The drop list gives 3, 4, 3 and the first tile falls to the bottom, so read from the top the
    // column ends in 343. The fourth tile comes by weight, and 1,0,0 allows only colour 1. Weights
    // that are all zero are refused even with a drop list.
    test.round.Update(5000);
    std::string colors;
    for (const BoardCell& cell : test.api.BoardCells())
        colors += cell.fixedTile ? Quillmont::Base::ToText(cell.fixedTile->ColorId()) : "-";
    EXPECT_EQ(colors, "1343");
    EXPECT_EQ(LoadResult({.blocks = {block("0,0,0", drop)}}), "118");
}

TEST(Painter, RefusesWhatCannotBePlayed) {
    const auto colors = [](std::string_view list) {
        return TestLevel::Block("generator", 50, Quillmont::Base::Format(R"({{"colors":[{0}]}})", list));
    };
    EXPECT_EQ(LoadResult({.blocks = {colors("")}, .hasTiles = true}), "100");
    EXPECT_EQ(LoadResult({.blocks = {colors("2")}, .hasTiles = true}), "101");
    EXPECT_EQ(LoadResult({.rows = {"..."}, .blocks = {colors("1,2,3")}, .hasTiles = true}), "101") << "no turn";
    // Only rows 10 and 11 are open. The first page ends with row 10, where the colour bomb lies,
    // so its one neighbour is on the second page and no turn is left.
    std::vector<std::string> rows(12, "#");
    rows[10] = rows[11] = ".";
    const std::string colorBomb = TestLevel::Block("color-bomb", 50, R"({"tiles":[10]})");
    const std::vector<GridRect> pages = {{0, 0, 11, 9}, {1, 0, 11, 9}};
    EXPECT_EQ(LoadResult({.rows = rows, .pages = pages, .blocks = {colorBomb}, .hasTiles = true}), "101")
        << "nobody swaps with the next page";
}

TEST(Painter, GivesAColourGroupOneColour) {
    // Cells 0 and 24 share colour 3 and are both marked, so they form a group and are repainted
    // alike. Cell 4 has the colour of the marked cell 12 but no mark, so it keeps its 5.
    const std::string tiles =
        TestLevel::Block("simple-tile", 55, R"({"tiles":[{"p":0,"c":3},{"p":24,"c":3},{"p":12,"c":5},{"p":4,"c":5}]})");
    const std::string marks = TestLevel::Block("painter", 31, R"({"colorGroupMarks":[0,24,12]})");
    std::set<int> groupColors;
    for (int seed = 1; seed <= 10; ++seed) {
        TestRound test(
            {.rows = std::vector<std::string>(5, "....."), .blocks = {tiles, marks}, .seed = seed, .hasTiles = true});
        const auto color = [&](int row, int col) { return test.Cell(row, col).fixedTile->ColorId(); };
        EXPECT_EQ(color(0, 0), color(4, 4));
        EXPECT_EQ(color(0, 4), 5) << "it is in no group";
        groupColors.insert(color(0, 0));
    }
    // Over ten seeds the group must show more than one colour, which proves that it is drawn and
    // not just left at 3.
    EXPECT_GT(groupColors.size(), 1u);
}

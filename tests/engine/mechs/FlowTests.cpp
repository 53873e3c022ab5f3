#include "engine/TestRound.h"
#include "engine/mechs/boosts/JetHitCellMarker.h"
#include "engine/mechs/flow/GoalMech.h"
#include "engine/mechs/flow/ProgressionMech.h"
#include "engine/mechs/moves/SwapPatterns.h"
#include "engine/mechs/moves/TurnMech.h"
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

TEST(JetHitCellMarker, CountsMarksOnThePageAndKeepsTheShortestWait) {
    TestRound test({.rows = std::vector<std::string>(12, ".")});
    std::vector<JetCell> jetCells(12);
    for (BoardCell& cell : test.api.BoardCells()) cell.jetCell = &jetCells[static_cast<std::size_t>(cell.Index())];
    JetHitCellMarkers markers;
    JetHitCellMarker& marker = markers.forGoalAdvantage;
    marker.MarkHitCell(&test.Cell(0, 0), 3);
    marker.MarkHitCell(&test.Cell(0, 0), 0);
    marker.MarkHitCell(&test.Cell(11, 0), 1); // on the next page
    marker.MarkHitCell(nullptr, 1);
    marker.MarkerForSearch().IncrementPriority(10);
    marker.MarkerForSearch().MarkHitCell(&test.Cell(1, 0), 0);
    EXPECT_EQ(jetCells[0].goalAdvantageMarkCount, 2);
    EXPECT_EQ(jetCells[0].hitCount, 3);
    EXPECT_EQ(jetCells[11].hitCount, 0);
    EXPECT_EQ(jetCells[1].goalSearchMarkCount, 11);
    EXPECT_EQ(jetCells[1].hitCount, 1);
    for (const int timeout : {800, 500, 600, 0, -5}) marker.MarkerForSearch().AddTimeout(timeout);
    EXPECT_EQ(markers.forGoalSearch.Timeout(), 500);
    EXPECT_EQ(marker.Timeout(), 0);
    marker.Reset(nullptr);
    EXPECT_EQ(markers.forGoalSearch.Timeout(), 0);
}

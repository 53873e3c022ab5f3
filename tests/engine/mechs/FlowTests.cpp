#include "engine/TestRound.h"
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

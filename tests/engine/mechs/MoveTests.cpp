#include "engine/TestRound.h"
#include "engine/mechs/moves/MatchMech.h"
#include "engine/mechs/moves/TurnMech.h"

using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

namespace {

/// Puts down what the picture shows, row by row from below, so that nothing falls: letters are colours, '.' is empty.
void PutDown(TestRound& test, const std::vector<std::string>& rows) {
    for (int row = static_cast<int>(rows.size()) - 1; row >= 0; --row)
        for (int col = 0; col < static_cast<int>(rows.front().size()); ++col)
            if (const char c = rows[static_cast<std::size_t>(row)][static_cast<std::size_t>(col)]; c != '.')
                test.Put(row, col, c - 'a' + 1);
}

} // namespace

TEST(Match, TheStrongestShapeThroughACellWins) {
    struct Case {
        std::vector<std::string> rows;
        GridCell origin;
        std::string_view shape; ///< empty when nothing matches
        std::size_t cellCount;
    };
    const std::vector<Case> cases = {
        {{"bcbcb", "aaaac", "bcbcb"}, {1, 0}, "row4", 4},
        {{"abcbc", "abcbc", "aaabc"}, {2, 0}, "shape-L", 5},
        {{"aaabc", "babcb", "cacbc"}, {0, 1}, "shape-T", 5},
        {{"aabcb", "aabcb", "bcbcb"}, {0, 0}, "square", 4},
        {{"aaacb", "aabcb", "bcbcb"}, {0, 0}, "square", 4}, // the third of the row stays
        {{"aaaaab", "bcbcbc"}, {0, 2}, "row5", 5},
        {{"aaaaaa", "bcbcbc"}, {0, 0}, "row5", 5}, // the sixth stays
        {{"aabab", "bcbcb"}, {0, 0}, "", 0},
    };
    for (const Case& c : cases) {
        std::vector<std::string> board(c.rows.size(), std::string(c.rows.front().size(), '.'));
        TestRound test({.rows = board});
        // Colour by colour, with the board locked against matching until all lie there.
        for (BoardCell& cell : test.api.BoardCells()) test.api.AddMatchingAtCellLock(cell);
        PutDown(test, c.rows);
        for (BoardCell& cell : test.api.BoardCells()) test.api.RemoveMatchingAtCellLock(cell);
        MatchMech& match = *test.round.FindMech<MatchMech>();
        BoardCell& origin = test.Cell(c.origin.row, c.origin.col);
        EXPECT_EQ(match.TryDetectMatchAtCellForMegaBoost(test.api.UnhiddenCells(), origin).size(), c.cellCount)
            << c.rows[0];
        MatchDetectionData detection;
        detection.Load(test.api.UnhiddenCells(), origin, false);
        EXPECT_EQ(detection.Detect() ? detection.BestDetectedType().Name() : "", c.shape) << c.rows[0];
    }
}

TEST(Swap, WithoutAMatchGoesBackAndCostsNoTurn) {
    TestRound test({.rows = {"..."}});
    PutDown(test, {"abc"});
    Tile* first = test.Cell(0, 0).fixedTile;
    test.Settle();
    const InputAction swap{.id = InputActionId::NEARBY_POS, .pos = {0, 0}, .toPos = {0, 1}};
    ASSERT_TRUE(test.round.TryTriggerInputAction(swap));
    test.round.Update(299);
    EXPECT_FALSE(test.round.TryTriggerInputAction(swap)) << "its cells are taken";
    test.round.Update(300);
    EXPECT_FALSE(first->fixedCell);
    test.round.Update(1);
    EXPECT_EQ(first->fixedCell, &test.Cell(0, 0));
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 0);
    test.Settle();
    for (const BoardCell& cell : test.api.BoardCells()) EXPECT_EQ(cell.tileFixLockCount + cell.tileMovingLockCount, 0);
}

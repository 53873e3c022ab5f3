/*
 * Checks what a player's move sets going: matches, the search for turns, shuffles, swaps and debug
 * actions. Boards are drawn as letters and put down by PutDown, often with one tile missing, so
 * that a last Put decides when and from which cell a match starts. Small mechs and a listener
 * defined here are registered in the round or hooked into it, to interfere at a chosen moment or
 * to write down what happened. Many expectations depend on exact times, so the Update calls before
 * them add up to the last moment before an event and then go one step further.
 */
#include "engine/mechs/BoostTest.h"
#include "engine/mechs/moves/InputMech.h"
#include "engine/mechs/moves/MatchMech.h"
#include "engine/mechs/moves/ShuffleMech.h"
#include "engine/mechs/moves/TurnMech.h"
#include "engine/rules/RoundState.h"
#include <set>

using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

namespace {

/// Puts down what the picture shows, row by row from below, so that nothing falls: letters are colours, '.' is empty.
void PutDown(TestRound& test, const std::vector<std::string>& rows) {
    // The letter gives the colour number: 'a' is 1, 'd' is 4. The rows must all be as long as the
    // first, which sets the number of columns.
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
    // The origin is the cell from which the match is sought, and cellCount is what the winning
    // shape takes, not all that touches it. In "aaacb" over "aabcb" the square of 4 beats the row
    // of 3, and in "aaaaaa" only 5 of 6 are taken.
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
        // An empty board of the picture's size, since the tiles must come from PutDown and not
        // from the level.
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
        // The best type is asked for only after Detect has found something; otherwise the empty
        // string stands for no match, as in the last case.
        EXPECT_EQ(detection.Detect() ? detection.BestDetectedType().Name() : "", c.shape) << c.rows[0];
    }
}

TEST(Match, WaitsOnceForATileOfItsColourThatFallsBesideIt) {
    // A fall by one cell takes 144 ms, and a match waits 60.
    const std::pair<int, bool> cases[] = {{100, true}, {50, false}};
    // The tile in column 3 starts to fall at 0 and lands at 144. If the row of three is completed
    // at 100, its wait would end at 160, so the tile arrives in time. If it is completed at 50,
    // the wait ends at 110 and the tile comes too late.
    for (const auto& [timeOfMatch, isJoined] : cases) {
        TestRound test({.rows = {"....", "...."}});
        PutDown(test, {"...a", "aa.."});
        test.round.Update(timeOfMatch);
        test.Put(1, 2);
        // Stops one step before the match goes. Joined, that is 100 + 43 = 143, because the match
        // goes as soon as the tile lands at 144; otherwise it is 50 + 59 = 109.
        test.round.Update(59 - isJoined * 16);
        EXPECT_TRUE(test.Cell(1, 0).fixedTile);
        test.round.Update(1);
        EXPECT_FALSE(test.Cell(1, 0).fixedTile);
        test.Settle();
        const Tile* fallen = test.Cell(1, 3).fixedTile;
        ASSERT_TRUE(fallen);
        // Four in a row leave a line tile in the cell of the fallen one, while a match of three
        // leaves that tile as it was.
        EXPECT_EQ(fallen->ParentMechId(), isJoined ? MechId::LINE : MechId::SIMPLE_TILE);
    }
}

TEST(Match, LeavesItsBoostTileBesideAnOriginThatKeepsItsOwn) {
    TestRound test({.rows = {"...."}, .blocks = {TestLevel::Block("ice", 73, R"({"elems":[{"p":1,"l":1}]})")}});
    PutDown(test, {"a.aa"});
    // Completes the row of four from the cell under the ice. That cell keeps its own tile, so the
    // boost tile has to go to a neighbour, and (0,0) and (0,2) are equally near.
    test.Put(0, 1);
    test.Settle();
    ASSERT_TRUE(test.Cell(0, 0).fixedTile && test.Cell(0, 1).fixedTile);
    EXPECT_EQ(test.Cell(0, 0).fixedTile->ParentMechId(), MechId::LINE) << "of two cells as near the first found";
    EXPECT_TRUE(test.Cell(0, 1).fixedTile->IsSimpleTile());
}

TEST(Match, HitsANeighbourOnceAndEachEdgeToIt) {
    BoostTest test({.rows = {"...", "...", "..."}}, RegistryWith<HitProbe, WeakSenseMech>());
    PutDown(test, {"a..", "a..", ".aa"});
    // Completes an L of five. In the trace the five matched cells come first, then entries with ~
    // for the neighbours. Cell 11 is reached over two edges, 10>11 and 21>11, but appears as hit
    // only once. The corner 20 adds nothing, as both its neighbours belong to the match.
    test.Put(2, 0);
    // 11 lies between two cells of the match.
    EXPECT_EQ(test.Trace(), "0: 10 21 00 22 20 ~10>11 ~11 ~21>11 ~00>01 ~01 ~22>12 ~12");
}

namespace {

/// While a match is being resolved: asks for a look at another cell, and puts down a tile that matches nothing.
struct MeddlingMech final : BaseMech, ICellHitReactMech {
    static constexpr int ID = MechId::GRASS;
    // emptyCell is also the switch: while it is null, hits are ignored. Set cellToCheck first,
    // because it is dereferenced as soon as a hit comes with emptyCell set.
    BoardCell *cellToCheck = nullptr, *emptyCell = nullptr;
    int HitReactOrder() const override { return HitOrder::GRASS; }
    void ReactOnCellHit(BoardCell&, Hit&) override {
        if (!emptyCell) return;
        Api().MatchMech().RecheckMatchAtCell(*cellToCheck);
        Tile& tile = Api().FindMech<IBoostTileMech>(MechId::BOMB)->CreateTile();
        Api().AddTileOnBoard(tile);
        // Clearing emptyCell in the same step limits the meddling to a single hit, although a
        // match hits several cells.
        Api().FixTileInCell(tile, *std::exchange(emptyCell, nullptr));
    }
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker&, BoardCell&, Hit&) override {}
    bool WillHaveEffectOnCellStrongHit(const BoardCell&) const override { return false; }
};

} // namespace

TEST(Match, LooksAtOtherCellsOnlyWhenItIsDone) {
    TestRound test({.rows = {"...", "...", "..."}}, RegistryWith<MeddlingMech>());
    test.HoldTiles();
    // The lock keeps the row of "aaa" from matching while it is laid out, so that it is still
    // there when the meddler asks for a look at it.
    test.api.AddMatchingAtCellLock(test.Cell(2, 0));
    PutDown(test, {"bb.", "...", "aaa"});
    test.api.RemoveMatchingAtCellLock(test.Cell(2, 0));
    auto& meddler = *test.round.FindMech<MeddlingMech>();
    meddler.cellToCheck = &test.Cell(2, 0);
    meddler.emptyCell = &test.Cell(1, 1);
    // Colour 2 completes the "bb" above and starts the match during which the meddler acts. Of the
    // seven tiles then on the board, both rows of three must go and the bomb must stay.
    test.Put(0, 2, 2);
    test.Settle();
    EXPECT_EQ(test.api.BoardTiles().size(), 1u) << "both rows are gone, and the bomb is there";
}

// Compares two answers for the same board: the swaps that the search lists, and those that cost a
// turn when they are really tried.
TEST(Turns, AreFoundExactlyWhereASwapCostsOne) {
    for (int seed = 1; seed <= 12; ++seed) {
        TestRound test({.rows = {"......", "...#..", "......", ".#....", "......"},
                        .seed = seed,
                        .hasTiles = true,
                        .goals = R"({"dmi":20,"smi":40,"c":9000,"si":1,"a":0})"});
        const int boosts[] = {MechId::LINE, MechId::BOMB, MechId::COLOR_BOMB};
        // Seeds divisible by 4 get no boost tiles, the others one to three. The index picks both
        // the row and the kind: for seed 3 they go to (0,3), (1,5) and (2,1).
        for (int i = 0; i < seed % 4; ++i)
            test.api.TrySpawnBoostTileForDebug({i, (seed + 2 * i) % 6}, boosts[i], GridOrient::HOR);
        test.Settle();
        std::set<std::string> found, real;
        const auto name = [](const BoardCell& a, const BoardCell& b) { return TurnAction(a.Pos(), b.Pos()).Text(); };
        // A turn without a second cell is no swap, and the trial below makes swaps only.
        for (const auto& [cell1, cell2] : test.round.FindMech<TurnMech>()->FindAvailableTurns())
            if (cell2) found.insert(name(*cell1, *cell2));
        // Saved once and loaded after each trial, so that every swap starts from the same tiles
        // and the same count of turns.
        const auto state = test.round.SaveState();
        for (BoardCell& from : test.api.BoardCells())
            for (BoardCell* to : {from.RightCell(), from.DownCell()}) {
                if (!to) continue;
                test.round.TryTriggerInputAction(
                    {.id = InputActionId::NEARBY_POS, .pos = from.Pos(), .toPos = to->Pos()});
                test.Settle();
                if (test.api.TurnMech().TurnsCountBalance().CurrentCount() > 0) real.insert(name(from, *to));
                test.round.LoadState(*state);
            }
        EXPECT_EQ(found, real) << seed;
        // Without boost tiles there must be a hypothetical match exactly when a swap works. With
        // them the left side is true in any case, so at least one swap has to work.
        EXPECT_EQ(test.round.FindMech<MatchMech>()->GetBestHypotheticalMatchOnField().has_value() || seed % 4 > 0,
                  !real.empty());
    }
}

namespace {

/// Moves with boost tiles there are none.
struct PlainPainterMech final : BaseMech, IPainterMech {
    static constexpr int ID = MechId::PAINTER;
};

// Writes the events down in the order they come, each with a space after it, so one string
// comparison checks order, number and completeness.
struct ShuffleStory final : IShuffleMechListener {
    std::string text;
    void OnShuffleStarted(std::span<Tile* const> tiles) override {
        text += Quillmont::Base::Format("{0} tiles ", tiles.size());
    }
    void OnShuffleFinished() override { text += "done "; }
    void OnShuffleFailed() override { text += "failed "; }
};

} // namespace

TEST(Shuffle, DealsTheSameColoursUntilThereIsAMove) {
    TestRound test({.rows = {"....", "....", "....", "...."}}, RegistryWith<PlainPainterMech>());
    ShuffleStory story;
    test.round.FindMech<ShuffleMech>()->listener = &story;
    PutDown(test, {"abcd", "cdab", "abcd", "cdab"});
    ASSERT_TRUE(test.round.FindMech<TurnMech>()->FindAvailableTurns().empty());
    test.api.ScheduleAction(60, [] {}); // nothing is shuffled in the first moment
    // The shuffle starts at 60 and takes 2200. One step before its end only the start has been
    // reported, and input is still off.
    test.round.Update(60 + 2199);
    EXPECT_EQ(story.text, "16 tiles ");
    EXPECT_FALSE(test.round.FindMech<InputMech>()->IsInputEnabled());
    test.round.Update(1);
    EXPECT_EQ(story.text, "16 tiles done ");
    EXPECT_TRUE(test.round.FindMech<InputMech>()->IsInputEnabled());
    EXPECT_FALSE(test.round.FindMech<TurnMech>()->FindAvailableTurns().empty());
    EXPECT_EQ(test.api.BoardTiles().size(), 16u) << "no match was ready";
    // Four of each colour, as in the picture: the tiles were dealt anew, not recoloured.
    for (int color = 1; color <= 4; ++color)
        EXPECT_EQ(std::ranges::count(test.api.BoardTiles(), color, &Tile::ColorId), 4);
}

TEST(Shuffle, ThatCannotHelpFailsOnceForAll) {
    TestRound test({.rows = {"..."}}, RegistryWith<PlainPainterMech>());
    ShuffleStory story;
    test.round.FindMech<ShuffleMech>()->listener = &story;
    // Three different colours in a single row can't match in any order, so no deal would help. The
    // passes that follow must not start another attempt.
    PutDown(test, {"abc"});
    for (int i = 0; i < 3; ++i) {
        test.api.ScheduleAction(60, [] {});
        test.round.Update(100);
    }
    EXPECT_EQ(story.text, "failed ");
    EXPECT_EQ(test.round.FindMech<ShuffleMech>()->ShuffleCount(), 1);
}

TEST(Swap, WithoutAMatchGoesBackAndCostsNoTurn) {
    TestRound test({.rows = {"..."}});
    PutDown(test, {"abc"});
    Tile* first = test.Cell(0, 0).fixedTile;
    test.Settle();
    const InputAction swap{.id = InputActionId::NEARBY_POS, .pos = {0, 0}, .toPos = {0, 1}};
    ASSERT_TRUE(test.round.TryTriggerInputAction(swap));
    // There and back takes 600 in all. At 299 the cells are still held, so a second swap is
    // refused; at 599 the tile is still on its way.
    test.round.Update(299);
    EXPECT_FALSE(test.round.TryTriggerInputAction(swap)) << "its cells are taken";
    test.round.Update(300);
    EXPECT_FALSE(first->fixedCell);
    test.round.Update(1);
    EXPECT_EQ(first->fixedCell, &test.Cell(0, 0));
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 0);
    test.Settle();
    // Neither the finished swap nor the refused one may leave a lock behind.
    for (const BoardCell& cell : test.api.BoardCells()) EXPECT_EQ(cell.tileFixLockCount + cell.tileMovingLockCount, 0);
}

TEST(DebugActions, PutNoTileWhereAnotherIsExpected) {
    TestRound test({.rows = {"..", ".#"}});
    test.Put(0, 0);
    // A fall by one cell takes 144, so the tile is still in the air, and its target already counts
    // as taken.
    test.round.Update(50);
    EXPECT_FALSE(test.api.TrySpawnSimpleTileForDebug({1, 0}, 2)) << "one falls there";
    EXPECT_FALSE(test.api.TrySpawnSimpleTileForDebug({1, 1}, 2)) << "a hole";
    test.Settle();
    EXPECT_TRUE(test.api.TrySpawnSimpleTileForDebug({1, 0}, 2));
    // The new tile has replaced the one that lay there.
    EXPECT_EQ(test.api.BoardTiles().size(), 1u);

    // A replay has room for 127, so that is what the round gets.
    const int turns = test.api.TurnMech().TurnsCountBalance().TotalCount();
    test.round.TryTriggerInputAction({.id = InputActionId::DBG_CHANGE_TURNS, .value = 500});
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().TotalCount(), turns + 127);
}

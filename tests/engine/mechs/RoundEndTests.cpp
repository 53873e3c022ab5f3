/*
 * Plays small rounds to their end and checks how they finish: won after the bonus phase, lost when
 * the turns run out and no offer is taken, or quit. Player boosts, start bonuses, event tokens and
 * the tutorial are tested on the same base. WatchedRound couples a round with listeners that
 * answer for the player: time moved through listeners.Update lets them respond, while round.Update
 * moves the round alone and can leave a question open. Run lets the board open and rest first,
 * which matters because a swap is refused while it is busy.
 */
#include "engine/TestRound.h"
#include "engine/mechs/StandardListeners.h"
#include "engine/mechs/flow/BoostActionMech.h"
#include "engine/mechs/flow/EventTokenLevelMech.h"
#include "engine/mechs/flow/EventTokenMech.h"
#include "engine/mechs/flow/TutorialMech.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/rules/RoundDigest.h"

using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

namespace {

/// A full board of 5 by 5 whose only goal is one red tile, or more than anyone collects.
TestLevel SmallLevel(int redTileCount, int turnCount = 25) {
    // The loss tests ask for 1000 tiles and give one turn, so a single DBG_EMPTY_TURN brings the
    // round to its failure.
    TestLevel level{.rows = std::vector<std::string>(5, "....."), .hasTiles = true};
    level.goals = Quillmont::Base::Format(R"({{"dmi":20,"smi":40,"c":{0},"si":1,"a":0}})", redTileCount);
    level.blocks = {TestLevel::Block("turn", 20, Quillmont::Base::Format(R"({{"count":{0}}})", turnCount))};
    return level;
}

class WatchedRound {
public:
    // The listeners join before any time passes, so they follow the round from its opening. As the
    // last member they are also destroyed before it.
    explicit WatchedRound(const TestLevel& level, std::vector<MechDescriptor> registry = RegistryWith<>())
        : test(level, std::move(registry)) {
        listeners.Join(round);
    }

    // Tells whether the round accepted the action; many tests are about refusals.
    bool Do(int actionId, GridCell pos = {}, GridCell toPos = {}) {
        return round.TryTriggerInputAction({.id = actionId, .pos = pos, .toPos = toPos});
    }
    /// Until the board is open and rests.
    void Run() {
        // The check follows the step, so at least 10 ms pass in each call. A round that finds no
        // rest within a minute of its own time fails the test instead of hanging it.
        constexpr int STEP = 10, LONGEST = 60'000;
        for (int time = 0; time < LONGEST; time += STEP) {
            listeners.Update(STEP);
            if (listeners.IsBoardOpen() && round.AreAllMechIsStable()) return;
        }
        ADD_FAILURE() << "no rest";
    }
    void ExpectEnd(EFinishReason reason) {
        EXPECT_EQ(listeners.FinishReason(), reason);
        // Guards against an end that is reported twice, as when a win is forced after quitting.
        EXPECT_EQ(listeners.FinishCount(), 1);
        EXPECT_FALSE(api.InputMech().IsInputEnabled());
        EXPECT_EQ(FindFaultsAtRest(api), "");
    }
    int CountTiles(int mechId) {
        return static_cast<int>(std::ranges::count(api.BoardTiles(), mechId, &Tile::ParentMechId));
    }

    TestRound test;
    LevelRound& round = test.round;
    MechApi& api = test.api;
    StandardListeners listeners;
};

/// Two rows apart from each other, with a swap in each that makes a match.
class TwoSwaps : public WatchedRound {
public:
    explicit TwoSwaps(int turnCount)
        : WatchedRound(
              {.rows = {"....", "####", "...."},
               .blocks = {TestLevel::Block("turn", 20, Quillmont::Base::Format(R"({{"count":{0}}})", turnCount))}}) {
        // The board has to open before the tiles are laid. Each row then reads 1 1 2 1, and
        // swapping columns 3 and 2 gives 1 1 1 2: a match that leaves one tile behind.
        Run();
        for (const int row : {0, 2})
            for (int col = 0; col < 4; ++col) test.Put(row, col, col == 2 ? 2 : 1);
    }
    bool Swap(int row) { return Do(InputActionId::NEARBY_POS, {row, 3}, {row, 2}); }
};

/// Keeps new tiles out of the rows above `firstRow`.
struct NoSpawnMech final : BaseMech, ITileSpawnOrReplaceAffectMech {
    // It is registered under the id of chains, which the levels that use it do not contain.
    static constexpr int ID = MechId::CHAIN;
    // May be changed while the round runs: 5 closes every row of a small level, 4 opens its
    // lowest.
    int firstRow = 1;
    bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const override { return cell.Pos().row >= firstRow; }
};

} // namespace

TEST(RoundEnd, IsWonAfterTheBonusPhase) {
    WatchedRound watched(SmallLevel(1));
    EXPECT_FALSE(watched.Do(InputActionId::SKIP)) << "nothing to skip yet";
    watched.Do(InputActionId::DBG_WIN);
    watched.Run();
    watched.ExpectEnd(EFinishReason::PlayerWonRound);
    EXPECT_GT(watched.round.FindMech<MagicTimeMech>()->FinalCoins(), 20) << "25 turns are worth something";
    EXPECT_FALSE(watched.Do(InputActionId::SKIP)) << "it is over";
}

TEST(RoundEnd, SkippingTheBonusPaysWhatTheTurnsWereWorth) {
    WatchedRound watched(SmallLevel(1));
    // Equal prices make the payout easy to foretell: 25 turns come to 24 coins, because a turn
    // left on its own buys nothing.
    watched.listeners.prices = {.turns = {1, 1, 1, 1}, .coins = {5, 5, 5, 5}};
    watched.Run();
    watched.Do(InputActionId::DBG_WIN);
    while (!watched.round.FindMech<MagicTimeMech>()->Started()) watched.listeners.Update(10);
    // The first skip settles the bonus phase, so a second one right after it is refused.
    EXPECT_TRUE(watched.Do(InputActionId::SKIP));
    EXPECT_FALSE(watched.Do(InputActionId::SKIP));
    watched.Run();
    watched.ExpectEnd(EFinishReason::PlayerWonRound);
    EXPECT_EQ(watched.round.FindMech<MagicTimeMech>()->FinalCoins(), 24) << "the last turn alone buys nothing";
}

TEST(RoundEnd, TheBonusWaitsForAMegaBoost) {
    WatchedRound watched(SmallLevel(1));
    // Without a Run before it, the boost is accepted on the opening board and still has to play
    // when the win is forced.
    ASSERT_TRUE(watched.Do(InputActionId::MEGA_BOOST)) << "while the board is still busy";
    watched.api.ForceWinForDebug();
    watched.round.Update(5000); // all has come to rest but the bonus phase, which waits for the player
    watched.Run();
    watched.ExpectEnd(EFinishReason::PlayerWonRound);
}

TEST(RoundEnd, ABonusTileWaitsForOneThatFallsIntoItsPlace) {
    // NoSpawnMech closes row 0 to new tiles, so row 1 is the one place where the turn left over
    // can become a tile.
    TestLevel level{.rows = {".", "."}, .blocks = {TestLevel::Block("turn", 20, R"({"count":1})")}};
    WatchedRound watched(level, RegistryWith<NoSpawnMech>());
    const auto& magicTime = *watched.round.FindMech<MagicTimeMech>();
    watched.Run();
    watched.Do(InputActionId::DBG_WIN);
    while (magicTime.SpawnCounter() == 0) watched.listeners.Update(1);
    while (magicTime.SpawnCounter() == 1) watched.listeners.Update(1); // until the turn has become a tile
    watched.round.Update(1000);
    // This tile falls into row 1, the place that the bonus tile needs. After 15 ms it belongs to
    // no cell, and a look at the fixed tiles alone would find row 1 free; still no line tile may
    // appear there.
    const Tile& falling = watched.test.Put(0, 0);
    watched.round.Update(15);
    EXPECT_FALSE(falling.fixedCell);
    EXPECT_EQ(watched.CountTiles(MechId::LINE), 0) << "not over the one that falls";
    watched.Run();
    watched.ExpectEnd(EFinishReason::PlayerWonRound);
}

TEST(RoundEnd, IsLostWhenThePlayerDoesNotGoOn) {
    WatchedRound watched(SmallLevel(1000, 1));
    watched.Run();
    // The only turn is spent and the offer to go on is open. That counts as unrest, so the round
    // is neither stable nor finished until it is answered.
    watched.Do(InputActionId::DBG_EMPTY_TURN);
    EXPECT_FALSE(watched.round.AreAllMechIsStable()) << "it waits for an answer";
    EXPECT_FALSE(watched.listeners.FinishReason());
    // No offer is listed as taken, so the listeners decline and the round is lost.
    watched.Run();
    watched.ExpectEnd(EFinishReason::PlayerLostRound);
    EXPECT_FALSE(watched.Do(InputActionId::ANSWER_PROLONG)) << "too late";
}

TEST(RoundEnd, GoesOnWithWhatWasPaidFor) {
    using enum EStartAndFailBoostsType;
    WatchedRound watched(SmallLevel(1000, 1));
    // One entry for each failure. The first is paid for; the second finds no entry, so the round
    // ends there.
    watched.listeners.takenOffers = {{Moves, BombAndRocket}};
    watched.Run();
    watched.Do(InputActionId::DBG_EMPTY_TURN);
    watched.Run();
    EXPECT_FALSE(watched.listeners.FinishReason());
    EXPECT_TRUE(watched.api.InputMech().IsInputEnabled());
    EXPECT_EQ(FindFaultsAtRest(watched.api), "");
    // Five turns were bought, so the five empty turns below lead straight to the second failure.
    EXPECT_EQ(watched.api.TurnMech().TurnsCountBalance().LeftCount(), 5);
    EXPECT_EQ(watched.CountTiles(MechId::LINE), 1);
    EXPECT_EQ(watched.CountTiles(MechId::BOMB), 1);
    EXPECT_TRUE(watched.round.WasAssisted());

    for (int i = 0; i < 5; ++i) watched.Do(InputActionId::DBG_EMPTY_TURN);
    watched.Run();
    watched.ExpectEnd(EFinishReason::PlayerLostRound);
    EXPECT_EQ(watched.round.FindMech<FailProlongMech>()->FailCount(), 2);
}

TEST(RoundEnd, ABoostWithoutAPlaceWaitsForOne) {
    WatchedRound watched(SmallLevel(1000, 1), RegistryWith<NoSpawnMech>());
    watched.listeners.takenOffers = {{EStartAndFailBoostsType::ColorBomb, EStartAndFailBoostsType::Moves}};
    auto& noSpawnMech = *watched.round.FindMech<NoSpawnMech>();
    // With every row closed the colour bomb has no place. The round goes on with the paid moves
    // all the same, and the bomb stays owed.
    noSpawnMech.firstRow = 5;
    watched.Run();
    watched.Do(InputActionId::DBG_EMPTY_TURN);
    watched.Run();
    EXPECT_TRUE(watched.api.InputMech().IsInputEnabled());
    EXPECT_EQ(watched.CountTiles(MechId::COLOR_BOMB), 0);
    // The lowest row is open now, and the bomb arrives in the run after the next turn.
    noSpawnMech.firstRow = 4;
    watched.Do(InputActionId::DBG_EMPTY_TURN);
    watched.Run();
    EXPECT_EQ(watched.CountTiles(MechId::COLOR_BOMB), 1);
}

TEST(RoundEnd, TwoSwapsMaySpendTheLastTurn) {
    TwoSwaps watched(1);
    watched.listeners.takenOffers = {{EStartAndFailBoostsType::Moves}};
    // No time passes between the swaps, so both are accepted against a single turn and the count
    // of spent turns reaches 2.
    EXPECT_TRUE(watched.Swap(0));
    EXPECT_TRUE(watched.Swap(2));
    watched.Run();
    EXPECT_EQ(watched.api.TurnMech().TurnsCountBalance().CurrentCount(), 2);
    EXPECT_TRUE(watched.api.InputMech().IsInputEnabled()) << "the player has paid to go on";
}

TEST(RoundEnd, QuittingEndsTheRoundWhateverStillMoves) {
    TwoSwaps watched(1);
    EXPECT_TRUE(watched.Swap(0));
    // Quitting is final: a second exit is refused, and the win forced below neither changes the
    // reason nor starts the bonus phase. The swap has also spent the only turn, but that brings no
    // offer any more.
    EXPECT_TRUE(watched.Do(InputActionId::EXIT));
    EXPECT_FALSE(watched.Do(InputActionId::EXIT));
    watched.api.ForceWinForDebug(); // as the last tiles to fall may do
    watched.Run();
    watched.ExpectEnd(EFinishReason::PlayerQuitRound);
    EXPECT_FALSE(watched.round.FindMech<MagicTimeMech>()->Phase1IsStarted());
    EXPECT_EQ(watched.round.FindMech<FailProlongMech>()->FailCount(), 0) << "nobody is asked to go on";
}

TEST(PlayerBoosts, HitWhatTheyPointAt) {
    WatchedRound watched(SmallLevel(1000));
    watched.Run();
    TestRound& test = watched.test;
    const int tileId = test.Cell(2, 2).fixedTile->Id();
    ASSERT_TRUE(watched.Do(InputActionId::HAMMER_BOOST, {2, 2}));
    // The hammer lands 920 ms after the call; one millisecond earlier the same tile still lies
    // there.
    watched.round.Update(919);
    EXPECT_EQ(test.Cell(2, 2).fixedTile->Id(), tileId);
    watched.round.Update(1);
    EXPECT_FALSE(test.Cell(2, 2).fixedTile);
    watched.Run();

    // Ids are kept rather than pointers, because a tile may die in a match as soon as it lands.
    const int left = test.Cell(4, 0).fixedTile->Id(), right = test.Cell(4, 1).fixedTile->Id();
    ASSERT_TRUE(watched.Do(InputActionId::GLOVE_BOOST, {4, 0}, {4, 1}));
    EXPECT_FALSE(watched.Do(InputActionId::GLOVE_BOOST, {3, 0}, {4, 1})) << "not neighbours";
    EXPECT_FALSE(watched.Do(InputActionId::GLOVE_BOOST, {4, 2}, {4, 1})) << "another glove holds the cell";
    // The exchange takes 1700 ms. Just before its end the cell is still empty, as its tile has
    // been lifted off.
    watched.round.Update(1699);
    EXPECT_FALSE(test.Cell(4, 0).fixedTile);
    watched.round.Update(1);
    const Tile *nowLeft = test.Cell(4, 0).fixedTile, *nowRight = test.Cell(4, 1).fixedTile; // none after a match
    EXPECT_TRUE(!nowLeft || nowLeft->Id() == right);
    EXPECT_TRUE(!nowRight || nowRight->Id() == left);
    watched.Run();
    // The hammer and the first glove count; the two refused gloves do not. Boosts spend no turn
    // either.
    EXPECT_EQ(watched.round.FindMech<BoostActionMech>()->SuccessfulTriggerCount(), 2);
    EXPECT_EQ(watched.api.TurnMech().TurnsCountBalance().CurrentCount(), 0);
    EXPECT_EQ(FindFaultsAtRest(watched.api), "");
}

TEST(PlayerBoosts, TheGloveWaitsForAColorBombThatAimsAtItsTile) {
    WatchedRound watched({.rows = {"....."}});
    watched.Run();
    // The row reads 1 2 1 2 1, so no match disturbs the glove and the bomb.
    for (int col = 0; col < 5; ++col) watched.test.Put(0, col, 1 + col % 2);
    const int tileId = watched.test.Cell(0, 4).fixedTile->Id();
    ASSERT_TRUE(watched.Do(InputActionId::GLOVE_BOOST, {0, 3}, {0, 4}));
    // The glove is already under way when the bomb appears. At 1401 ms after the glove's start the
    // tile must still lie in column 4, or the bomb would strike a place that it has left.
    watched.round.Update(1000);
    ASSERT_TRUE(watched.api.TrySpawnBoostTileForDebug({0, 0}, MechId::COLOR_BOMB, {}));
    watched.api.ColorBombMech()->TryTriggerTile(*watched.test.Cell(0, 0).fixedTile);
    watched.round.Update(401);
    EXPECT_EQ(watched.test.Cell(0, 4).fixedTile->Id(), tileId) << "still where the bomb aims";
    watched.Run();
    EXPECT_EQ(FindFaultsAtRest(watched.api), "");
}

TEST(PlayerBoosts, TheGloveGivesUpWhenARobotStepsIn) {
    WatchedRound watched(
        {.rows = {"....."},
         .blocks = {TestLevel::Block("robot", 55, R"({"batteries":[{"p":4,"c":1}],"roads":[{"c":[0,1,2]}]})"),
                    TestLevel::Block("goal", 81, R"({"goals":[{"dmi":20,"smi":75,"c":1}]})")}});
    watched.Run();
    const Tile& tile = watched.test.Put(0, 2);
    ASSERT_TRUE(watched.Do(InputActionId::GLOVE_BOOST, {0, 2}, {0, 1}));
    // The hit on the battery sets off the robot, whose road covers cells 0 to 2, before the glove
    // can put its tile down in (0,1). The robot gets that cell, and the tile has to end up in
    // (0,2), where it came from.
    watched.api.HitMech().HitOneCellOnly(watched.test.Cell(0, 4), EHitStrength::Strong, 0, 0);
    watched.Run();
    EXPECT_TRUE(watched.api.TestCellTileSlotOccupied(watched.test.Cell(0, 1)));
    EXPECT_EQ(tile.fixedCell, &watched.test.Cell(0, 2));
    EXPECT_EQ(FindFaultsAtRest(watched.api), "");
}

TEST(PlayerBoosts, TwoMaulsAtOnceHitTheirOwnRowsAndColumns) {
    WatchedRound watched({.rows = std::vector<std::string>(5, ".....")});
    watched.Run();
    // Tiles that are held do not fall into gaps, so a cell found empty at the end is one that was
    // hit.
    watched.test.HoldTiles();
    // Colours run along the diagonals, 1 2 3 1 2 in row 0 and 2 3 1 2 3 in row 1, so no match
    // clears a cell by itself.
    for (int i = 0; i < 25; ++i) watched.test.Put(i / 5, i % 5, 1 + (i / 5 + i % 5) % 3);
    ASSERT_TRUE(watched.Do(InputActionId::MAUL_BOOST, {0, 0}));
    ASSERT_TRUE(watched.Do(InputActionId::MAUL_BOOST, {4, 4}));
    watched.round.Update(3000);
    // Row and column 0 belong to the first maul, row and column 4 to the second. The remainder by
    // 4 is 0 for exactly these, so the inner 3 by 3 tiles survive.
    for (int row = 0; row < 5; ++row)
        for (int col = 0; col < 5; ++col)
            EXPECT_EQ(watched.test.Cell(row, col).fixedTile != nullptr, row % 4 != 0 && col % 4 != 0) << row << col;
}

TEST(PlayerBoosts, TheMegaBoostPlaysAllMatchesForNoTurn) {
    TwoSwaps watched(25);
    // Measures in steps of 1 ms how long input stays off, so it has to be called right after the
    // boost, before any other update.
    const auto lockTime = [&] {
        int time = 0;
        for (; !watched.api.InputMech().IsInputEnabled(); ++time) watched.round.Update(1);
        return time;
    };
    watched.Run();
    ASSERT_TRUE(watched.Do(InputActionId::MEGA_BOOST));
    EXPECT_FALSE(watched.Do(InputActionId::MEGA_BOOST));
    // 1500 ms for the boost, 120 for each of the two matches and 300 after them make 2040. With
    // nothing to play, 1500 remain.
    EXPECT_EQ(lockTime(), 1500 + 2 * 120 + 300);
    watched.Run();
    EXPECT_EQ(watched.CountTiles(MechId::SIMPLE_TILE), 2) << "the matches are gone";
    EXPECT_EQ(watched.api.TurnMech().TurnsCountBalance().CurrentCount(), 0);

    ASSERT_TRUE(watched.Do(InputActionId::MEGA_BOOST)) << "with nothing to play";
    EXPECT_EQ(lockTime(), 1500);
    watched.Run();
    EXPECT_EQ(FindFaultsAtRest(watched.api), "");
    EXPECT_TRUE(watched.round.WasAssisted());
}

TEST(StartBonuses, GoWhereTheLevelWantsThemAfterTheTutorial) {
    using enum EStartAndFailBoostsType;
    TestLevel level = SmallLevel(1000);
    level.blocks.push_back(TestLevel::Block("tutorial", 80, R"({"steps":[{"h":1}]})"));
    // The list leaves out cell 12, which is (2,2) and carries the mark, and cells 20 to 24, the
    // lowest row. The colour bomb takes the marked cell, so the line and the bomb must go to row
    // 4.
    level.blocks.push_back(TestLevel::Block("start-bonus", 40,
                                            R"({"prohibitedCells":[0,1,2,3,4,5,6,7,8,9,10,11,13,14,15,16,17,18,19],)"
                                            R"("allowanceMarks":[{"id":44,"p":12}]})"));
    level.prepare = [](Level& prepared) {
        auto& bonuses = prepared.GetMech<StartBonusLevelMech>();
        bonuses.startBoostsInfos = {{ColorBomb, false}, {BombAndRocket, true}};
        bonuses.winStreakBonuses = {StartBonus::ExtraTurns(2, EStartBonusEventType::Paints, true)};
    };
    WatchedRound watched(level);
    watched.Run();
    // The tutorial step is still open and holds the bonuses back, although the board is at rest;
    // ANY_KEY closes it.
    EXPECT_EQ(watched.CountTiles(MechId::COLOR_BOMB), 0);
    ASSERT_TRUE(watched.Do(InputActionId::ANY_KEY));
    watched.Do(InputActionId::DBG_EMPTY_TURN);
    watched.Run();
    EXPECT_EQ(watched.test.Cell(2, 2).fixedTile->ParentMechId(), MechId::COLOR_BOMB);
    for (const int mechId : {MechId::LINE, MechId::BOMB}) {
        const auto found = std::ranges::find(watched.api.BoardTiles(), mechId, &Tile::ParentMechId);
        ASSERT_NE(found, watched.api.BoardTiles().end());
        EXPECT_EQ((*found)->fixedCell->Pos().row, 4) << "the only free row";
    }
    // The level gives 25 turns and the win streak 2.
    EXPECT_EQ(watched.api.TurnMech().TurnsCountBalance().TotalCount(), 27);
    EXPECT_TRUE(watched.round.WasAssisted());
    EXPECT_TRUE(watched.round.WasFreeAssisted());
}

TEST(EventTokens, CountWhenTheirTileDies) {
    TestLevel level = SmallLevel(1000);
    level.prepare = [](Level& prepared) { prepared.GetMech<EventTokenLevelMech>().enabled = true; };
    WatchedRound watched(level);
    watched.Run();
    const auto& tokens = *watched.round.FindMech<EventTokenMech>();
    // An ASSERT, because front() below needs a list with something in it. The list is the mech's
    // live one and shrinks from 5 to 4 when the tile dies.
    ASSERT_EQ(tokens.TokenedTiles().size(), 5u);
    watched.api.KillTile(*tokens.TokenedTiles().front(), true);
    EXPECT_EQ(tokens.CollectedTokensCount(), 1);
    EXPECT_EQ(tokens.TokenedTiles().size(), 4u);
}

TEST(Tutorial, AllowsOnlyTheMoveThatItShows) {
    TestLevel level = SmallLevel(1000);
    // With 5 cells to a row, 20 and 21 are (4,0) and (4,1), 3 is (0,3) and 12 is (2,2).
    level.blocks.push_back(TestLevel::Block(
        "tutorial", 80, R"({"steps":[{"scm":[20,21],"h":1},{"bcm":[3,12]},{"hcm":[3]},{"dtcm":[1]}]})"));
    WatchedRound watched(level);
    EXPECT_FALSE(watched.Do(InputActionId::NEARBY_POS, {4, 0}, {4, 1})) << "the board is still busy";
    watched.Run();
    // A swap of other cells is refused, and so is a hammer on a marked cell, since this step wants
    // a swap. The marks set no direction: going from 21 to 20 is accepted.
    EXPECT_FALSE(watched.Do(InputActionId::NEARBY_POS, {0, 0}, {0, 1}));
    EXPECT_FALSE(watched.Do(InputActionId::HAMMER_BOOST, {4, 0}));
    EXPECT_TRUE(watched.Do(InputActionId::NEARBY_POS, {4, 1}, {4, 0}));
    watched.Run();
    EXPECT_FALSE(watched.Do(InputActionId::HAMMER_BOOST, {0, 3}));
    EXPECT_TRUE(watched.Do(InputActionId::HAMMER_BOOST, {2, 2})) << "at the last mark";
    watched.Run();
    EXPECT_TRUE(watched.Do(InputActionId::ANY_KEY));
    EXPECT_FALSE(watched.Do(InputActionId::NEARBY_POS, {0, 0}, {0, 1})) << "the last step wants a double tap";
    // Skipping ends the steps that are left, and the swap refused a moment ago is allowed.
    EXPECT_TRUE(watched.Do(InputActionId::SKIP_TUTORIAL));
    EXPECT_TRUE(watched.round.FindMech<TutorialMech>()->IsDone());
    EXPECT_TRUE(watched.Do(InputActionId::NEARBY_POS, {0, 0}, {0, 1}));
}

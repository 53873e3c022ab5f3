#include "engine/TestRound.h"
#include "engine/mechs/StandardListeners.h"
#include "engine/mechs/flow/BoostActionMech.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/rules/RoundDigest.h"

using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

namespace {

/// A full board whose only goal is one red tile, or one that nobody reaches.
TestLevel SmallLevel(int redTileCount, int turnCount = 25) {
    return {
        .rows = {".....", ".....", ".....", ".....", "....."},
        .blocks = {TestLevel::Block("goal", 81,
                                    Quillmont::Base::Format(
                                        R"({{"goals":[{{"dmi":20,"smi":40,"c":{0},"si":1,"a":0}}]}})", redTileCount)),
                   TestLevel::Block("turn", 20, Quillmont::Base::Format(R"({{"count":{0}}})", turnCount))},
        .hasTiles = true};
}

struct EndedRound {
    explicit EndedRound(const TestLevel& level) : test(level) { listeners.Join(test.round); }

    void SpendTurn() { test.round.TryTriggerInputAction({.id = InputActionId::DBG_EMPTY_TURN}); }
    void Run() {
        for (int i = 0; i < 3000 && !test.round.AreAllMechIsStable(); ++i) {
            test.round.Update(10);
            if (listeners.AwaitsContinueCommand())
                test.round.TryTriggerInputAction({.id = InputActionId::CONTINUE_MAGIC_TIME});
        }
    }
    void ExpectEnd(EFinishReason reason) {
        EXPECT_EQ(listeners.FinishReason(), reason);
        EXPECT_EQ(listeners.FinishCount(), 1);
        EXPECT_FALSE(test.api.InputMech().IsInputEnabled());
        EXPECT_EQ(FindFaultsAtRest(test.api), "");
    }

    TestRound test;
    StandardListeners listeners;
};

} // namespace

TEST(RoundEnd, IsWonAfterTheBonusPhase) {
    EndedRound ended(SmallLevel(1));
    ended.test.round.TryTriggerInputAction({.id = InputActionId::SKIP});
    EXPECT_FALSE(ended.listeners.FinishReason()) << "nothing to skip yet";
    ended.test.round.TryTriggerInputAction({.id = InputActionId::DBG_WIN});
    ended.Run();
    ended.ExpectEnd(EFinishReason::PlayerWonRound);
    EXPECT_GT(ended.test.round.FindMech<MagicTimeMech>()->FinalCoins(), 20) << "25 turns are worth something";
    EXPECT_FALSE(ended.test.round.TryTriggerInputAction({.id = InputActionId::SKIP})) << "it is over";
}

TEST(RoundEnd, IsWonAtOnceWhenTheBonusIsSkipped) {
    EndedRound ended(SmallLevel(1));
    ended.test.round.TryTriggerInputAction({.id = InputActionId::DBG_WIN});
    EXPECT_TRUE(ended.test.round.TryTriggerInputAction({.id = InputActionId::SKIP}));
    EXPECT_FALSE(ended.test.round.TryTriggerInputAction({.id = InputActionId::SKIP}));
    ended.Run();
    ended.ExpectEnd(EFinishReason::PlayerWonRound);
}

TEST(RoundEnd, IsLostWhenThePlayerDoesNotGoOn) {
    EndedRound ended(SmallLevel(1000, 1));
    ended.SpendTurn();
    ended.Run();
    EXPECT_TRUE(ended.listeners.AwaitsProlongAnswer());
    EXPECT_FALSE(ended.test.round.AreAllMechIsStable());
    EXPECT_TRUE(ended.test.round.TryTriggerInputAction({.id = InputActionId::ANSWER_PROLONG}));
    ended.Run();
    ended.ExpectEnd(EFinishReason::PlayerLostRound);
}

TEST(RoundEnd, GoesOnWithWhatWasPaidFor) {
    EndedRound ended(SmallLevel(1000, 1));
    ended.SpendTurn();
    ended.Run();
    InputAction answer{.id = InputActionId::ANSWER_PROLONG};
    answer.accepted = true;
    answer.boostTypes = {EStartAndFailBoostsType::Moves, EStartAndFailBoostsType::BombAndRocket};
    EXPECT_TRUE(ended.test.round.TryTriggerInputAction(answer));
    EXPECT_FALSE(ended.test.round.TryTriggerInputAction(answer));
    ended.Run();
    EXPECT_FALSE(ended.listeners.FinishReason());
    EXPECT_TRUE(ended.test.api.InputMech().IsInputEnabled());
    EXPECT_EQ(ended.test.api.TurnMech().TurnsCountBalance().LeftCount(), 5);
    int boostTileCount = 0;
    for (const Tile* tile : ended.test.api.BoardTiles()) boostTileCount += tile->BoostMech() != nullptr;
    EXPECT_EQ(boostTileCount, 2);
    EXPECT_TRUE(ended.test.round.WasAssisted());
}

TEST(RoundEnd, QuittingCountsOnlyWhileTheRoundIsOpen) {
    EndedRound ended(SmallLevel(1000));
    EXPECT_TRUE(ended.test.round.TryTriggerInputAction({.id = InputActionId::EXIT}));
    EXPECT_FALSE(ended.test.round.TryTriggerInputAction({.id = InputActionId::EXIT}));
    ended.Run();
    ended.ExpectEnd(EFinishReason::PlayerQuitRound);
}

TEST(PlayerBoosts, HitWhatTheyPointAt) {
    EndedRound ended(SmallLevel(1000));
    ended.Run();
    TestRound& test = ended.test;
    const int tileId = test.Cell(2, 2).fixedTile->Id();
    const InputAction hammer{.id = InputActionId::HAMMER_BOOST, .pos = {2, 2}};
    ASSERT_TRUE(test.round.TryTriggerInputAction(hammer));
    test.round.Update(919);
    EXPECT_EQ(test.Cell(2, 2).fixedTile->Id(), tileId);
    test.round.Update(1);
    EXPECT_FALSE(test.Cell(2, 2).fixedTile);
    ended.Run();

    const int left = test.Cell(4, 0).fixedTile->Id(), right = test.Cell(4, 1).fixedTile->Id();
    ASSERT_TRUE(test.round.TryTriggerInputAction({.id = InputActionId::GLOVE_BOOST, .pos = {4, 0}, .toPos = {4, 1}}));
    EXPECT_FALSE(test.round.TryTriggerInputAction({.id = InputActionId::GLOVE_BOOST, .pos = {3, 0}, .toPos = {4, 1}}))
        << "not neighbours";
    test.round.Update(1699);
    EXPECT_FALSE(test.Cell(4, 0).fixedTile);
    test.round.Update(1);
    const Tile *nowLeft = test.Cell(4, 0).fixedTile, *nowRight = test.Cell(4, 1).fixedTile; // none after a match
    EXPECT_TRUE(!nowLeft || nowLeft->Id() == right);
    EXPECT_TRUE(!nowRight || nowRight->Id() == left);
    ended.Run();
    EXPECT_EQ(test.round.FindMech<BoostActionMech>()->SuccessfulTriggerCount(), 2);
    EXPECT_EQ(test.api.TurnMech().TurnsCountBalance().CurrentCount(), 0);
    EXPECT_EQ(FindFaultsAtRest(test.api), "");
}

TEST(Tutorial, AllowsOnlyTheMoveThatItShows) {
    TestLevel level = SmallLevel(1000);
    level.blocks.push_back(TestLevel::Block("tutorial", 80, R"({"steps":[{"scm":[20,21],"h":1},{"hcm":[3]}]})"));
    EndedRound ended(level);
    ended.Run();
    LevelRound& round = ended.test.round;
    EXPECT_FALSE(round.TryTriggerInputAction({.id = InputActionId::NEARBY_POS, .pos = {0, 0}, .toPos = {0, 1}}));
    EXPECT_FALSE(round.TryTriggerInputAction({.id = InputActionId::HAMMER_BOOST, .pos = {4, 0}}));
    EXPECT_TRUE(round.TryTriggerInputAction({.id = InputActionId::NEARBY_POS, .pos = {4, 1}, .toPos = {4, 0}}));
    ended.Run();
    EXPECT_FALSE(round.TryTriggerInputAction({.id = InputActionId::NEARBY_POS, .pos = {0, 0}, .toPos = {0, 1}}))
        << "the second step waits for a tap anywhere";
    EXPECT_TRUE(round.TryTriggerInputAction({.id = InputActionId::ANY_KEY}));
    EXPECT_TRUE(round.TryTriggerInputAction({.id = InputActionId::NEARBY_POS, .pos = {0, 0}, .toPos = {0, 1}}));
}

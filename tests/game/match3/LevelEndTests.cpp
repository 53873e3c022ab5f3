/*
 * Plays one level to its various ends: won with turns to spare, skipped in the bonus phase, out of
 * turns, or left halfway. Player takes the part of the game around the level and notes which
 * windows were asked for; tests run the driver until those notes change and then compare the panel
 * with the engine. The win streak test starts the level without StartLevel, since it must look
 * before play begins.
 */
#include "game/match3/ShownLevel.h"
#include "game/match3/screen/LevelBot.h"
#include "game/match3/views/MagicTimeMechView.h"

namespace Quillmont::Game::M3 {
namespace {

constexpr const char* LEVEL = "main/002.json";

// Takes the first offer to play on and refuses later ones, so a level that is not won ends after
// the second.
struct Player final : ILevelGame {
    void OpenOutOfTurnsWindow(int failCount, Action<std::optional<OutOfTurnsBoosts>> onDone) override {
        offers.push_back(failCount);
        if (offers.size() == 1)
            onDone(OutOfTurnsBoosts{EStartAndFailBoostsType::ColorBomb, EStartAndFailBoostsType::Moves});
        else onDone({});
    }
    void OpenRestartLevelWindow(const Match3ScreenParamsForLoad&,
                                Action<std::optional<Match3ScreenParamsForLoad>>) override {
        hasLost = true;
    }
    void ShowLevelWinOverlay(Action<>) override { hasWon = true; }

    std::vector<int> offers;
    bool hasLost = false, hasWon = false;
};

int ShownCoins() {
    const auto& goals = ConditionPanelObject().FindChild("Numbers")->GetTransform().Children();
    return ShownNumber(goals.back()->Owner(), "Count/Text");
}

Match3ScreenParamsForLoad Params(int seed) {
    Match3ScreenParamsForLoad params;
    params.seed = seed;
    return params;
}

void StartLevel(LevelStage& stage, const Match3ScreenParamsForLoad& params) {
    // A failed assertion ends this helper and not the test that called it.
    ASSERT_EQ(stage.Play(LEVEL, params), "");
    ASSERT_TRUE(stage.AwaitPlay());
}

TEST(LevelEnd, WhatASkippedPhaseWouldHaveCollectedIsEstimated) {
    LevelBook book;
    book.AddGem(1, 5);
    book.AddEstimate(2, 3);
    // Five gems over two is 2.5, rounded up to 3; three times that and the five already counted
    // give 14.
    EXPECT_EQ(book.Statistics().red_gem_collected, 5u + 3 * 3); // 3 in each turn, rounded up
}

TEST(LevelEnd, SpareTurnsBecomeCoinsOnThePanel) {
    LevelStage stage({.seed = 3});
    Player player;
    Match3ScreenParamsForLoad params = Params(5);
    // A start above zero shows whether the drop is added to the coins or put in their place.
    params.levelToPlay.coins = 20;
    StartLevel(stage, params);
    stage.screen.TryWinLevelForDebug();
    ASSERT_TRUE(stage.driver.RunUntil([&] { return player.hasWon; }, 40));
    const int drop = LevelRoundView::Get().GetMechView<MagicTimeMechView>()->FinalDrop();
    EXPECT_GT(drop, 10); // of 14 turns
    EXPECT_EQ(ShownCoins(), 20 + drop);
    EXPECT_EQ(ShownTurns(), 0);
    stage.driver.RunFor(2); // coins still in the air are counted
    EXPECT_EQ(ShownCoins(), 20 + drop);
    ExpectNothingLeft(stage);
}

TEST(LevelEnd, TheBonusPhaseIsSkippedOrLeftAtAnyMoment) {
    LevelStage stage({.seed = 8});
    Base::Random random(3);
    int skippedCount = 0;
    for (int round = 0; round < 100; ++round) {
        SCOPED_TRACE(round);
        Player player;
        Match3ScreenParamsForLoad params = Params(round + 1);
        params.levelToPlay.coins = round % 3;
        StartLevel(stage, params);
        stage.screen.TryWinLevelForDebug();
        // The bonus phase is met at a random moment; odd rounds then tap to skip it, even ones
        // leave it where it is.
        stage.driver.RunFor(random.Range(0.0f, 11.0f));
        if (round % 2) {
            // Read before the tap, which can change both. Where skipping was possible the level
            // must be won half a second later; elsewhere nothing is asked.
            const bool canSkip = Scenes::FindObject("Skip") && !player.hasWon;
            stage.driver.Tap({540, 960});
            stage.driver.RunFor(0.5f);
            EXPECT_TRUE(player.hasWon || !canSkip);
            skippedCount += player.Book().MagicTimeSkipped;
            stage.driver.RunFor(random.Range(0.0f, 2.0f));
        }
        ExpectNothingLeft(stage);
    }
    // Makes sure that enough of the fifty taps really hit the phase.
    EXPECT_GT(skippedCount, 5);
}

TEST(LevelEnd, WhatWasTakenToPlayOnComesOnToTheBoard) {
    LevelStage stage({.seed = 4});
    Player player;
    LevelBot bot(2);
    Match3ScreenParamsForLoad params = Params(21);
    params.levelToPlay.complexity.emplace_back().steps = 3; // too few to win
    StartLevel(stage, params);
    ASSERT_TRUE(stage.driver.RunUntil([&] { return player.offers.size() == 1; }, 60));
    stage.driver.Frame();
    const auto& tiles = LevelRoundView::Get().Api().BoardTiles();
    EXPECT_TRUE(
        std::ranges::any_of(tiles, [](const Tile* tile) { return tile->ParentMechId() == MechId::COLOR_BOMB; }));
    // The three turns are used up, so these five come from the offer that was taken.
    EXPECT_EQ(ShownTurns(), 5);
    ASSERT_TRUE(stage.driver.RunUntil([&] { return player.hasLost || player.hasWon; }, 90));
    // A loss needs the second offer to be refused, while a win comes after the first.
    EXPECT_EQ(player.offers.size(), player.hasLost ? 2u : 1u);
    ExpectNothingLeft(stage);
}

/// All that a streak of five brings lies on the board when the bag is gone, and nobody could play before.
TEST(LevelEnd, TheBagOfAWinStreakIsEmptiedOnToTheBoard) {
    LevelStage stage({.seed = 6});
    const auto hasBag = [] { return Scenes::FindObject("StartBonus_Bag5") != nullptr; };
    Base::Random random(9);
    for (int round = 0; round < 20; ++round) {
        SCOPED_TRACE(round);
        Match3ScreenParamsForLoad params = Params(round + 1);
        params.winStreakLevel = 5;
        ASSERT_EQ(stage.Play(LEVEL, params), "");
        ASSERT_TRUE(stage.driver.RunUntil(hasBag));
        EXPECT_FALSE(RoundInteractions::Get().M3RoundInteractionsAllowed());
        EXPECT_EQ(ShownTurns(), 12);
        // Odd rounds leave while the bag may still be emptying; even ones wait until play is
        // allowed and count what it brought: two turns, from 12 to 14, and four boosts.
        if (round % 2) {
            stage.driver.RunFor(random.Range(0.0f, 3.0f));
        } else {
            ASSERT_TRUE(stage.driver.RunUntil([] { return RoundInteractions::Get().M3RoundInteractionsAllowed(); }, 3));
            EXPECT_EQ(ShownTurns(), 14);
            std::vector<int> boosts;
            for (const Tile* tile : LevelRoundView::Get().Api().BoardTiles())
                if (tile->ParentMechId() != MechId::SIMPLE_TILE) boosts.push_back(tile->ParentMechId());
            EXPECT_EQ(boosts.size(), 4u);
            ExpectTilesStandInTheirCells();
        }
        ExpectNothingLeft(stage);
    }
}

} // namespace
} // namespace Quillmont::Game::M3

/*
 * Checks how a level is adjusted before it is played: which seed it gets, what help follows a run
 * of losses, and which boosts a win streak brings. LevelPreparation takes only the level, importer
 * and params; settings and fail streak come from the FakeGame, which has merely to exist, and
 * which also records what is reported back.
 */
#include "engine/mechs/moves/TurnLevelMech.h"
#include "engine/mechs/tiles/GeneratorLevelMech.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelPreparation.h"
#include "platform/files/Files.h"
#include <gtest/gtest.h>

namespace Quillmont::Game::M3 {
namespace {

struct FakeGame final : ILevelGame {
    LevelSettings settings;
    std::vector<int> playedSeeds;
    int failStreak = 0;
    std::string easeName = "none";

    const LevelSettings& Settings() const override { return settings; }
    int UsualFailStreak() const override { return failStreak; }
    // Refuses one targeting only, so a test can put in a row that must be passed over.
    bool CheckTargeting(const std::string& targeting) const override { return targeting != "others"; }
    bool TestRecommendedSeedWasPlayed(int seed) const override {
        return std::find(playedSeeds.begin(), playedSeeds.end(), seed) != playedSeeds.end();
    }
    void AddPlayedRecommendedSeed(int seed) override { playedSeeds.push_back(seed); }
    void SetLastUsualEaseName(const std::string& name) override { easeName = name; }
};

class LevelPreparationTest : public testing::Test {
protected:
    // Works on the same Level each time, so a second call has to replace what the first one set.
    void Prepare() { LevelPreparation::PrepareLevel(level, importer, params); }

    FakeGame game;
    JsonLevelImporter importer{Files::Read("content/levels/level/main/001.json")};
    Match3ScreenParamsForLoad params;
    Level level;
};

TEST_F(LevelPreparationTest, RecommendedSeedsComeOnceEach) {
    game.settings.recommendedSeedsEnabled = true;
    // Each seed is noted as played when it is handed out: 7, then 9, and the third call finds none
    // left and makes an ordinary one.
    params.levelToPlay.recommendedSeeds = {7, 9};
    EXPECT_EQ(LevelPreparation::GenerateSeedForLevel(params).value, 7);
    EXPECT_EQ(LevelPreparation::GenerateSeedForLevel(params).value, 9);
    EXPECT_FALSE(LevelPreparation::GenerateSeedForLevel(params).isRecommended);
    // With one variation the only possible seed is 1; a negative number is an error.
    game.settings.seedVariations = 1;
    EXPECT_EQ(LevelPreparation::GenerateSeedForLevel(params).value, 1);
    game.settings.seedVariations = -1;
    EXPECT_THROW(LevelPreparation::GenerateSeedForLevel(params), Base::Error);
}

TEST_F(LevelPreparationTest, LosersGetTheHelpOfTheLongestRowThatTheyReached) {
    // From the longest row down these are 5, 4, 3 and 0. Nameless rows are called by their place
    // in that order, so the 3 is index2 and the 0 is index3. At 4 losses the row of 4 would fit,
    // but its targeting is refused and the 3 is taken.
    params.levelToPlay.complexity = {{"", "", 0, {}, 0},
                                     {"five", "", 5, {}, 30},
                                     {"", "", 3, {{1, 0.125f}, {2, 0.145f}, {3, 0.025f}, {4, 0.135f}}, 20},
                                     {"others", "others", 4, {}, 99}};
    game.failStreak = 4;
    Prepare();
    EXPECT_EQ(game.easeName, "index2");
    EXPECT_EQ(level.GetMech<TurnLevelMech>().turnCountOverride, 20);
    std::vector<int> weights;
    for (const auto& weight : level.GetMech<GeneratorLevelMech>().genColorWeightOverrides)
        weights.push_back(weight.weightInHundredths);
    // In hundredths they are 12.5, 14.5, 2.5 and 13.5, which become 12, 14, 2 and 14.
    EXPECT_EQ(weights, (std::vector{12, 14, 2, 14})) << "halves go to the even neighbour";
    game.failStreak = 5;
    Prepare();
    EXPECT_EQ(game.easeName, "five");
    game.failStreak = 0;
    Prepare();
    EXPECT_EQ(game.easeName, "index3") << "the longest row comes first";
    params.debugMode = true;
    Prepare();
    EXPECT_EQ(level.GetMech<TurnLevelMech>().turnCountOverride, 0);
}

TEST_F(LevelPreparationTest, WinStreaksBringBoosts) {
    // The number does not simply grow with the streak: 5 brings five bonuses, but only four with
    // the soft factor, and 6 brings four without it.
    const struct {
        int winStreakLevel;
        bool hasSoftFactor;
        std::size_t bonuses;
    } cases[] = {{0, false, 0}, {3, false, 3}, {5, false, 5}, {5, true, 4}, {6, false, 4}};
    for (const auto& c : cases) {
        params.winStreakLevel = c.winStreakLevel;
        game.settings.winStreakHasSoftFactor = c.hasSoftFactor;
        Prepare();
        EXPECT_EQ(level.GetMech<StartBonusLevelMech>().winStreakBonuses.size(), c.bonuses) << c.winStreakLevel;
    }
}

} // namespace
} // namespace Quillmont::Game::M3

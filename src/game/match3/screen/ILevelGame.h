#pragma once
#include "game/match3/hud/IMegaBoostTrade.h"
#include "game/match3/screen/LevelToPlay.h"
#include "game/player/economy/LevelBook.h"

namespace Quillmont::Match3 {
enum class EFinishReason : std::uint8_t;
}

namespace Quillmont::Game::M3 {

/// Settings of levels that come with the game data, most of them by their keys there. Those of the engine are 0 for its
/// own.
struct LevelSettings {
    int m3SwapDuration = 0;
    float m3GravityMaxVel = 0, m3GravityAcc = 0;
    int m3JetFlightDurCoef1 = 0, m3JetFlightDurCoef2 = 0, m3JetFlightMaxTotalDur1 = 0, m3JetFlightMaxTotalDur2 = 0;
    float m3JetFlightMinRadius = 0, m3JetFlightMaxRadius = 0; ///< in cells
    bool recommendedSeedsEnabled = false;
    int seedVariations = 0;
    bool m3BoardShakingEnabled = true;
    bool winStreakHasSoftFactor = false;
    bool isMagicTimeDropsEnabled = true;
    MagicTimePrices magicTimePrices;
};

using OutOfTurnsBoosts = std::vector<EStartAndFailBoostsType>;

/// What bees are worth for the mega boost.
struct MegaBoostScores {
    int scoreToLaunch = 0;
    int beeScoreMatch = 0;   ///< of a bee that came from a match
    int beeScoreSpinner = 0; ///< of one that a colour bomb made
};

/// What a level asks of the game around it, and tells it. By itself it answers as if there were no such game.
class ILevelGame : public Base::Instance<ILevelGame> {
public:
    virtual ~ILevelGame() = default;
    virtual const LevelSettings& Settings() const {
        static const LevelSettings SETTINGS;
        return SETTINGS;
    }

    // The player's things
    virtual int BoostCount(int /*boostId*/) const { return 0; }
    virtual int BoostMinLevel(int /*boostId*/) const { return 0; } ///< the order of the level that brings it
    virtual int InfiniteBoostId() const { return 0; }              ///< a lesson lets players use it for nothing
    virtual void AddBoostUsed(int /*boostId*/) {}                  ///< they know how now
    virtual void SpendBoost(int /*boostId*/) {}
    Event<> BoostsChangedEvent; ///< the player has got or lost some
    virtual void OpenBoostBuyWindow(int /*boostId*/) {}
    virtual int CurrentLevelOrder() const { return 0; }
    virtual int UsualFailStreak() const { return 0; } ///< how often the level was lost in a row
    virtual bool CheckTargeting(const std::string& /*targeting*/) const { return true; }
    virtual bool TestRecommendedSeedWasPlayed(int /*seed*/) const { return false; }
    virtual bool HasEventTokens() const { return false; }
    virtual std::optional<MegaBoostScores> MegaBoost() const { return {}; } ///< none without its event
    virtual IMegaBoostTrade& MegaBoostTrade() {
        static IMegaBoostTrade free;
        return free;
    }
    virtual bool PlaysTutorials() const { return false; } ///< otherwise the steps in levels are skipped

    // What happened
    virtual LevelBook& Book() { return _book; } ///< of the level that is played
    virtual void SetPlayedLevelSeed(int /*seed*/) {}
    virtual void AddPlayedRecommendedSeed(int /*seed*/) {}
    virtual void SetLastUsualEaseName(const std::string& /*name*/) {}
    virtual void OnLevelStarted(const LevelRound&) {}
    virtual void OnTurnSpend() {}
    virtual int EventTokensOfTile() const { return 1; } ///< what a token on a tile is worth in this level
    virtual void OnRoundFinished(EFinishReason) {}      ///< also one that is only tried out
    virtual void OnLevelWon(const Match3ScreenParamsForLoad&) {}
    virtual void CountLevelForPiggyBank() {}

    // Windows and overlays; each answers when the player is done with it.
    /// Out of turns for the `failCount`th time: what the player takes to go on, or none for giving up.
    virtual void OpenOutOfTurnsWindow(int /*failCount*/, Action<std::optional<OutOfTurnsBoosts>> onDone) { onDone({}); }
    virtual void CloseOutOfTurnsWindow() {} ///< if it is open
    virtual void ShowMoneyBox(Action<> onDone) { onDone(); }
    virtual void ShowLevelWinOverlay(Action<> onDone) { onDone(); }
    virtual void ShowSticker(Action<> onDone) { onDone(); }
    /// With the level to play again, or none.
    virtual void OpenRestartLevelWindow(const Match3ScreenParamsForLoad&,
                                        Action<std::optional<Match3ScreenParamsForLoad>> onDone) {
        onDone(std::nullopt);
    }
    virtual void OpenLevelSettings() {}
    virtual void OpenLevelQuitWindow(Action<bool> onDone) { onDone(true); }

private:
    LevelBook _book;
};

} // namespace Quillmont::Game::M3

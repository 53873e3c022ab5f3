#pragma once
#include "game/match3/screen/ILevelGame.h"
#include "game/player/ILessons.h"
#include "game/shell/StartLevelEventData.h"
#include "game/ui/ending/LevelWinGains.h"
#include "game/ui/level/MegaBoostTrade.h"

namespace Quillmont::Game {

/// What a level of the campaign means for the player: boosts, lives, money, and the windows around it.
class LevelGame final : public M3::ILevelGame, public Base::Trackable {
public:
    using Params = M3::Match3ScreenParamsForLoad;
    template<class... Args>
    using Action = Base::Action<Args...>;

    /// The level as its screen takes it.
    Params Begin(const StartLevelEventData& start);
    const StartLevelEventData& Start() const { return _start; }
    /// What the player wants to begin with after this level.
    const StartLevelEventData& Next() const { return _next; }
    /// The level can't be played; the player gets back what it cost.
    void GiveUp(Action<> onDone);

private:
    const M3::LevelSettings& Settings() const override { return _settings; }
    int BoostCount(int boostId) const override;
    int BoostMinLevel(int boostId) const override;
    int InfiniteBoostId() const override { return ILessons::Get().LentBoostId(); }
    void AddBoostUsed(int boostId) override;
    void SpendBoost(int boostId) override;
    void OpenBoostBuyWindow(int boostId) override;
    void OpenLevelSettings() override;
    int CurrentLevelOrder() const override;
    int UsualFailStreak() const override;
    bool CheckTargeting(const std::string& targeting) const override;
    bool TestRecommendedSeedWasPlayed(int seed) const override;
    bool PlaysTutorials() const override { return !_start.debugMode; }
    bool HasEventTokens() const override;
    int EventTokensOfTile() const override;
    LevelBook& Book() override;
    void SetPlayedLevelSeed(int seed) override;
    void AddPlayedRecommendedSeed(int seed) override;
    void SetLastUsualEaseName(const std::string& name) override;
    void OnLevelStarted(const Match3::LevelRound& round) override;
    void OnTurnSpend() override;
    void OpenRestartLevelWindow(const Params& params, Action<std::optional<Params>> onDone) override;

    std::optional<M3::MegaBoostScores> MegaBoost() const override { return _megaBoost; }
    M3::IMegaBoostTrade& MegaBoostTrade() override { return _megaBoostTrade; }

    // How a level ends: LevelGameEnd.cpp.
    void OnRoundFinished(Match3::EFinishReason reason) override;
    void OnLevelWon(const Params& params) override;
    void CountLevelForPiggyBank() override;
    void ShowSticker(Action<> onDone) override;
    void ShowMoneyBox(Action<> onDone) override;
    void ShowLevelWinOverlay(Action<> onDone) override;
    void OpenOutOfTurnsWindow(int failCount, Action<std::optional<M3::OutOfTurnsBoosts>> onDone) override;
    void CloseOutOfTurnsWindow() override;
    void OpenLevelQuitWindow(Action<bool> onDone) override;
    static void PrepareEnd();
    LevelWinGains Gains() const;
    void TryShowNewBoostWindow(Action<> onDone) const;

    void ReadSettings();
    void ReadMegaBoost();

    StartLevelEventData _start, _next;
    M3::LevelSettings _settings;
    LevelWinGains _gains; ///< of the last victory
    bool _hasSticker = false;
    std::optional<M3::MegaBoostScores> _megaBoost; ///< as the level began, whatever becomes of the connection
    Game::MegaBoostTrade _megaBoostTrade;
    Base::Subscription _boostsChanged;
};

} // namespace Quillmont::Game

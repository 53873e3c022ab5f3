#pragma once
#include "app/Options.h"
#include "core/scheduler/Juggler.h"
#include "game/app/GameStage.h"
#include "game/match3/hud/LevelHud.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelBot.h"
#include "game/match3/screen/Match3Screen.h"

namespace Quillmont::App {

/// Plays the campaign: the first level that is not won yet, after a victory the next one, after a loss the same again.
/// It answers for all of the game that there is not yet.
class Campaign final : public Game::M3::ILevelGame, public Core::IUpdateHandler, public Base::Trackable {
public:
    explicit Campaign(const Options& options);
    ~Campaign() override;

private:
    using Params = Game::M3::Match3ScreenParamsForLoad;

    const Game::M3::LevelSettings& Settings() const override { return _settings; }
    int BoostCount(int boostId) const override;
    void SpendBoost(int boostId) override;
    int CurrentLevelOrder() const override { return _order; }
    std::optional<Game::M3::MegaBoostScores> MegaBoost() const override { return {{12, 3, 1}}; }
    bool PlaysTutorials() const override { return !_options.bot; }
    void OnLevelWon(const Params& params) override;
    void ShowLevelWinOverlay(Base::Action<> onDone) override;
    void OpenRestartLevelWindow(const Params& params, Base::Action<std::optional<Params>> onDone) override;
    void OpenLevelQuitWindow(Base::Action<bool> onDone) override;

    /// The back key leaves the level, as the pause button does.
    void Update() override;
    Params NextLevel() const;
    void Play(const Params& params);

    Options _options;
    Game::GameStage _stage;
    Game::M3::LevelImporterFactory _levelFiles;
    Game::M3::LevelHud _hud;
    Game::M3::Match3Screen _screen;
    std::optional<Game::M3::LevelBot> _bot;
    Game::M3::LevelSettings _settings;
    std::vector<std::string> _files; ///< of the levels, in their order
    int _order = 1;                  ///< of the level to play; the first is 1
};

} // namespace Quillmont::App

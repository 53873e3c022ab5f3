#pragma once
#include "app/Options.h"
#include "core/scheduler/Juggler.h"
#include "game/app/GameStage.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelBot.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/player/ILessons.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/board/LevelHud.h"

namespace Quillmont::App {

/// For people who make levels: plays one file over and over, without the game around it.
class LevelTrial final : public Game::M3::ILevelGame, public Core::IUpdateHandler, public Base::Trackable {
public:
    explicit LevelTrial(const Options& options);
    ~LevelTrial() override;

private:
    using Params = Game::M3::Match3ScreenParamsForLoad;

    int BoostCount(int) const override { return 3; }
    int InfiniteBoostId() const override { return Game::ILessons::Get().LentBoostId(); }
    int CurrentLevelOrder() const override { return 1; }
    std::optional<Game::M3::MegaBoostScores> MegaBoost() const override { return {{12, 3, 1}}; }
    bool PlaysTutorials() const override { return !_options.bot; }
    void ShowLevelWinOverlay(Base::Action<> onDone) override;
    void OpenRestartLevelWindow(const Params& params, Base::Action<std::optional<Params>> onDone) override;
    void OpenLevelSettings() override { _screen.TryQuit(); }
    void OpenLevelQuitWindow(Base::Action<bool> onDone) override;

    /// The back key leaves the level, as the pause button does.
    void Update() override;
    void Play();

    Options _options;
    Game::GameStage _stage;
    Game::M3::LevelHud _hud;
    Game::M3::Match3Screen _screen;
    Game::TutorialController _lessons; ///< for levels of the campaign
    std::optional<Game::M3::LevelBot> _bot;
};

} // namespace Quillmont::App

#pragma once
#include "app/Options.h"
#include "game/app/GameStage.h"
#include "game/match3/hud/LevelHud.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelBot.h"
#include "game/match3/screen/Match3Screen.h"

namespace Quillmont::App {

/// Plays the campaign: the first level that is not won yet, after a victory the next one, after a loss the same again.
class Campaign final : public Game::M3::ILevelGame, public Base::Trackable {
public:
    explicit Campaign(const Options& options);
    ~Campaign() override;

    int BoostCount(int boostId) const override;
    void ChangeBoostCount(int boostId, int delta) override;
    int CurrentLevelOrder() const override { return _order; }

private:
    void PlayLevel();
    void OnFinished(Match3::EFinishReason reason);

    Options _options;
    Game::GameStage _stage;
    Game::M3::LevelHud _hud;
    Game::M3::Match3Screen _screen;
    std::optional<Game::M3::LevelBot> _bot;
    std::vector<std::string> _files; ///< of the levels, in their order
    int _order = 0;
};

} // namespace Quillmont::App

#pragma once
#include "game/app/screens/LevelGame.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/shell/BaseScreen.h"
#include "game/shell/ScreenNames.h"
#include "game/shell/StartLevelEventData.h"
#include "game/ui/board/LevelHud.h"

namespace Quillmont::Game {

struct LevelScreenParamsForLoad final : BaseScreenParamsForLoad {
    explicit LevelScreenParamsForLoad(StartLevelEventData start) : start(std::move(start)) {}
    std::string ToString() const override { return Base::Format("lvlId:{0}", start.level->id); }

    StartLevelEventData start;
};

/// The screen "Match3": a level of the campaign, with what it means for the player.
class LevelScreen final : public BaseScreen {
public:
    LevelScreen() : BaseScreen(ScreenNames::MATCH3) {}

    /// What the level that is played began with.
    const StartLevelEventData& Start() const { return _level->game.Start(); }

private:
    void PerformInit(Base::Action<> onDone) override;
    void PerformLoad(const ScreenParams& params, Base::Action<> onDone) override;
    void PerformBeginDisplaying() override;
    void PerformBeginWork() override;
    void PerformEndWork() override;
    void PerformEndDisplaying() override {}
    void PerformUnload() override;
    std::shared_ptr<Core::Process> PerformDispose() override;

    void Leave(const std::optional<M3::Match3ScreenParamsForLoad>& next);

    struct Level {
        LevelGame game;
        M3::LevelHud hud;
        M3::Match3Screen screen;
        Level();
    };
    std::unique_ptr<Level> _level;
    std::string _fault; ///< why the level can't be played
};

} // namespace Quillmont::Game

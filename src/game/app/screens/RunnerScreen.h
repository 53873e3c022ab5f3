#pragma once
#include "game/runner/Score.h"
#include "game/shell/BaseScreen.h"

namespace Quillmont::Game {

/// The screen "Runner": a run, which is a scene and plays by itself. Then the player is back where he came from, and
/// gets its score in coins.
class RunnerScreen final : public BaseScreen {
public:
    RunnerScreen();

    /// The run is over.
    void OnLevelEnded(const Runner::LevelMeta& meta);

private:
    void PerformInit(Base::Action<> onDone) override { onDone(); }
    void PerformLoad(const ScreenParams& params, Base::Action<> onDone) override;
    void PerformBeginDisplaying() override {}
    void PerformBeginWork() override;
    void PerformEndWork() override {}
    void PerformEndDisplaying() override;
    void PerformUnload() override;
    std::shared_ptr<Core::Process> PerformDispose() override;

    std::string _sceneName;
    int _levelScore = 0;
};

} // namespace Quillmont::Game

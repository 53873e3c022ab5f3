/*
 * Plays a run in a scene of its own, loaded on top of the others, and turns its score into coins.
 * Beginning the work hooks up the runner's presenters; OnLevelEnded keeps the score and asks to
 * leave; the payment follows when displaying ends, and unloading removes the scene. _sceneName and
 * _levelScore carry the run through these phases and are emptied when they are used up.
 */
#include "game/app/screens/RunnerScreen.h"
#include "core/process/ProcessFactory.h"
#include "core/scheduler/Juggler.h"
#include "game/app/screens/ScreenManager.h"
#include "game/runner/Presenters.h"
#include "game/runner/RunnerService.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/AppContent.h"
#include "game/ui/GameUIController.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Game {

using Platform::Scenes;

RunnerScreen::RunnerScreen() : BaseScreen(ScreenNames::Runner) {}

void RunnerScreen::PerformLoad(const ScreenParams& params, Base::Action<> onDone) {
    const auto own = std::dynamic_pointer_cast<const RunnerScreenParamsForLoad>(params);
    if (!own || own->LevelSceneName.empty())
        throw Base::Error("RunnerScreen-PerformLoad will not executed without properly sceneName");
    _sceneName = own->LevelSceneName;
    const auto loading =
        Core::ProcessFactory::FromAsyncOperation([name = _sceneName] { return Scenes::LoadAdditive(name); });
    // Added before Execute, so that a kill during the start is reported too.
    loading->OnKill.Add(Bind(this, [this] { FailedEvent(); }));
    loading->Execute(std::move(onDone));
}

void RunnerScreen::PerformBeginWork() {
    // Without this reset, a run that can't start could pay out an older score.
    _levelScore = 0;
    // The switch is asked for one frame later and not from within this phase. Music, camera and
    // presenters are left untouched on this path.
    if (!Scenes::IsLoaded(_sceneName)) // there is nothing to run through: back to where the player came from
        return Core::Juggler::InvokeAfterWaitFrame(Bind(this, [] { ScreenManager::Get().SwitchOutFromRunnerScreen(); }),
                                                   1);
    AppContent::Get().Audio().PlayBgm("victory_background");
    RunnerService::SetGameCameraActive(false);
    Runner::GameScreenPresenter::CloseBtnClicked = &RunnerService::AskToLeave;
    Runner::GameOverScreenPresenter::LevelEnded = Bind(this, &RunnerScreen::OnLevelEnded);
    GameAnalyticsController::LogEvent(Records::StartRunnerMeta());
}

void RunnerScreen::OnLevelEnded(const Runner::LevelMeta& meta) {
    // The name is emptied by PerformUnload, so an end reported after that is refused.
    if (_sceneName.empty()) throw Base::Error("RunnerScreen-OnLevelEnded pass sceneName before unload scene");
    AppContent::Get().Audio().PlayMainBgm();
    RunnerService::SetGameCameraActive(true);
    // Has to be stored before the screen is left, because PerformEndDisplaying pays from it.
    _levelScore = meta.Score;
    ScreenManager::Get().SwitchOutFromRunnerScreen();
    GameAnalyticsController::LogEvent(
        Records::CompleteRunnerMeta(meta.Score, meta.ArchNegativeCounter, meta.ObstaclesCounter));
}

/// The player has the coins now; at home he is shown what he got.
void RunnerScreen::PerformEndDisplaying() {
    // Taken and cleared in one step, so a run is paid once. A score of 250 becomes a money drop of
    // 250, and a score of 0 or less gives none.
    const int score = std::exchange(_levelScore, 0);
    if (score < 1) return;
    const Drops drops = Drops::CreateMoneyDrop(score, 0, 0, 0, 0);
    drops.ApplyRealDrops(true);
    GameUIController::Get().Chain().runnerDrops = drops;
}

void RunnerScreen::PerformUnload() { Scenes::Unload(std::exchange(_sceneName, {})); }

std::shared_ptr<Core::Process> RunnerScreen::PerformDispose() { return Core::ProcessFactory::CreateEmpty(); }

} // namespace Quillmont::Game

/*
 * A run is put between a dialogue and the rest of the story as a chain of steps: close a curtain,
 * take away the story's frame, load the scene, set the obstacle penalty, wait for the run to end,
 * and bring the frame back. The run is reached through static actions of its presenters, which are
 * set once its scene is loaded. When it ends, the scene is unloaded, coins are paid if there are
 * any, and the callback lets the chain go on.
 */
#include "game/runner/RunnerService.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/ProcessFactory.h"
#include "core/process/SerialProcess.h"
#include "game/meta/story/CurtainController.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/PlayerData.h"
#include "game/runner/IRunnerGame.h"
#include "game/runner/Presenters.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/AppContent.h"
#include "game/shell/windows/RunnerWindows.h"
#include "game/ui/GameUIController.h"
#include "platform/scene/Scene.h"
#include "ui/framework/overlays/CutsceneHider.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using Core::SerialProcess;
using Platform::Scenes;

namespace {

/// Stands among the levels whose run the player had. The story may come to it again: the game can end before the quest
/// counts as done.
constexpr std::uint32_t AFTER_DIALOGUE = 0;

// OnDialogueRunEnded adds the mark only for a score of at least 1, so a run that brought nothing
// can be offered again.
bool IsPaid() {
    const std::vector<std::uint32_t>& passed = Player::Get().GetData().passedRunnerLevels;
    return std::ranges::find(passed, AFTER_DIALOGUE) != passed.end();
}

/// The bars around a story, with what skips it, would lie over the run. Answers whether there were any.
bool HideFrame() {
    auto* frame = CurtainController::TryGet();
    const bool isShown = frame && frame->Curtain() && frame->Curtain()->IsShown();
    if (isShown) frame->HideCurtain();
    return isShown;
}

} // namespace

// Gives an empty process unless the library is there, the run is ready, the dialogue fits, no run
// was paid yet and a trigger names a scene. The library pointer is tested first, since the lines
// below read from it.
std::shared_ptr<Core::Process> RunnerService::CheckAvailability(const QuestStep& step) {
    constexpr int DIALOGUE = 1; ///< the only one that a run can follow
    const auto nothing = Core::ProcessFactory::CreateEmpty();
    const ControlClient* control = ControlLibrary::Client();
    if (!control || !IRunnerGame::Get().IsRunnerMetaReady() || step.stepDialog.dialog != DIALOGUE || IsPaid())
        return nothing;
    // Makes "dialogue-id-1", the key under which the library names the scene.
    const std::string key = Base::Format("dialogue-id-{0}", DIALOGUE);
    const auto trigger = std::ranges::find(control->runnerLevelTriggers, key, &ControlClient::KeyValueControls::key);
    if (trigger == control->runnerLevelTriggers.end()) return nothing;

    auto process = std::make_shared<SerialProcess>();
    // A copy, because the steps below run after this function has returned.
    const std::string scene = trigger->value;
    process->AddAsyncAction([](Done done) {
        constexpr float CLOSING = 1, LONGEST = 60;
        Ui::CutsceneHider& curtain = Ui::HiderController::Get().CreateCutsceneHider(LONGEST);
        curtain.Load(Ui::EHiderLocale::SomeTimeLater);
        curtain.Show();
        // The next steps wait until CLOSING has passed, so that they happen behind the curtain;
        // LoadScene takes it away again.
        Ui::DOVirtualDbg::DelayedCall("RunnerService::CheckAvailability", CLOSING, std::move(done));
    });
    // Shared by two steps that run at different times: the frame comes back only if it was there
    // before.
    const auto isFramed = std::make_shared<bool>(false);
    process->AddSyncAction([isFramed] { *isFramed = HideFrame(); });
    process->AddAsyncAction([scene](Done done) { LoadScene(scene, std::move(done)); });
    process->AddSyncAction(&RunnerService::BindStaticData);
    // BindUiPresenters keeps done until the run is over, so this step lasts as long as the run and
    // the frame stays away meanwhile.
    process->AddAsyncAction([scene](Done done) {
        if (Scenes::IsLoaded(scene)) BindUiPresenters(scene, std::move(done));
        else done(); // the story goes on without it
    });
    process->AddSyncAction([isFramed] {
        if (auto* frame = CurtainController::TryGet(); frame && *isFramed) frame->ShowCurtain();
    });
    return process;
}

void RunnerService::LoadScene(const std::string& sceneName, Done onDone) {
    // Serves success and failure alike: in both cases the curtain goes and onDone is called, or
    // the story would stand still. The game's camera is switched off only if the scene is there to
    // be seen instead.
    const auto open = [onDone, sceneName] {
        const bool isThere = Scenes::IsLoaded(sceneName);
        if (isThere) SetGameCameraActive(false);
        else Core::Debug::LogError("The run " + sceneName + " can't be loaded");
        Ui::HiderController::Get().Hide();
        onDone();
    };
    const auto loading =
        Core::ProcessFactory::FromAsyncOperation([sceneName] { return Scenes::LoadAdditive(sceneName); });
    // Added before Execute, so that a load that is killed early still leads to open.
    loading->OnKill.Add(open);
    loading->Execute(open);
    GameAnalyticsController::LogEvent(Records::StartRunnerMeta());
}

void RunnerService::BindStaticData() {
    const ControlClient* control = ControlLibrary::Client();
    // A value of 0 or less leaves the penalty as it was, which is 5 unless an earlier call changed
    // it.
    if (control && control->runnerCoinsPenalty > 0)
        Runner::StaticDataService::CoinsPenalty = control->runnerCoinsPenalty;
}

void RunnerService::BindUiPresenters(const std::string& sceneName, Done onDone) {
    // The presenters empty these actions when they are disposed, so they have to be set for each
    // run.
    Runner::GameScreenPresenter::CloseBtnClicked = &RunnerService::AskToLeave;
    Runner::GameOverScreenPresenter::LevelEnded = [sceneName, onDone](const Runner::LevelMeta& meta) {
        OnDialogueRunEnded(sceneName, meta, onDone);
    };
}

void RunnerService::AskToLeave(int coins) {
    const auto leave = [] {
        // A copy, since the call ends the run, and disposing the presenter empties the static
        // action while it is still at work.
        const Done close = Runner::GameOverScreenPresenter::CloseBtnClicked;
        close();
        GameAnalyticsController::LogEvent(Records::SkipRunnerMeta());
    };
    OpenRunnerCloseWindow(coins, Runner::PauseScreenPresenter::ResumeBtnClicked, leave, false);
}

// sceneName lives in the action that was LevelEnded; CloseGame holds that action until this
// returns, even though the scene is unloaded here.
void RunnerService::OnDialogueRunEnded(const std::string& sceneName, const Runner::LevelMeta& meta, Done onDone) {
    SetGameCameraActive(true);
    Scenes::Unload(sceneName);
    if (meta.Score < 1) {
        onDone();
    } else {
        Player::Get().GetData().passedRunnerLevels.push_back(AFTER_DIALOGUE); // is saved with the coins
        // The story goes on when the reward calls onDone, not at once as it does without coins.
        GameUIController::Get().ShowReward({.drops = Drops::CreateMoneyDrop(meta.Score, 0, 0, 0, 0), .onDone = onDone});
    }
    GameAnalyticsController::LogEvent(
        Records::CompleteRunnerMeta(meta.Score, meta.ArchNegativeCounter, meta.ObstaclesCounter));
}

void RunnerService::SetGameCameraActive(bool isActive) {
    if (auto* content = AppContent::TryGet()) content->Cameras().game->Owner().SetActive(isActive);
}

} // namespace Quillmont::Game

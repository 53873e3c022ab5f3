/*
 * Drives the loading screen: it runs the process of LoadingProcessor under a progress bar, then
 * leads the player through privacy policy, buttons and film, and at last switches to the start
 * screen. PerformLoad keeps the options, PerformBeginWork posts the work, and OnWorkDone leaves
 * with the screen name that a listener has stored meanwhile. A restart kills the work and builds
 * it again in the same screen, so flags in the screen remember which questions were already put.
 * The restart allowance tells when that may happen.
 */
#include "game/app/loading/LoadingScreen.h"
#include "game/app/loading/IntroVideo.h"
#include "game/app/screens/ScreenManager.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/services/server/IServerSteps.h"
#include "game/shell/AppAudio.h"
#include "game/shell/AppContent.h"
#include "game/shell/AppOptions.h"
#include "game/shell/windows/AccountWindows.h"
#include "platform/assets/Assets.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Workers.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::SerialProcess;

namespace {

/// The player is let in without a question.
bool EntersByItself() { return AppOptions::Get().skipsWelcome || ControlLibrary::Client()->autoPlayOnComplete; }

} // namespace

LoadingScreen::LoadingScreen() : BaseScreen(ScreenNames::LOADING) {}

/// The player may quit before all is there.
LoadingScreen::~LoadingScreen() {
    if (const auto work = std::exchange(_workProcess, nullptr)) work->KillIfIncomplete();
}

void LoadingScreen::PerformLoad(const ScreenParams& params, Done onDone) {
    _loadingOptions = As<LoadingScreenParamsForLoad>(params)->options;
    // A name from an earlier run must not outlive it; the listener fills in the new one while the
    // work runs.
    _startScreenName.clear();
    onDone();
}

/// A little later: the work switches screens itself, and may be done at once. But not a frame later, so that workers
/// are busy while the first picture is drawn.
void LoadingScreen::PerformBeginWork() {
    // At 60 frames a second this is about 0.4 of the 16.7 milliseconds of a frame.
    constexpr double SHARE = 0.025; // of each frame: nothing else moves much
    Platform::Bundle::SetBuildingTime(SHARE);
    Platform::Workers::SetFrameShare(SHARE);
    Platform::Loop::Post(Bind(this, &LoadingScreen::CreateAndExecuteWorkProcess));
}

void LoadingScreen::PerformEndWork() {
    // Both settings reach beyond this screen, so what PerformBeginWork changed is set again here.
    Platform::Bundle::SetBuildingTime(Platform::Bundle::USUAL_BUILDING_TIME);
    Platform::Workers::SetFrameShare(0);
}

void LoadingScreen::PerformEndDisplaying() {
    _ui.EndDisplaying();
    GameControllers::SwitchUiToEmpty();
}

std::shared_ptr<Core::Process> LoadingScreen::PerformDispose() {
    _ui.EndDisplaying();
    ReleaseInstance();
    return Core::ProcessFactory::CreateEmpty();
}

LoadingProcessor::Listeners LoadingScreen::MakeListeners() {
    return {.onAssetsControllerReady = Bind(this, [this] { _ui.OnAssetsControllerReady(); }),
            .onPlayerIdReady = Bind(this, [this] { _ui.OnPlayerIdReady(); }),
            .onStartScreenNameDefined = Bind(this, [this](const std::string& name) { _startScreenName = name; }),
            .onRestartAllowanceChanged = Bind(this,
                                              [this](bool isAllowed) {
                                                  // The processor knows only yes and no. The third
                                                  // state, for the time of the buttons, is set by the
                                                  // work process itself.
                                                  _workRestartAllowance =
                                                      isAllowed ? WorkRestartAllowanceType::AllowedDuringLoadingProcess
                                                                : WorkRestartAllowanceType::NotAllowed;
                                              }),
            .onFailed = Bind(this, &LoadingScreen::OnFailed)};
}

void LoadingScreen::CreateAndExecuteWorkProcess() {
    const auto work = std::make_shared<SerialProcess>(true, "LoadingScreen");
    const auto allow = [this](WorkRestartAllowanceType type) {
        return Bind(this, [this, type] { _workRestartAllowance = type; });
    };
    const auto loading = LoadingProcessor::Get().CreateLoadingProcess(_loadingOptions, MakeListeners());
    // Set before Execute, as the work may be done at once: OnWorkDone empties the pointer, and a
    // later assignment would put the finished process back.
    _workProcess = work;
    _workRestartAllowance = WorkRestartAllowanceType::NotAllowed;
    work->AddSyncAction(Bind(this, [this, loading] { _ui.StartLoadingProgressTracking(loading); }));
    work->AddItem(loading).SetDebugTag("loading process lazy");
    work->AddSyncAction(Bind(this, [this] { _ui.StopLoadingProgressTracking(); }));
    work->AddSyncAction([] { AppContent::Get().Audio().PlayMainBgm(); }).SetDebugTag("StartMusic");
    // The bar may lag behind the loading, so it is hidden only after its animation has caught up.
    work->AddAsyncAction(Bind(this, [this](Done done) { _ui.WaitTillProgressBarAnimationComplete(std::move(done)); }));
    work->AddSyncAction(Bind(this, [this] { _ui.HideProgressBar(); }));
    work->AddAsyncAction(Bind(this, &LoadingScreen::CheckPrivacy)).SetDebugTag("CheckPrivacy");
    // While the buttons wait, signing in may restart the work. The next step but one forbids it
    // again, so that the film and the switch of screens are not interrupted by a restart.
    work->AddSyncAction(allow(WorkRestartAllowanceType::AllowedDuringButtonsInteraction));
    work->AddAsyncAction(Bind(this, &LoadingScreen::TryPerformButtonsInteraction))
        .SetDebugTag("TryPerformButtonsInteraction");
    work->AddSyncAction(allow(WorkRestartAllowanceType::NotAllowed));
    work->AddAsyncAction(Bind(this, &LoadingScreen::TryShowIntroVideo)).SetDebugTag("TryShowIntroVideo");
    // The process is caught as a bare pointer, used only to compare; a shared one, held by its own
    // handler, would keep the process alive.
    work->OnKill.Add(Bind(this, [this, killed = work.get()] {
        if (_workProcess.get() == killed) OnFailed(); // a restart lets go of it first
    }));
    work->Execute(Bind(this, &LoadingScreen::OnWorkDone));
}

void LoadingScreen::OnWorkDone() {
    // Let go of before the switch, so that neither the destructor nor a restart finds a finished
    // process to kill.
    _workProcess = nullptr;
    ScreenManager::Get().SwitchOutFromLoadingScreen(_startScreenName);
}

/// The log knows why. The player can only try again.
void LoadingScreen::OnFailed() { AppContent::Get().ShowFatalError(0); }

// Works only while the allowance is given; otherwise it returns quietly or throws, as the caller
// chose. The new work takes the allowance back as soon as it is built.
void LoadingScreen::RestartWork(bool needReloadLibrary, bool doNothingIfWrongState) {
    if (_workRestartAllowance == WorkRestartAllowanceType::NotAllowed) {
        if (doNothingIfWrongState) return;
        throw Base::Error("work restart is not allowed!");
    }
    _ui.Restart();
    // Emptying the pointer before the kill matters: the OnKill handler then sees that the killed
    // process is no longer the current one and shows no fatal error.
    if (const auto work = std::exchange(_workProcess, nullptr)) work->KillIfIncomplete();
    // With restartMode set, the processor puts its disposal steps in front of the usual ones.
    _loadingOptions = {.restartMode = true, .needReloadLibraryOnRestart = needReloadLibrary};
    CreateAndExecuteWorkProcess();
}

void LoadingScreen::CheckPrivacy(Done onDone) {
    if (_privacyCheckPassedAtLeastOnce || EntersByItself() || !ControlLibrary::Client()->privacyPolicyEnabled ||
        Player::Get().GetData().privacyAccept)
        return onDone();
    // Marked when the window opens, not when it is answered, so a restart does not ask again. If
    // the question was not needed, the mark stays unset and the next run checks anew.
    _privacyCheckPassedAtLeastOnce = true;
    OpenPrivacyPolicyWindow(std::move(onDone), nullptr, true);
}

void LoadingScreen::TryPerformButtonsInteraction(Done onDone) {
    if (_buttonsInteractionPassedAtLeastOnce || EntersByItself()) return onDone();
    // After signing in, the restarted work comes by here again and goes straight on, without a
    // second press.
    _buttonsInteractionPassedAtLeastOnce = true;
    // Only this button ends the step. Signing in does not call onDone; the work stays here until
    // play is pressed or a restart kills it.
    const Done play = Bind(this, [this, onDone] {
        GameAnalyticsController::LogEvent(Records::ClickStartMetaData());
        _ui.DeactivateButtons();
        onDone();
    });
    _ui.ActivateButtons(IServerSteps::Get().CanLogIn(), play, Bind(this, &LoadingScreen::OnSocialLoginBtnClick));
}

/// New players see it once, however it ends.
void LoadingScreen::TryShowIntroVideo(Done onDone) {
    // The exchange comes first in the condition, so even a run that shows no film uses up the one
    // chance of this screen.
    if (std::exchange(_introVideoPassedAtLeastOnce, true) || AppOptions::Get().skipsWelcome) return onDone();
    Player& player = Player::Get();
    if (player.GetData().isStarterVideoWatched || !ControlLibrary::Client()->starterVideoEnabled ||
        (player.Quests && player.Quests->CompletedQuestsCount() > 0))
        return onDone();
    const auto film = Platform::Assets::Get<Platform::Template>("IntroVideo");
    // The film takes over onDone, so the work ends, and the screen is left, only after the film
    // has reported back.
    film->Instantiate<LoadingScreenFrontUiVideoHelper>(AppContent::Get().Layers().loading.TryGet())
        .PlayVideo(std::move(onDone));
}

/// Who has signed in gets his own game: that restarts this screen.
void LoadingScreen::OnSocialLoginBtnClick() {
    // The buttons are hidden while the login is under way, and the callback takes this cause away
    // again.
    _ui.AddButtonsHideCause();
    IServerSteps::Get().Login(Bind(this, [this] { _ui.RemoveButtonsHideCause(); }));
}

} // namespace Quillmont::Game

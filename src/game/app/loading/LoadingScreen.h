#pragma once
#include "base/Instance.h"
#include "game/app/loading/LoadingProcessor.h"
#include "game/app/loading/LoadingScreenUi.h"
#include "game/shell/BaseScreen.h"

namespace Quillmont::Game {

struct LoadingScreenParamsForLoad final : BaseScreenParamsForLoad {
    LoadingScreenParamsForLoad(bool restartMode, bool needReloadLibraryOnRestart)
        : options{restartMode, needReloadLibraryOnRestart} {}
    std::string ToString() const override { return Base::Format("restart:{0}", options.restartMode); }

    AppLoadingOptions options;
};

/// The first screen, and the one to which every restart inside the program returns. It loads the game, then lets the
/// player in: past the privacy policy and the play button.
class LoadingScreen final : public BaseScreen, public Base::Instance<LoadingScreen> {
public:
    LoadingScreen();
    ~LoadingScreen() override;

    /// Begins anew in place. Only possible while a conflict of saves is decided, and while the play button waits.
    void RestartWork(bool needReloadLibrary, bool doNothingIfWrongState);
    LoadingScreenUi& GetUi() { return _ui; }

private:
    using Done = Base::Action<>;
    enum class WorkRestartAllowanceType : std::int32_t {
        NotAllowed,
        AllowedDuringLoadingProcess,
        AllowedDuringButtonsInteraction
    };

    void PerformInit(Done onDone) override { onDone(); }
    void PerformLoad(const ScreenParams& params, Done onDone) override;
    void PerformBeginDisplaying() override { _ui.BeginDisplaying(); }
    void PerformBeginWork() override;
    void PerformEndWork() override;
    void PerformEndDisplaying() override;
    void PerformUnload() override {}
    std::shared_ptr<Core::Process> PerformDispose() override;

    void CreateAndExecuteWorkProcess();
    LoadingProcessor::Listeners MakeListeners();
    void CheckPrivacy(Done onDone);
    void TryPerformButtonsInteraction(Done onDone);
    void TryShowIntroVideo(Done onDone);
    void OnSocialLoginBtnClick();
    void OnWorkDone();
    void OnFailed();

    AppLoadingOptions _loadingOptions;
    LoadingScreenUi _ui;
    std::string _startScreenName;
    std::shared_ptr<Core::Process> _workProcess;
    WorkRestartAllowanceType _workRestartAllowance = WorkRestartAllowanceType::NotAllowed;
    // In each run of the program the player is stopped once at most by each of them.
    bool _privacyCheckPassedAtLeastOnce = false, _buttonsInteractionPassedAtLeastOnce = false,
         _introVideoPassedAtLeastOnce = false;
};

} // namespace Quillmont::Game

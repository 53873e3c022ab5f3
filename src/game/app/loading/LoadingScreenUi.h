/*
 * Gives the loading screen one narrow way to its visible object. LoadingScreenUi creates that
 * object in BeginDisplaying and passes calls on to its progress bar or its welcome content. Those
 * calls go through _ui unchecked, so they belong between BeginDisplaying and EndDisplaying.
 */
#pragma once
#include "game/app/loading/LoadingScreenProgressBar.h"
#include "game/app/loading/WelcomeContent.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game {

/// What the loading screen shows: the game's name, the progress, later the play button.
class LoadingScreenUiObject final : public Platform::Component {
    COMPONENT(LoadingScreenUiObject)
public:
    LoadingScreenProgressBar& Progressbar() { return *_progressbar; }
    LoadingScreenFrontUiDynamicContentHelper& Welcome() { return _welcome; }
    void Restart();

protected:
    void OnAwake() override;

private:
    void SetOrientationContent();

    Platform::Ref<Platform::UiRect> _logo;
    Platform::Ref<LoadingScreenProgressBar> _progressbar;
    float _verticalLogoScale = 1, _horizontalLogoScale = 1;
    Platform::Vec2 _verticalLogoPosition, _horizontalLogoPosition;
    // Receives a reference to this object while it is still being constructed, before
    // _screenChanged below exists.
    LoadingScreenFrontUiDynamicContentHelper _welcome{*this};
    Base::Subscription _screenChanged;
};

/// The road from the loading screen to that object, which exists while the screen is displayed.
class LoadingScreenUi final {
public:
    using Done = Base::Action<>;

    // Takes the object off the scene even if the screen goes away without an orderly
    // EndDisplaying.
    ~LoadingScreenUi() { EndDisplaying(); }
    void BeginDisplaying();
    void EndDisplaying();

    void StartLoadingProgressTracking(std::shared_ptr<Core::Process> process) {
        Bar().StartMainLoadingProgressTracking(std::move(process));
    }
    void StopLoadingProgressTracking() { Bar().StopMainLoadingProgressTracking(); }
    // Allowed only while the main progress is tracked; the bar throws otherwise. Stopping it hands
    // the bar back to the main progress.
    void StartSpecialProgressTracking(LoadingScreenProgressBar::Provider provider) {
        Bar().StartSpecialProgressTracking(std::move(provider));
    }
    void StopSpecialProgressTracking() { Bar().StopSpecialProgressTracking(); }
    // Calls onDone at once when the bar isn't moving. To hide a full bar, stop the tracking first,
    // then wait here, then hide.
    void WaitTillProgressBarAnimationComplete(Done onDone) { Bar().WaitTillAnimationComplete(std::move(onDone)); }
    void ShowProgressBar() { Bar().Show(); }
    void HideProgressBar() { Bar().Hide(); }

    void OnAssetsControllerReady() { _ui->Welcome().OnAssetsControllerReady(); }
    void OnPlayerIdReady() { _ui->Welcome().OnPlayerIdReady(); }
    void ActivateButtons(bool enableSocialBtn, Done onPlayBtnClick, Done onSocialLoginBtnClick) {
        _ui->Welcome().ActivateButtons(enableSocialBtn, std::move(onPlayBtnClick), std::move(onSocialLoginBtnClick));
    }
    void DeactivateButtons() { _ui->Welcome().DeactivateButtons(); }
    void AddButtonsHideCause() { _ui->Welcome().AddButtonsHideCause(); }
    void RemoveButtonsHideCause() { _ui->Welcome().RemoveButtonsHideCause(); }

    void Restart() { _ui->Restart(); }

private:
    LoadingScreenProgressBar& Bar() { return _ui->Progressbar(); }

    Platform::Ref<LoadingScreenUiObject> _ui;
};

} // namespace Quillmont::Game

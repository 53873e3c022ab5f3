#pragma once
#include "game/shell/windows/MessageWindows.h"
#include "ui/framework/buttons/TextButtons.h"

/// What a game in a web page says while it can't reach its server. Only their buttons close these windows.
namespace Quillmont::Game {

class WebWindow : public Ui::Window {
    COMPONENT(WebWindow)
protected:
    WebWindow() = default;
    void Open(const std::string& title);
};

/// Tries again, as often as the player wants, until it works.
class WebGLAlertWindow final : public WebWindow, public LoaderOf<OpenWebGLAlertWindow> {
    COMPONENT(WebGLAlertWindow)
public:
    /// Is called with whom to tell whether it worked.
    void Load(Base::Action<Base::Action<bool>> requestCallback) override;

protected:
    void AttachListeners() override;

private:
    void OnCheckClick(Ui::BaseButton&);
    void SetWaiting(bool isWaiting);

    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Platform::SceneObject> _alertIcon, _loadingIcon;
    Platform::Ref<Ui::SimpleTextButton> _checkButton;
    Base::Action<Base::Action<bool>> _requestCallback;
};

/// Stays until the save has come.
class WebGLWaitForResponseWindow final : public WebWindow, public LoaderOf<OpenWebGLWaitForResponseWindow> {
    COMPONENT(WebGLWaitForResponseWindow)
public:
    void Load(Base::Action<> onClose) override;
    void CloseAsSoonAsPossible();

private:
    Platform::Ref<Platform::Label> _description;
    Base::Subscription _closeWhenOpen;
};

/// Its button counts down how often it may be tried again.
class WebRetryWindow : public WebWindow {
    COMPONENT(WebRetryWindow)
public:
    bool ShowAfterClose = false; ///< its button does not close it

protected:
    WebRetryWindow() = default;
    void ShowTexts(int retryCount);
    void AttachListeners() override;
    virtual void OnOkClick(Ui::BaseButton&) = 0;
    void ShowCount();

    int _currentRetryCount = 0;

private:
    Platform::Ref<Platform::Label> _subtitle;
    Platform::Ref<Ui::SimpleTextButton> _okBtn;
};

class WebInternetAlertWindow final : public WebRetryWindow, public LoaderOf<OpenWebInternetAlertWindow> {
    COMPONENT(WebInternetAlertWindow)
public:
    void Load(Base::Action<> callback) override;

protected:
    void OnOkClick(Ui::BaseButton&) override;
};

/// The same before a level.
class WebLevelAlertWindow final : public WebRetryWindow, public LoaderOf<OpenWebLevelAlertWindow> {
    COMPONENT(WebLevelAlertWindow)
public:
    void Load(Base::Action<> okClick, int currentRetryCount) override;

protected:
    void OnOkClick(Ui::BaseButton&) override;

private:
    Base::Action<> _okClick;
};

} // namespace Quillmont::Game

/*
 * Runs the windows that hold the player until a request, a save or a connection is there. Open
 * shuts the ways out other than the buttons, so each window has to close itself: after a
 * successful request, on CloseAsSoonAsPossible, or on a click judged by the retry count. Callbacks
 * for closing hang on OnceClosed and not on the button.
 */
#include "game/ui/windows/WebWindows.h"
#include "core/util/InternetChecker.h"
#include "game/ui/GameUIController.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(WebWindow, Ui::Window) {}

void WebWindow::Open(const std::string& title) {
    SetClosedByHiderClick(false);
    SetClosedByTriggered(false);
    Dummy().closeButton->Owner().SetActive(false);
    Dummy().title->SetText(title);
}

// --- Trying again

DECLARE_COMPONENT(WebGLAlertWindow, WebWindow) {
    type.Field("description", &WebGLAlertWindow::_description)
        .Field("alertIcon", &WebGLAlertWindow::_alertIcon)
        .Field("loadingIcon", &WebGLAlertWindow::_loadingIcon)
        .Field("checkButton", &WebGLAlertWindow::_checkButton);
}

void WebGLAlertWindow::Load(Action<Action<bool>> requestCallback) {
    _requestCallback = std::move(requestCallback);
    Open(Locale("webGLAlert.title"));
    _description->SetText(Locale("webGLAlert.description"));
    _checkButton->SetText(Locale("webGLAlert.button"));
    SetWaiting(false);
}

// Locking the button while a request runs keeps a second one from starting before the first has
// answered.
void WebGLAlertWindow::SetWaiting(bool isWaiting) {
    _alertIcon->SetActive(!isWaiting);
    _loadingIcon->SetActive(isWaiting);
    if (isWaiting) _checkButton->Lock();
    else _checkButton->Unlock();
}

void WebGLAlertWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_checkButton, Bind(this, &WebGLAlertWindow::OnCheckClick));
}

void WebGLAlertWindow::OnCheckClick(Ui::BaseButton&) {
    SetWaiting(true);
    _requestCallback(Bind(this, [this](bool isDone) {
        // Done after a failure too: the window then stays open and the player can press again.
        SetWaiting(false);
        if (isDone) Close();
    }));
}

// --- Waiting

DECLARE_COMPONENT(WebGLWaitForResponseWindow, WebWindow) {
    type.Field("description", &WebGLWaitForResponseWindow::_description);
}

void WebGLWaitForResponseWindow::Load(Action<> onClose) {
    Open(Locale("webGLSaveData.title"));
    _description->SetText(Locale("webGLSaveData.description"));
    OnceClosed([onClose](BaseWindow&) { onClose(); });
}

// A window still opening is closed once it is open. In any state but these two the call does
// nothing.
void WebGLWaitForResponseWindow::CloseAsSoonAsPossible() {
    if (State() == WindowState::Open) Close();
    else if (State() == WindowState::Opening)
        _closeWhenOpen = OnOpened.Subscribe(Bind(this, [this](BaseWindow&) {
            // Given up first, or this subscription would close the window at its next opening as
            // well.
            _closeWhenOpen = {};
            Close();
        }));
}

// --- No connection

DECLARE_COMPONENT(WebRetryWindow, WebWindow) {
    type.Field("subtitle", &WebRetryWindow::_subtitle).Field("okBtn", &WebRetryWindow::_okBtn);
}

void WebRetryWindow::ShowTexts(int retryCount) {
    _currentRetryCount = retryCount;
    Open(Locale("webInternetAlert.title"));
    _subtitle->SetText(Locale("webInternetAlert.subtitle"));
    _okBtn->SetText(Base::Format("{0}({1})", Locale("webInternetAlert.retryBtn"), retryCount));
}

void WebRetryWindow::ShowCount() {
    _okBtn->SetText(_currentRetryCount == 0
                        ? Locale("webInternetAlert.okBtn")
                        : Base::Format("{0}({1})", Locale("webInternetAlert.retryBtn"), _currentRetryCount));
}

void WebRetryWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_okBtn, Bind(this, &WebRetryWindow::OnOkClick));
}

DECLARE_COMPONENT(WebInternetAlertWindow, WebRetryWindow) {}

void WebInternetAlertWindow::Load(Action<> callback) {
    constexpr int RETRY_LIMIT = 3;
    ShowTexts(RETRY_LIMIT);
    OnceClosed([callback](BaseWindow&) { callback(); });
}

void WebInternetAlertWindow::OnOkClick(Ui::BaseButton&) {
    const bool isOnline = Core::InternetChecker::IsConnectionAvailable();
    // With ShowAfterClose set and no connection, three clicks take the count from 3 to 0, and the
    // button then bears the ok label. The count does not go below 0.
    if (!ShowAfterClose || (isOnline && _currentRetryCount > 0)) Close();
    if (!isOnline && _currentRetryCount > 0) --_currentRetryCount;
    ShowCount();
}

DECLARE_COMPONENT(WebLevelAlertWindow, WebRetryWindow) {}

void WebLevelAlertWindow::Load(Action<> okClick, int currentRetryCount) {
    ShowTexts(currentRetryCount);
    _okClick = std::move(okClick);
    // The level starts after the window has closed, and only if OnOkClick has not dropped the
    // callback. Taking it out with exchange lets it run once.
    OnceClosed(Bind(this, [this](BaseWindow&) {
        if (!_okClick) return;
        GameUIController::DisableEventSystem(); // until the level is there
        std::exchange(_okClick, nullptr)();
    }));
}

void WebLevelAlertWindow::OnOkClick(Ui::BaseButton&) {
    if (!ShowAfterClose || _currentRetryCount > 0) Close();
    if (_currentRetryCount > 0) return;
    // With no tries left the callback is dropped, so a close that ends later does not start the
    // level. The count comes from the caller and is not lowered here.
    _okClick = nullptr;
    ShowCount();
}

} // namespace Quillmont::Game

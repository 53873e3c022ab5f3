/*
 * Plays a window's content in and out through a transition and turns the transition's events into
 * the onDone callbacks that BaseWindow waits for. HideUntilStartsShowing keeps the window
 * transparent until the content starts; AnimateShow and AnimateHide keep their callbacks in
 * _onShown and _onHidden until the end is reported. Subscriptions made with ListenTo are renewed
 * for each show and dropped in ClearOnDestroy, as the window object is used again.
 */
#include "ui/framework/windows/Window.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/panels/BasePanel.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(WindowDummy, Component) {
    type.Field("animatedTitle", &WindowDummy::_animatedTitle)
        .Field("title", &WindowDummy::title)
        .Field("closeButton", &WindowDummy::closeButton);
}

DECLARE_COMPONENT(Window, BaseWindow) {
    type.Field("windowDummy", &Window::_windowDummy)
        .Field("contentTransition", &Window::_contentTransition)
        .Field("panels", &Window::_panels);
}

std::string Window::Locale(std::string_view place) { return IUiGame::Get().Text("windows." + std::string(place)); }

void Window::OnAwake() {
    BaseWindow::OnAwake();
    _endPosition = Owner().GetRect().AnchoredPosition();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &Window::OnScreenChanged));
}

WindowDummy& Window::Dummy() const {
    if (!_windowDummy) _windowDummy = Owner().Find<WindowDummy>();
    return *_windowDummy;
}

UiTransition* Window::FindTransition() const {
    if (!_contentTransition) _contentTransition = Owner().FindInChildren<UiTransition>(true);
    return _contentTransition.TryGet();
}

void Window::HideUntilStartsShowing() {
    Owner().GetOrAdd<CanvasGroup>().alpha = 0;
    UiTransition* transition = FindTransition();
    if (!transition) return;
    // Removed first, since an opening that never got to show leaves its handler behind and a
    // second one would be added to it.
    transition->OnStartShowing.Remove(Bind(this, &Window::OnContentStarts));
    transition->OnStartShowing.Add(Bind(this, &Window::OnContentStarts));
}

void Window::OnContentStarts() {
    _contentTransition->OnStartShowing.Remove(Bind(this, &Window::OnContentStarts));
    Owner().Get<CanvasGroup>().alpha = 1;
}

void Window::AttachListeners() {
    if (Dummy().closeButton) ListenTo(*Dummy().closeButton, Bind(this, &Window::OnCloseClick));
}

void Window::TakeAlong(BasePanel& panel) { _panels.emplace_back(panel); }

void Window::BeginShow() {
    for (const auto& panel : _panels) panel->Show();
}

void Window::OnScreenChanged() {
    // A window closed for reuse stays prepared, so IsPrepared alone does not tell that it is in
    // use.
    const bool isFilled = IsPrepared() && State() != WindowState::Closed;
    if (isFilled && Owner().IsActiveInHierarchy())
        Core::Juggler::InvokeAfterWaitFrame(*this, Bind(this, &Window::OnTurned), 0);
}

/// Without an animation that tells its end the window would stand in the way for ever.
bool Window::CanPlay(const char* state) const {
    const UiTransition* transition = FindTransition();
    const Animator* animator = transition ? transition->GetAnimator() : nullptr;
    if (animator && animator->HasState(state)) return true;
    Core::Debug::LogErrorFormat("Window {0}: content transition component is not attached or has no state {1}",
                                Owner().Name(), state);
    return false;
}

void Window::AnimateShow(Action<> onDone) {
    DetachListeners();
    AttachListeners();
    _onShown = std::move(onDone);
    // An earlier animation may have left the window elsewhere or at another scale; _endPosition is
    // where it stood when it woke.
    Owner().GetRect().SetAnchoredPosition(_endPosition);
    GetTransform().SetLocalScale({1, 1, 1});
    if (!CanPlay("Show")) {
        // Without the transition nothing raises OnStartShowing, so the window is made visible by
        // hand and reports its end at once.
        Owner().Get<CanvasGroup>().alpha = 1;
        return OnContentShown();
    }
    _contentTransition->OnCompleteShowing.Add(Bind(this, &Window::OnContentShown));
    _contentTransition->Show("Show");
}

void Window::OnContentShown() {
    if (_contentTransition) _contentTransition->OnCompleteShowing.Clear();
    // Emptied before the call, so that each show reports one end. AnimateHide also empties it, and
    // a show cut short then reports none.
    if (const Action<> onShown = std::exchange(_onShown, nullptr)) {
        onShown();
        OnCompleteShowing();
    }
}

void Window::AnimateHide(Action<> onDone) {
    for (const auto& panel : _panels) panel->Hide();
    _onShown = nullptr;
    _onHidden = std::move(onDone);
    if (!CanPlay("Hide")) return OnContentHidden();
    _contentTransition->OnCompleteShowing.Remove(Bind(this, &Window::OnContentShown));
    _contentTransition->OnCompleteHiding.Add(Bind(this, &Window::OnContentHidden));
    _contentTransition->Hide("Hide");
}

void Window::OnContentHidden() {
    if (_contentTransition) _contentTransition->OnCompleteHiding.Clear();
    if (const Action<> onHidden = std::exchange(_onHidden, nullptr)) {
        onHidden();
        OnCompleteHiding();
    }
}

void Window::ForceAnimateHideComplete() {
    // _onHidden is set only while a hide animation runs. A window closed unseen never reached
    // AnimateHide, and CompleteHide ends that case itself.
    if (_onHidden) _contentTransition->OnCompleteHide();
}

// Panels go only with the window itself; Dispose(false) keeps them for the next opening. They are
// disposed of before the base destroys the window's object.
void Window::Dispose(bool destroyObj) {
    if (destroyObj)
        for (const auto& panel : std::exchange(_panels, {}))
            if (panel) panel->Dispose();
    BaseWindow::Dispose(destroyObj);
}

void Window::ClearOnDestroy(bool restart) {
    DetachListeners();
    Tweens::KillTarget(GetTransform());
    BaseWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Ui

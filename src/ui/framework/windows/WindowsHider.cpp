/*
 * Fades a dark sheet in and out over its whole parent, going round four states: Hide, Showing,
 * Show and Hiding. TryShow and TryHide start a fade, and its end calls OnShown or OnHidden, which
 * settle the state. Prepare must come before them, for they use the view and the canvas group that
 * it makes.
 */
#include "ui/framework/windows/WindowsHider.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(WindowsHider, Component) {}

void WindowsHider::Prepare() {
    _canvasGroup = Owner().Add<CanvasGroup>();
    _canvasGroup->interactable = _canvasGroup->blocksTouches = false;
    _view = Owner().Add<Image>();
    _view->SetColor(_targetColor.WithAlpha(0));
    _view->SetEnabled(false);
    UiRect& rect = Owner().GetRect();
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetOffsetMin({0, 0});
    rect.SetOffsetMax({0, 0});
    rect.SetLocalScale({1, 1, 1});
}

void WindowsHider::TryShow() {
    if (_isLocked || _state == WindowsHiderState::Showing || _state == WindowsHiderState::Show) return;
    _state = WindowsHiderState::Showing;
    _canvasGroup->blocksTouches = true;
    _view->SetEnabled(true);
    // A fade that is turned around takes time only for the way left: from alpha 0.35 it is half of
    // 0.2 seconds.
    const float left = 1 - _view->GetColor().a / FULL_ALPHA;
    Fade("WindowsHider::AnimateShow", _targetColor, SHOW_DURATION * left, &WindowsHider::OnShown);
}

void WindowsHider::TryHide() {
    if (_isLocked || _state == WindowsHiderState::Hiding || _state == WindowsHiderState::Hide) return;
    _state = WindowsHiderState::Hiding;
    _canvasGroup->interactable = false;
    const float left = _view->GetColor().a / FULL_ALPHA;
    Fade("WindowsHider::AnimateHide", _targetColor.WithAlpha(0), HIDE_DURATION * left, &WindowsHider::OnHidden);
}

void WindowsHider::Fade(DebugInfo info, Color end, float seconds, void (WindowsHider::*done)()) {
    Tweens::KillTarget(*_view);
    // A view darker than FULL_ALPHA makes the share left negative, about -0.29 at alpha 0.9; hence
    // the floor of zero.
    DOColorDbg(*_view, info, end, std::max(seconds, 0.0f)).OnComplete(Bind(this, done));
}

void WindowsHider::OnShown() {
    _state = WindowsHiderState::Show;
    _canvasGroup->interactable = true;
}

void WindowsHider::OnHidden() {
    _view->SetEnabled(false);
    _state = WindowsHiderState::Hide;
    _canvasGroup->blocksTouches = false;
    // Raised last, so that a listener that calls TryShow finds the state Hide, and what it sets
    // stays.
    OnHiderHide.Raise();
}

void WindowsHider::ChangeTargetColor(Color newColor) {
    _targetColor = Shade(newColor.a);
    if (_state != WindowsHiderState::Showing && _state != WindowsHiderState::Show) return;
    // A fade-in that is cut short still has to end in OnShown, or the state would stay at Showing.
    if (Tweens::KillTarget(*_view) > 0) OnShown();
    _view->SetColor(_targetColor);
}

void WindowsHider::UnlockState() {
    _isLocked = false;
    TryHide();
}

void WindowsHider::OnDestroyed() {
    if (_view) Tweens::KillTarget(*_view, true);
}

} // namespace Quillmont::Ui

#pragma once
#include "platform/draw/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/PointerEvents.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {

/// Darkens what lies behind a window or an overlay, keeps touches away from it and reports taps on itself.
class WindowsHider final : public Component, public IClickHandler {
    COMPONENT(WindowsHider)
public:
    enum class WindowsHiderState { Showing = 0, Show = 1, Hiding = 2, Hide = 3 };
    static constexpr float FULL_ALPHA = 0.7f;
    static constexpr float SHOW_DURATION = 0.2f;
    static constexpr float HIDE_DURATION = 0.15f;

    /// The game's darkness, #2a1030.
    static constexpr Color Shade(float alpha) { return {0.1647f, 0.0627f, 0.1882f, alpha}; }

    Event<> OnHiderHide; ///< it has faded out
    Event<> OnHiderClick;

    /// Sets its object up; once, by whoever made it.
    void Prepare();
    /// These turn a fade around from where it is.
    void TryShow();
    void TryHide();
    void ChangeTargetColor(Color newColor); ///< only how dark it is: the shade is the same everywhere
    /// Until it is unlocked, which hides it, it stays as it is.
    void LockState() { _isLocked = true; }
    void UnlockState();

    WindowsHiderState State() const { return _state; }
    void OnPointerClick(const PointerEvent&) override { OnHiderClick.Raise(); }

protected:
    void OnDestroyed() override;

private:
    void Fade(DebugInfo info, Color end, float seconds, void (WindowsHider::*done)());
    void OnShown();
    void OnHidden();

    WindowsHiderState _state = WindowsHiderState::Hide;
    Ref<Image> _view;
    Ref<CanvasGroup> _canvasGroup;
    Color _targetColor = Shade(FULL_ALPHA);
    bool _isLocked = false;
};

} // namespace Quillmont::Ui

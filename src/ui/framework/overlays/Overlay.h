#pragma once
#include "ui/framework/animations/OverlayTransition.h"
#include "ui/framework/buttons/BaseButton.h"
#include "ui/framework/windows/WindowsHider.h"

namespace Quillmont::Ui {

/// Covers the whole screen, HUD and windows too, and darkens what lies behind it. It is made once and shown again and
/// again. A tap beside its content closes it, unless its transition decides when it goes.
///
/// One whose content moves by itself overrides the two Animate... operations and calls `OnAnimateShowDone` or
/// `OnAnimateHideDone` at their ends.
class Overlay : public Component {
    COMPONENT(Overlay)
public:
    Event<Overlay&> OnHideStarted;
    Event<Overlay&> OnHideDone; ///< nothing of it is seen any more; whoever waits for it hears after this
    Event<Overlay&> OnEnded;    ///< they have heard

    virtual void PrepareForAnimation(float delay) { (void)delay; }
    /// While it goes, that ends at once and it comes anew.
    virtual void Show();
    /// The player wants it to go: a tap, or the back key.
    virtual void OnHideTriggered() { Hide(); }
    virtual void Hide();

    /// Called once, when it has gone next.
    void CallWhenGone(Action<> onDone) { _onDone.push_back(std::move(onDone)); }

    bool IsShown() const { return _state != EState::Hidden; }
    OverlayTransition* Transition() const { return _overlayTransition.TryGet(); }
    /// Takes it down for good, without a word to anybody.
    void Dispose();

protected:
    Overlay() = default;
    void OnAwake() override;
    void OnDestroyed() override;

    virtual void AttachListeners() {}
    virtual void DetachListeners() {}
    virtual void AnimateShowChildren() { OnAnimateShowDone(); }
    virtual void AnimateHideChildren() { OnAnimateHideDone(); }
    virtual void OnAnimateShowDone();
    void OnAnimateHideDone();
    virtual void PerformHide() {}   ///< only the dark behind it still fades
    virtual void PerformHidden() {} ///< nothing of it is seen any more
    virtual void ClearAnimation() {}
    virtual void PerformDispose() {}

    WindowsHider& Hider() const { return *_hider; }

private:
    enum class EState { Hidden, Shown, Hiding };
    void OnTap() { OnHideTriggered(); }
    void OnHiderHided();
    void EndHide();

    Ref<OverlayTransition> _overlayTransition;
    Ref<BaseButton> _closeButton; ///< most do without
    Ref<WindowsHider> _hider;
    Base::Subscription _taps, _closes, _hiderGone;
    EState _state = EState::Hidden;
    bool _isDisposed = false;
    std::vector<Action<>> _onDone;
};

/// Nobody closes it but the game, when what it waits for is there.
class BankLoadingOverlay final : public Overlay {
    COMPONENT(BankLoadingOverlay)
protected:
    void OnAnimateShowDone() override {}
};

} // namespace Quillmont::Ui

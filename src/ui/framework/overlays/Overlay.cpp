/*
 * Takes an overlay from Hidden to Shown to Hiding and back, together with the WindowsHider behind
 * it. Hiding has two stages: first the content goes, by the transition or AnimateHideChildren,
 * then OnAnimateHideDone lets the hider go, whose OnHiderHide event leads to OnHiderHided. Show
 * during Hiding cuts both short through EndHide.
 */
#include "ui/framework/overlays/Overlay.h"
#include "core/logging/Debug.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(Overlay, Component) {
    type.Field("overlayTransition", &Overlay::_overlayTransition).Field("closeButton", &Overlay::_closeButton);
}
DECLARE_COMPONENT(BankLoadingOverlay, Overlay) {}

void Overlay::OnAwake() {
    SceneObject& hider = SceneObject::Create("WindowsHider", &GetTransform());
    hider.GetTransform().SetAsFirst();
    _hider = hider.Add<WindowsHider>();
    _hider->Prepare();
    hider.SetActive(false);
}

void Overlay::Show() {
    if (_state == EState::Hiding) EndHide();
    // Tested after EndHide, since the listeners it calls may have disposed of the overlay or shown
    // it again.
    if (_isDisposed || _state == EState::Shown) return;
    _state = EState::Shown;
    if (_closeButton) _closes = _closeButton->SubscribeClick(Bind(this, [this](BaseButton&) { Hide(); }));
    AttachListeners();
    _hider->Owner().SetActive(true);
    _hider->TryShow();
    OverlayTransition* transition = Transition();
    // Without a transition, taps are heard once OnAnimateShowDone runs; with one, NeedClickForHide
    // decides, and they count from the start.
    if (!transition) return AnimateShowChildren();
    if (transition->NeedClickForHide()) _taps = _hider->OnHiderClick.Subscribe(Bind(this, &Overlay::OnTap));
    transition->Show();
}

void Overlay::OnAnimateShowDone() {
    if (_state == EState::Shown) _taps = _hider->OnHiderClick.Subscribe(Bind(this, &Overlay::OnTap));
}

void Overlay::Hide() {
    if (_state != EState::Shown) return;
    _state = EState::Hiding;
    DetachListeners();
    _taps = {};
    _closes = {};
    OnHideStarted.Raise(*this);
    if (_state != EState::Hiding) return; // disposed meanwhile
    if (OverlayTransition* transition = Transition()) {
        transition->OnCompleteHiding = Bind(this, &Overlay::OnAnimateHideDone);
        transition->Hide();
    } else {
        AnimateHideChildren();
    }
}

void Overlay::OnAnimateHideDone() {
    if (_state != EState::Hiding || _hiderGone) return;
    // Subscribed before TryHide, so that an end raised during that call is heard. The held
    // subscription also marks this stage as begun, and a second call returns above.
    _hiderGone = _hider->OnHiderHide.Subscribe(Bind(this, &Overlay::OnHiderHided));
    _hider->TryHide();
    PerformHide();
}

/// Whoever hears of the end may show it again at once.
void Overlay::OnHiderHided() {
    if (_isDisposed || _state != EState::Hiding) return;
    _hiderGone = {};
    // Set before anybody is told, so that a Show from a callback finds the overlay hidden and goes
    // through.
    _state = EState::Hidden;
    _hider->Owner().SetActive(false);
    const std::string name = "overlay " + Owner().Name();
    // The callbacks below may destroy the overlay, so its name is copied and this reference is
    // checked before the last event.
    const Ref<Overlay> self = this;
    // Taken out first: a callback that calls CallWhenGone again waits for the next hide, not this
    // one.
    const std::vector<Action<>> waiting = std::exchange(_onDone, {});
    Loop::Guard(name, [this] { PerformHidden(); });
    Loop::Guard(name, [this] { OnHideDone.Raise(*this); });
    for (const Action<>& onDone : waiting) Loop::Guard(name, onDone);
    if (self) Loop::Guard(name, [this] { OnEnded.Raise(*this); });
}

void Overlay::EndHide() {
    // The transition must not report the hide that is being cut short; OnHiderHided is called
    // directly below, and dropping _hiderGone keeps the hider from calling it as well.
    if (OverlayTransition* transition = Transition()) transition->OnCompleteHiding = nullptr;
    ClearAnimation();
    _hiderGone = {};
    _hider->TryHide();
    Tweens::KillTarget(_hider->Owner().Get<Image>(), true);
    OnHiderHided();
}

void Overlay::Dispose() {
    if (std::exchange(_isDisposed, true)) return;
    _state = EState::Hidden;
    _taps = {};
    _hiderGone = {};
    _onDone.clear();
    PerformDispose();
    ClearAnimation();
    Owner().Destroy();
}

void Overlay::OnDestroyed() {
    if (!_isDisposed && !Loop::IsQuitting())
        Core::Debug::LogError("Overlay error: dispose method must be called before destroy, but it wasn't (" +
                              Type().Name() + ")");
}

} // namespace Quillmont::Ui

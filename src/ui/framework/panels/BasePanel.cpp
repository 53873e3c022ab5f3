/*
 * Leads a panel through Hided, Showing, Shown and Hiding, with an animator doing the movement and
 * reporting back through the two ...AnimationDone methods. OnAwake must have run before Show, and
 * Dispose before the object is destroyed. Callers' callbacks queue up until the animation ends. A
 * counted lock, held from OnAwake or Hide until the next show is done, keeps the panel from taking
 * touches meanwhile.
 */
#include "ui/framework/panels/BasePanel.h"
#include "base/Text.h"
#include "core/scene/SceneExtensions.h"
#include "core/util/TimeUtil.h"
#include "platform/loop/Loop.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Ui {
namespace {

constexpr std::size_t HISTORY_LENGTH = 11;

} // namespace

DECLARE_COMPONENT(BasePanel, Component) {}

void BasePanel::Fail(const std::string& message) const {
    throw Base::Error(
        Base::Format("Panel [{0}] error: {1} ({2})", Core::Extensions::GetScenePath(Owner()), message, Type().Name()));
}

// Throws when hooks or listeners have moved the panel to a state the caller can't go on from.
void BasePanel::CheckState(PanelState expected) const {
    if (_state != expected)
        Fail(Base::Format("unexpected state; current state: {0}; expected state: {1}", NameOf(_state),
                          NameOf(expected)));
}

template<class Body>
bool BasePanel::Guard(Body&& body) const {
    return Loop::Guard("panel " + Owner().Name(), body);
}

// Each callback is guarded by itself, so one that fails doesn't keep the others from being called.
void BasePanel::CallAll(std::vector<Action<>> waiting) const {
    for (const Action<>& onDone : waiting) Guard(onDone);
}

void BasePanel::OnAwake() {
    _canvasGroup = Owner().GetOrAdd<CanvasGroup>();
    // This first lock is the one that OnShowAnimationDone takes off after the first show; later
    // shows take off the lock from Hide.
    AddInteractionLock("BasePanel::Awake");
    PerformInit();
    _animator->InitAndSetHidedState(*this, *_canvasGroup);
    Owner().SetActive(false);
    _isInitialized = true;
}

void BasePanel::Show(Action<> onDone) {
    if (!_isInitialized) Fail("not initialized yet");
    if (_isDisposed) Fail("can't show destroyed panel");
    // Finishing the hide first lets its callbacks run and brings the panel to Hided, from which a
    // show may start.
    if (_state == PanelState::Hiding) _animator->ForceCurrentAnimationComplete();
    // Whoever heard of that may have shown it already, or disposed of it.
    if (_isDisposed) return;
    if (_state == PanelState::Shown) return onDone();
    if (_state != PanelState::Showing) CheckState(PanelState::Hided);
    // A further Show while one is running just queues its callback; one animation answers them
    // all.
    _onShowDone.push_back(std::move(onDone));
    if (_state == PanelState::Showing) return;

    _state = PanelState::Showing;
    Owner().SetActive(true);
    Guard([this] { PerformBeforeShow(); });
    Guard([this] { OnBeforeShowEvent.Raise(*this); });
    if (_isDisposed) return;
    CheckState(PanelState::Showing);
    // If the animation can't start, the show counts as done, or the panel would stay locked in
    // Showing and its callers would wait for ever.
    if (!Guard([this] { _animator->AnimateShow(Bind(this, &BasePanel::OnShowAnimationDone)); })) OnShowAnimationDone();
}

void BasePanel::OnShowAnimationDone() {
    if (_state != PanelState::Showing) return; // it had failed, and counted as done
    // State and lock change before the callbacks run, and the queue is already empty, so a
    // callback may call Hide or Show at once.
    std::vector<Action<>> onDone = std::exchange(_onShowDone, {});
    _state = PanelState::Shown;
    RemoveInteractionLock("BasePanel::OnShowAnimationDone");
    Guard([this] { PerformAfterShow(); });
    CallAll(std::move(onDone));
    Guard([this] { OnAfterShowEvent.Raise(*this); });
}

void BasePanel::Hide(Action<> onDone) {
    if (!_isInitialized || _isDisposed) return;
    if (_state == PanelState::Showing) _animator->ForceCurrentAnimationComplete();
    if (_isDisposed) return;
    if (_state == PanelState::Hided) return onDone();
    if (_state != PanelState::Hiding) CheckState(PanelState::Shown);
    _onHideDone.push_back(std::move(onDone));
    if (_state == PanelState::Hiding) return;

    // Locked before the hooks and the animation, so that a panel on its way out takes no more
    // touches.
    AddInteractionLock("BasePanel::Hide");
    _state = PanelState::Hiding;
    Guard([this] { PerformBeforeHide(); });
    Guard([this] { OnBeforeHideEvent.Raise(*this); });
    if (_isDisposed) return;
    CheckState(PanelState::Hiding);
    if (!Guard([this] { _animator->AnimateHide(Bind(this, &BasePanel::OnHideAnimationDone)); })) OnHideAnimationDone();
}

void BasePanel::OnHideAnimationDone() {
    if (_state != PanelState::Hiding) return;
    std::vector<Action<>> onDone = std::exchange(_onHideDone, {});
    _state = PanelState::Hided;
    // Switched off before the callbacks, so that a Show from one of them is not undone here.
    Owner().SetActive(false);
    Guard([this] { PerformAfterHide(); });
    CallAll(std::move(onDone));
    Guard([this] { OnAfterHideEvent.Raise(*this); });
}

void BasePanel::AddInteractionLock(std::string_view targetMethod) {
    if (_isDisposed) return;
    Note("AddInteractionLock", targetMethod);
    // The switch happens at the first lock alone; with two holders, the count goes from 2 to 1 on
    // a removal and the panel stays locked.
    if (++_interactionLockCount == 1) SetInteractable(false);
}

void BasePanel::RemoveInteractionLock(std::string_view targetMethod) {
    if (_isDisposed) return;
    Note("RemoveInteractionLock", targetMethod);
    // Stops at 0: from -1 the next lock would reach 0 instead of 1 and not block the panel.
    _interactionLockCount = std::max(0, _interactionLockCount - 1);
    if (_interactionLockCount == 0) SetInteractable(true);
}

void BasePanel::SetInteractable(bool interactable) {
    _canvasGroup->interactable = _canvasGroup->blocksTouches = interactable;
}

void BasePanel::Note(const char* operation, std::string_view targetMethod) {
    // Drops the oldest note at HISTORY_LENGTH, so the history doesn't grow with a long-lived
    // panel.
    if (_interactionLockHistory.size() == HISTORY_LENGTH) _interactionLockHistory.pop_front();
    _interactionLockHistory.push_back(Base::Format("[{0}] {1} called by: {2} at {3}, panel state: {4}", operation,
                                                   targetMethod, Owner().Name(), Core::TimeUtil::GetTimestamp(),
                                                   NameOf(_state)));
}

void BasePanel::Dispose() {
    if (!_isInitialized || _isDisposed) return;
    // Set before the animator and PerformDispose run, so that calls they make to Hide, Dispose or
    // the locks return without effect.
    _isDisposed = true;
    _animator->Dispose();
    Guard([this] { PerformDispose(); });
    // Callers still waiting are dropped without being called.
    _onShowDone.clear();
    _onHideDone.clear();
    Owner().SetActive(false);
    Owner().Destroy();
}

void BasePanel::OnDestroyed() {
    if (!_isDisposed && !Loop::IsQuitting()) Fail("dispose method must be called before destroy, but it wasn't");
}

} // namespace Quillmont::Ui

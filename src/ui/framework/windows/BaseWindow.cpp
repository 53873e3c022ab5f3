/*
 * Carries a window through Closed, Opening, Open and Closing and tells listeners and the window
 * manager on the way. Prepare numbers an opening and has the content loaded, ReportLoaded lets the
 * manager call Show, and the show itself starts at the end of the frame. Animations run one at a
 * time through Run, whose end leads to OnShowDone or OnHideDone. Listeners run inside Guard and
 * may close, reopen or destroy the window, so the state is read again after many of them.
 */
#include "ui/framework/windows/BaseWindow.h"
#include "core/logging/Debug.h"
#include "core/process/ProcessFactory.h"
#include "core/scheduler/Juggler.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/windows/WindowManager.h"

namespace Quillmont::Ui {

using Core::ProcessFactory;

DECLARE_COMPONENT(BaseWindow, Component) { type.Field("canvasGroup", &BaseWindow::_canvasGroup); }

void BaseWindow::OnAwake() {
    if (!_canvasGroup) _canvasGroup = Owner().Find<CanvasGroup>();
    if (!_canvasGroup)
        Core::Debug::LogErrorFormat("Window {0}: required CanvasGroup component was not found", Owner().Name());
}

void BaseWindow::OnDestroyed() {
    if (_isDisposed || Loop::IsQuitting()) return;
    // The manager forgets the window and moves on before the throw; otherwise its queue would wait
    // for a window that is gone.
    if (WindowManager* manager = WindowManager::TryGet(); manager && manager->Forget(*this)) manager->GoOn();
    throw Base::Error("Window error: dispose method must be called before destroy, but it wasn't (" + Type().Name() +
                      ")");
}

std::string BaseWindow::ToText() const { return Owner().Name() + " (" + Type().Name() + ")"; }

void BaseWindow::Close() {
    if (WindowManager* manager = WindowManager::TryGet()) manager->Close(*this);
}

void BaseWindow::OnCloseTriggered() {
    if (ClosedByTriggered()) Close();
}

template<class Body>
bool BaseWindow::Guard(Body&& body) const {
    return Loop::Guard("window " + Owner().Name(), body);
}

void BaseWindow::Tell(const Event<BaseWindow&>& event) {
    if (!event.IsEmpty()) Guard([&] { event.Raise(*this); });
}

void BaseWindow::Prepare() {
    _unseen = EUnseen::Loading;
    // The new number makes earlier ones stale. If Prepare hands out 1 and Dispose then counts to
    // 2, content that arrives with 1 fails IsCurrent, and the next Prepare hands out 3.
    ++_opening.number;
    if (_isPrepared) return ReloadContent(_opening);
    LockInteraction();
    PrepareContent(_opening);
}

void BaseWindow::PrepareContent(Opening opening) {
    if (!IsCurrent(opening)) return;
    _isPrepared = true;
    ReportLoaded();
}

void BaseWindow::ReloadContent(Opening opening) {
    if (IsCurrent(opening)) ReportLoaded();
}

void BaseWindow::ReportLoaded() {
    Tell(OnLoaded);
    WindowManager* manager = WindowManager::TryGet();
    // A listener of OnLoaded may have closed the window. StopWaiting has then taken it out of
    // Loading, and the manager must not show it.
    if (_unseen == EUnseen::Loading && manager) manager->OnWindowReadyToOpen(*this);
}

void BaseWindow::Show() {
    if (_state != WindowState::Closing && _state != WindowState::Closed) return;
    Guard([this] { PrepareForAnimation(); });
    _state = WindowState::Opening;
    _unseen = EUnseen::Waiting;
    _showRoutine = Core::Juggler::StartRoutine(ShowAtFrameEnd(this));
}

Routine BaseWindow::ShowAtFrameEnd(Ref<BaseWindow> window) {
    co_await EndOfFrame{};
    if (!window) co_return;
    // Cleared first, so that a hide begun from a hook does not stop the routine it is running in.
    window->_showRoutine = {};
    window->_unseen = EUnseen::No;
    window->Guard([&] { window->BeginShow(); });
    if (!window) co_return;
    window->Tell(window->OnOpening);
    if (!window || window->_state != WindowState::Opening) co_return; // closed by whoever heard of it
    window->Run(ProcessFactory::FromAsyncAction(Bind(window.TryGet(), &BaseWindow::AnimateShow)),
                &BaseWindow::OnShowDone);
}

void BaseWindow::StopWaiting() {
    if (_showRoutine) Core::Juggler::StopRoutine(std::exchange(_showRoutine, {}));
    _unseen = EUnseen::No;
}

/// What ran before is forgotten: its late end must not be taken for that of its successor. An animation that fails has
/// ended.
void BaseWindow::Run(std::shared_ptr<Core::Process> process, void (BaseWindow::*done)()) {
    if (_currentProcess) _currentProcess->KillIfIncomplete();
    // Set before Execute, because a process may end at once: done then clears or replaces
    // _currentProcess, and the comparison below keeps done from running twice after a failure.
    _currentProcess = process;
    const bool isSound = Guard([&] { process->Execute(Bind(this, done)); });
    if (isSound || _currentProcess != process) return;
    process->KillIfIncomplete();
    (this->*done)();
}

void BaseWindow::OnShowDone() {
    _state = WindowState::Open;
    _currentProcess = nullptr;
    AllowInteraction();
    Tell(OnOpened);
    if (WindowManager* manager = WindowManager::TryGet()) manager->OnWindowOpened(*this);
}

void BaseWindow::Hide() {
    // Read before StopWaiting resets it. While content loads the state is still Closed, so this
    // flag alone lets such an opening be closed and OnClosed be raised for it.
    const bool isUnseen = _unseen != EUnseen::No;
    if (_state == WindowState::Closing || (_state == WindowState::Closed && !isUnseen)) return;
    StopWaiting();
    _state = WindowState::Closing;
    Tell(OnClosing);
    if (_state != WindowState::Closing) return; // opened anew by whoever heard of it
    LockInteraction();
    const auto nothing = [](Action<> done) { Core::Juggler::InvokeAfterWaitFrame(std::move(done), 0); };
    Run(isUnseen ? ProcessFactory::FromAsyncAction(nothing)
                 : ProcessFactory::FromAsyncAction(Bind(this, &BaseWindow::AnimateHide)),
        &BaseWindow::OnHideDone);
}

void BaseWindow::CompleteHide() {
    if (_state != WindowState::Closing) return;
    ForceAnimateHideComplete();
    // The forced end may have run OnHideDone already; without this second look the window would
    // end twice.
    if (_state != WindowState::Closing) return;
    if (_currentProcess) _currentProcess->KillIfIncomplete();
    OnHideDone();
}

void BaseWindow::OnHideDone() {
    _state = WindowState::Closed;
    _currentProcess = nullptr;
    // Taken out before anyone is called: a listener may reopen the window, and the Dispose on that
    // way clears the member while these callbacks still have to be told.
    const auto once = std::exchange(_onceClosed, {});
    Guard([this] { PerformClosed(); });
    Tell(OnClosed);
    for (const auto& callback : once) Guard([&] { callback(*this); });
    if (WindowManager* manager = WindowManager::TryGet()) manager->OnWindowClosed(*this);
}

void BaseWindow::LockInteraction() {
    _locked = true;
    LockHiderClick();
    if (_canvasGroup) _canvasGroup->interactable = _canvasGroup->blocksTouches = false;
}

void BaseWindow::AllowInteraction() {
    _locked = false;
    AllowHiderClick();
    if (_canvasGroup) _canvasGroup->interactable = _canvasGroup->blocksTouches = true;
}

void BaseWindow::LockHiderClick() {
    // A second lock would save {false, false} over the real flags, and the release would then
    // bring back a window that can't be closed by a tap.
    if (_isClosingLocked) return;
    _isClosingLocked = true;
    _savedClosing = std::exchange(_closing, {false, false});
}

void BaseWindow::AllowHiderClick() {
    if (!_isClosingLocked) return;
    _isClosingLocked = false;
    _closing = _savedClosing;
}

void BaseWindow::Dispose(bool destroyObj) {
    if (_isDisposed) return;
    // Set before the object is destroyed, so that OnDestroyed accepts the end. Dispose(false)
    // leaves it unset, because the window is used again.
    _isDisposed = destroyObj;
    ++_opening.number;
    StopWaiting();
    if (_currentProcess) std::exchange(_currentProcess, nullptr)->KillIfIncomplete();
    _onceClosed.clear();
    Guard([&] { ClearOnDestroy(destroyObj); });
    _state = WindowState::Closed;
    Owner().SetActive(false);
    if (!destroyObj) return;
    WindowManager* manager = WindowManager::TryGet();
    const bool wasThere = manager && manager->Forget(*this);
    Owner().Destroy();
    if (wasThere) manager->GoOn();
}

} // namespace Quillmont::Ui

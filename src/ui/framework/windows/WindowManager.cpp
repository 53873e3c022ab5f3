/*
 * Decides which windows are open, waiting or closing, and keeps the hider beneath the topmost one.
 * Open makes a window active, queues it behind the active one or lists it as unqueued; the window
 * reports back through OnWindowReadyToOpen, OnWindowOpened and OnWindowClosed. Close leaves an
 * open window registered until its hide has ended, after which GoOn opens the next in the queue or
 * announces that all are closed. Window chains run one after another, driven by Update.
 */
#include "ui/framework/windows/WindowManager.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/logging/Syslog.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"

namespace Quillmont::Ui {
namespace {

using Windows = std::vector<Ref<BaseWindow>>;

bool Has(const Windows& windows, const BaseWindow& window) {
    return std::ranges::any_of(windows, [&](const auto& each) { return each.TryGet() == &window; });
}

/// Those that are gone go with it.
bool Take(Windows& windows, const BaseWindow& window) {
    // Asked beforehand, because the count of erased entries would include dead ones: a list with
    // one dead entry loses 1 even if the window was never in it.
    const bool had = Has(windows, window);
    std::erase_if(windows, [&](const auto& each) { return !each || each.TryGet() == &window; });
    return had;
}

void Log(std::string_view message) { Core::Debug::Log("[WinMgr] " + std::string(message)); }

} // namespace

WindowManager::WindowManager(Transform& windowsLayer, Transform& queuedWindowsLayer)
    : _windowsLayer(windowsLayer), _loadingWindowsLayer(queuedWindowsLayer) {
    _hider = SceneObject::Create("WindowsHider", &windowsLayer).Add<WindowsHider>();
    _hider->Prepare();
    _hider->OnHiderClick.Add(Bind(this, &WindowManager::TryCloseActiveWindowOnHiderClick));
}

WindowManager::~WindowManager() = default;

void WindowManager::Dispose() {
    Log("WindowManager. Dispose");
    CloseAllWindows(true);
    if (_hider) _hider->Owner().Destroy();
    _isDisposed = true;
    DropCallbacks();
    ReleaseInstance();
}

int WindowManager::OpenedWindowsAmount() const {
    const auto alive = [](const Windows& windows) {
        return static_cast<int>(std::ranges::count_if(windows, [](const auto& window) { return bool(window); }));
    };
    return alive(_unqueuedWindows) + alive(_queuedWindows) + (_activeWindow ? 1 : 0);
}

bool WindowManager::Holds(const BaseWindow& window) const {
    return _activeWindow.TryGet() == &window || Has(_unqueuedWindows, window) || Has(_queuedWindows, window);
}

WindowManager::OpeningScope::~OpeningScope() {
    // Open may end the last window's hide before it registers the new one. The check is then only
    // marked as due and made when the outermost scope ends; with the new window counted, nothing
    // is announced.
    if (--_manager._openingScopes > 0 || !std::exchange(_manager._isClosedDue, false)) return;
    Loop::Guard("windows", [this] { _manager.CheckAllWindowsClosed(); });
}

void WindowManager::Open(BaseWindow& window, bool useQueue) {
    const OpeningScope scope;
    Log(Base::Format("open: {0}, q={1}", window.ToText(), useQueue ? "True" : "False"));
    Core::Syslog::LogInfo(window.ToText() + " open");
    // A window still closing stays in its list, so its hide is finished first; otherwise isThere
    // would hold and it would go on closing instead of opening.
    EndClosing(window);
    // A queued window counts as there only for a queued request. Asked for without the queue, it
    // is taken out of it and opened at once.
    const bool isThere =
        _activeWindow.TryGet() == &window || Has(_unqueuedWindows, window) || (useQueue && Has(_queuedWindows, window));
    if (isThere) return OnOpenWindow.Raise(window);
    Take(_queuedWindows, window);

    window.HideUntilStartsShowing();
    Adopt(window);
    OnOpenWindow.Raise(window);
    if (useQueue && _activeWindow) {
        window.Owner().SetActive(false);
        _queuedWindows.emplace_back(window);
        return;
    }
    if (useQueue) _activeWindow = window;
    else _unqueuedWindows.emplace_back(window);
    PrepareWindow(window);
}

/// It may have been lifted into another layer.
void WindowManager::Adopt(BaseWindow& window) {
    if (window.GetTransform().Parent() != _windowsLayer.TryGet()) window.GetTransform().SetParent(&WindowsLayer());
}

void WindowManager::EndClosing(BaseWindow& window) {
    window.CompleteHide();
    OnWindowClosed(window); // who heard of its end may open it again before this manager has heard
}

/// A window that fails to fill itself ends here, so that it holds nobody up.
void WindowManager::PrepareWindow(BaseWindow& window) {
    OnPrepareWindowForShow(window);
    const bool isSound = Loop::Guard("content of " + window.ToText(), [&] { window.Prepare(); });
    // Once Show has run the state is Opening and the window goes on. In state Closed it would keep
    // its place and block the queue.
    if (!isSound && window.State() == BaseWindow::WindowState::Closed) Close(window);
}

void WindowManager::OnWindowReadyToOpen(BaseWindow& window) {
    if (_activeWindow.TryGet() != &window && !Has(_unqueuedWindows, window)) return;
    _hider->TryShow();
    window.GetTransform().SetAsLast();
    window.Owner().SetActive(true);
    window.Show();
    RearrangeHider();
    OnWindowOpeningEvent.Raise(window);
}

/// Those who wait for this one window have heard already, and may have closed it.
void WindowManager::OnWindowOpened(BaseWindow& window) {
    if (window.State() != BaseWindow::WindowState::Open) return;
    if (_activeWindow.TryGet() != &window && !Has(_unqueuedWindows, window)) return;
    CountFullScreen(window, true);
    OnWindowOpenedEvent.Raise(window);
}

void WindowManager::Close(BaseWindow& window) {
    if (Has(_closingWindows, window)) return;
    Log("close: " + window.ToText());
    Core::Syslog::LogInfo(window.ToText() + " close");
    OnWindowClose(window);
    const bool isActive = _activeWindow.TryGet() == &window;
    if (isActive || Has(_unqueuedWindows, window)) {
        // Registered before Hide, because OnWindowClosed ignores windows missing from this list
        // and the hide may end before Hide returns.
        _closingWindows.emplace_back(window);
        CountFullScreen(window, false);
        window.Hide();
        if (isActive ? _queuedWindows.empty() : !_activeWindow) CheckAllWindowsClosing();
        if (window.State() == BaseWindow::WindowState::Closed)
            OnWindowClosed(window); // was switched off behind our back
    } else if (Take(_queuedWindows, window)) {
        window.Dispose(false);
    } else {
        Core::Debug::LogErrorFormat(
            "WindowManager -> Close: window ({0}) not registered in WindowManager. ActiveWindow= {1}. "
            "QueuedWindows.Count= {2}. UnqueuedWindows.Count= {3}",
            window.ToText(), _activeWindow ? _activeWindow->ToText() : "", _queuedWindows.size(),
            _unqueuedWindows.size());
        window.Hide();
    }
    OnWindowCloseEvent.Raise(window);
}

void WindowManager::OnWindowClosed(BaseWindow& window) {
    // Leaving this list makes the end happen once: Close and EndClosing may call again after the
    // window itself has, and then nothing is done.
    if (!Take(_closingWindows, window)) return;
    if (_activeWindow.TryGet() == &window) _activeWindow = nullptr;
    Take(_unqueuedWindows, window);
    window.Dispose(false);
    if (_isDisposed) return;
    Adopt(window);
    GoOn();
}

// Drops a window that is being destroyed from every list. The answer is true if it was open and
// the manager still lives; the caller must then call GoOn, which Dispose does after destroying the
// object.
bool WindowManager::Forget(BaseWindow& window) {
    const bool wasActive = _activeWindow.TryGet() == &window;
    if (wasActive) _activeWindow = nullptr;
    const bool wasThere = Take(_unqueuedWindows, window) || wasActive;
    Take(_queuedWindows, window);
    Take(_closingWindows, window);
    CountFullScreen(window, false);
    OnWindowClose(window);
    return wasThere && !_isDisposed;
}

void WindowManager::GoOn() {
    RearrangeHider();
    // Comes before the check, so that a window waiting in the queue takes the active place and the
    // closing of all is not announced between two of them.
    if (!_activeWindow) OpenNextQueuedWindow();
    CheckAllWindowsClosed();
}

void WindowManager::OpenNextQueuedWindow() {
    while (!_queuedWindows.empty()) {
        const WindowRef next = _queuedWindows.front();
        _queuedWindows.erase(_queuedWindows.begin());
        if (!next) continue;
        _activeWindow = next;
        return PrepareWindow(*next);
    }
}

/// Right beneath the topmost window.
void WindowManager::RearrangeHider() {
    Transform& hider = _hider->GetTransform();
    int place = 0;
    for (const Transform* child : _windowsLayer->Children())
        if (child != &hider && child->Owner().IsActiveInHierarchy()) place = child->SiblingIndex();
    // Moving the hider up from below shifts the window down by one. With the hider at 1 and the
    // window at 4 it goes to 3; with the hider at 5 it goes to 4 and pushes the window to 5.
    hider.SetSiblingIndex(hider.SiblingIndex() < place ? place - 1 : place);
}

/// As the player sees it. What was lifted out of the layer lies above it.
BaseWindow* WindowManager::Topmost() const {
    BaseWindow* top = _activeWindow.TryGet();
    const auto height = [this](const BaseWindow& window) {
        const Transform& at = window.GetTransform();
        return at.Parent() == _windowsLayer.TryGet() ? at.SiblingIndex() : std::numeric_limits<int>::max();
    };
    for (const WindowRef& window : _unqueuedWindows)
        if (window && (!top || height(*window) >= height(*top))) top = window.TryGet();
    return top;
}

void WindowManager::CloseCurrent(bool force) {
    BaseWindow* top = Topmost();
    if (!top) return;
    if (force) Close(*top);
    else top->OnCloseTriggered();
}

void WindowManager::TryCloseActiveWindowOnHiderClick() {
    BaseWindow* top = Topmost();
    // OnCloseTriggered asks ClosedByTriggered as well unless overridden, so a tap needs both
    // flags.
    if (top && top->State() == BaseWindow::WindowState::Open && top->ClosedByHiderClick()) top->OnCloseTriggered();
}

void WindowManager::CheckAllWindowsClosing() {
    // The window being closed still counts until its hide has ended, so 1 means it is the last and
    // 2 that another remains. During a chain nothing is said, as more windows may follow.
    if (_hasWindowsChain || OpenedWindowsAmount() > 1) return;
    _fullScreenWindows.clear();
    OnFullScreenWindowsToggle.Raise(false);
    OnAllWindowsClosingEvent.Raise();
}

void WindowManager::CheckAllWindowsClosed() {
    if (HasOpenedWindows()) return;
    _isClosedDue = _openingScopes > 0;
    if (_isClosedDue) return;
    if (_hider) _hider->TryHide();
    OnAllWindowsClosedEvent.Raise();
}

void WindowManager::CountFullScreen(BaseWindow& window, bool isOpen) {
    const bool hadAny = !_fullScreenWindows.empty();
    Take(_fullScreenWindows, window);
    if (isOpen && window.FullScreen()) _fullScreenWindows.emplace_back(window);
    // Raised only when the list turns from empty to filled or back: the first full-screen window
    // gives true, a second nothing, and the last to go false.
    if (hadAny == _fullScreenWindows.empty()) OnFullScreenWindowsToggle.Raise(!hadAny);
}

void WindowManager::CloseAllWindows(bool destroyObj) {
    if (hasBlockedWindow) return;
    OnCloseAllWindows();
    // Empties the queue first; otherwise closing the active window would open the next one.
    EndWindowChainProcess(destroyObj);
    if (destroyObj) return DestroyAll();
    if (_activeWindow) Close(*_activeWindow);
    // A copy, because Close can take entries out of the list being walked.
    for (const WindowRef& window : Windows(_unqueuedWindows))
        if (window) Close(*window);
}

void WindowManager::DestroyAll() {
    // With the lists emptied, Forget answers false for these windows, so their Dispose does not
    // call GoOn and open others midway.
    Windows open = std::exchange(_unqueuedWindows, {});
    open.push_back(std::exchange(_activeWindow, nullptr));
    _closingWindows.clear();
    _fullScreenWindows.clear();
    for (const WindowRef& window : open)
        if (window) window->Dispose(true);
    // Finds windows switched off for reuse, which are in none of the lists.
    for (const Ref<Transform>& layer : {_windowsLayer, _loadingWindowsLayer}) {
        if (!layer) continue;
        for (Transform* child : std::vector(layer->Children()))
            if (auto* window = child->Owner().Find<BaseWindow>()) window->Dispose(true);
    }
    OnFullScreenWindowsToggle.Raise(false);
    CheckAllWindowsClosed();
}

void WindowManager::ClearQueue(bool destroyObj) {
    for (const WindowRef& window : std::exchange(_queuedWindows, {}))
        if (window) window->Dispose(destroyObj);
}

void WindowManager::BeginWindowChainProcess(std::shared_ptr<Core::SerialProcess> process, Action<> onDone) {
    if (!process) return onDone();
    _windowsChainQueue.push_back({std::move(process), std::move(onDone)});
    if (_watchesChains) return;
    _watchesChains = true;
    Core::Juggler::AddUpdateHandler(*this);
    StartNextChain();
}

void WindowManager::Update() {
    // The next chain starts in a later frame than the last one began, even if that ended at once.
    if (_hasWindowsChain || _chainFrame == Time::Frame()) return;
    if (!_windowsChainQueue.empty()) return StartNextChain();
    _watchesChains = false;
    Core::Juggler::RemoveUpdateHandler(*this);
}

void WindowManager::StartNextChain() {
    using enum Core::Process::State;
    _chainFrame = Time::Frame();
    _currentWindowsChain = std::move(_windowsChainQueue.front());
    _windowsChainQueue.pop_front();
    const auto process = _currentWindowsChain.process;
    if (process->CurrentState() == Complete || process->CurrentState() == Aborted) return;
    // Set before Execute: a process that ends at once clears it in OnChainDone, and set afterwards
    // it would stay true and hold up Update for good.
    _hasWindowsChain = true;
    process->OnKill.Add(Bind(this, &WindowManager::OnChainDone));
    process->Execute(Bind(this, &WindowManager::OnChainDone));
}

void WindowManager::OnChainDone() {
    _hasWindowsChain = false;
    Loop::Guard("end of a window chain", std::exchange(_currentWindowsChain.onDone, nullptr));
}

void WindowManager::EndWindowChainProcess(bool destroyObj) {
    if (std::exchange(_watchesChains, false)) Core::Juggler::RemoveUpdateHandler(*this);
    // The queue goes before the kill, which can reach onDone through OnChainDone; a chain begun
    // there must not be cleared with the old ones.
    _windowsChainQueue.clear();
    if (const auto process = _currentWindowsChain.process) process->KillIfIncomplete();
    ClearQueue(destroyObj);
}

} // namespace Quillmont::Ui

#pragma once
#include "base/Instance.h"
#include "core/process/SerialProcess.h"
#include "core/scheduler/Juggler.h"
#include "ui/framework/windows/BaseWindow.h"
#include "ui/framework/windows/WindowsHider.h"
#include <deque>

namespace Quillmont::Ui {

/// Decides which windows are on the screen, in which order they come, and what lies behind them.
///
/// Windows opened with the queue come one after another: the active one, then those that wait. Windows opened without
/// it come at once, on top of whatever is there. A window chain is a process whose steps open windows; chains run one
/// at a time, at least a frame apart, and their windows go the same ways as all others.
class WindowManager : public Base::Instance<WindowManager>, public Base::Trackable, private Core::IUpdateHandler {
public:
    virtual ~WindowManager();

    Event<> OnAllWindowsClosingEvent; ///< the last one begins to close
    Event<> OnAllWindowsClosedEvent;
    Event<BaseWindow&> OnWindowOpeningEvent; ///< its content is ready, and it comes
    Event<BaseWindow&> OnWindowOpenedEvent;
    Event<BaseWindow&> OnOpenWindow;       ///< somebody wants it open
    Event<BaseWindow&> OnWindowCloseEvent; ///< somebody wants it closed
    Event<bool> OnFullScreenWindowsToggle; ///< whether any window hides all that lies behind it

    /// A window that is open or waits already stays as it is. One that is closing ends that at once and opens anew.
    void Open(BaseWindow& window, bool useQueue);
    void Close(BaseWindow& window);
    /// The topmost one; without `force` only if it lets itself be closed.
    void CloseCurrent(bool force);
    /// Ends all chains, drops the windows that wait and closes the others; with `destroyObj` at once, and for good.
    void CloseAllWindows(bool destroyObj);

    /// Without a process `onDone` is called at once; of chains that are dropped nobody hears.
    void BeginWindowChainProcess(std::shared_ptr<Core::SerialProcess> process, Action<> onDone = nullptr);
    void EndWindowChainProcess(bool destroyObj);
    bool HasWindowsChain() const { return _hasWindowsChain; }

    /// While it is set nobody closes all windows.
    static void SetBlockCloseAllWindows(bool hasBlockWindows) { hasBlockedWindow = hasBlockWindows; }

    bool HasOpenedWindows() const { return OpenedWindowsAmount() > 0; }
    int OpenedWindowsAmount() const;            ///< with those that wait
    bool Holds(const BaseWindow& window) const; ///< it is on the screen or waits
    int GetQueuedWindowsCount() const { return static_cast<int>(_queuedWindows.size()); }
    template<class W>
    bool IsUnqueuedWindowExists() const {
        return std::ranges::any_of(_unqueuedWindows, [](const auto& w) { return dynamic_cast<W*>(w.TryGet()); });
    }

    /// Lives while somebody opens a window: that none is open in between is nobody's business.
    class OpeningScope {
    public:
        OpeningScope() : _manager(Get()) { ++_manager._openingScopes; }
        OpeningScope(const OpeningScope&) = delete;
        OpeningScope& operator=(const OpeningScope&) = delete;
        ~OpeningScope();

    private:
        WindowManager& _manager;
    };

    WindowsHider& Hider() const { return *_hider; }
    Transform& WindowsLayer() const { return *_windowsLayer; }
    Transform& LoadingWindowsLayer() const { return *_loadingWindowsLayer; } ///< where windows are made

    virtual void Dispose();

protected:
    WindowManager(Transform& windowsLayer, Transform& queuedWindowsLayer);

    virtual void OnPrepareWindowForShow(BaseWindow&) {}
    virtual void OnWindowClose(BaseWindow&) {}
    virtual void OnCloseAllWindows() {}

    /// So that who opens a window again meanwhile gets it afresh.
    void EndClosing(BaseWindow& window);

    inline static bool hasBlockedWindow = false;

private:
    friend class BaseWindow;
    using WindowRef = Ref<BaseWindow>;
    struct WindowsChain {
        std::shared_ptr<Core::SerialProcess> process;
        Action<> onDone;
    };

    // What windows tell.
    void OnWindowReadyToOpen(BaseWindow& window);
    void OnWindowOpened(BaseWindow& window);
    void OnWindowClosed(BaseWindow& window);
    /// It is being destroyed. True when it was on the screen: then the others go on as soon as it is gone.
    bool Forget(BaseWindow& window);
    void GoOn();

    void Adopt(BaseWindow& window);
    void PrepareWindow(BaseWindow& window);
    void OpenNextQueuedWindow();
    void RearrangeHider();
    BaseWindow* Topmost() const;
    void TryCloseActiveWindowOnHiderClick();
    void CheckAllWindowsClosing();
    void CheckAllWindowsClosed();
    void CountFullScreen(BaseWindow& window, bool isOpen);
    void ClearQueue(bool destroyObj);
    void DestroyAll();

    void Update() override; ///< starts chains while there are any
    void StartNextChain();
    void OnChainDone();

    WindowRef _activeWindow;
    std::vector<WindowRef> _queuedWindows;   ///< the oldest first
    std::vector<WindowRef> _unqueuedWindows; ///< in the order in which they came
    std::vector<WindowRef> _closingWindows;
    std::vector<WindowRef> _fullScreenWindows;

    Ref<Transform> _windowsLayer, _loadingWindowsLayer;
    Ref<WindowsHider> _hider;

    std::deque<WindowsChain> _windowsChainQueue;
    WindowsChain _currentWindowsChain;
    bool _hasWindowsChain = false;
    bool _watchesChains = false;
    std::int64_t _chainFrame = 0; ///< in which a chain was started last
    int _openingScopes = 0;
    bool _isClosedDue = false; ///< to be told when nobody opens a window any more
    bool _isDisposed = false;
};

} // namespace Quillmont::Ui

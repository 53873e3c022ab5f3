#pragma once
#include "core/process/Process.h"
#include "platform/draw/Canvas.h"
#include "platform/loop/Routine.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// A window from its opening to its end. It is made once, prepared for each opening and switched off in between. While
/// it comes and goes it is locked, and whoever taps beside it or presses "back" can't close it.
class BaseWindow : public Component {
    COMPONENT(BaseWindow)
public:
    enum class WindowState : std::int32_t { Opening = 0, Open = 1, Closing = 2, Closed = 3 };

    Event<BaseWindow&> OnLoaded;  ///< its content is ready
    Event<BaseWindow&> OnOpening; ///< it becomes visible now
    Event<BaseWindow&> OnOpened, OnClosing;
    /// Once for each opening, also when it was closed before anybody saw it.
    Event<BaseWindow&> OnClosed;
    /// Hears of the next end alone: the window is used again, and others will open it.
    void OnceClosed(Action<BaseWindow&> callback) { _onceClosed.push_back(std::move(callback)); }

    WindowState State() const { return _state; }
    bool ClosedByHiderClick() const { return _closing.byHiderClick; }
    bool ClosedByTriggered() const { return _closing.byTrigger; } ///< by its close button, the back key and the hider
    bool FullScreen() const { return _fullScreen; }
    bool IsPrepared() const { return _isPrepared; }

    /// Asks the window manager; windows that want a word with the player first override these two.
    virtual void Close();
    virtual void OnCloseTriggered();

    // What follows is for the window manager.

    virtual void HideUntilStartsShowing() = 0;
    void Prepare();
    /// Becomes visible at the end of the frame.
    void Show();
    /// Nothing happens to a window that is closing or closed. One that nobody has seen yet needs no animation for it.
    void Hide();
    /// Ends a hide at once, with all that follows from it.
    void CompleteHide();
    /// Switches it off, for good with `destroyObj`.
    virtual void Dispose(bool destroyObj);
    /// For logs.
    std::string ToText() const;

protected:
    BaseWindow() = default;
    void OnAwake() override;
    void OnDestroyed() override;

    // While it is locked these say what holds afterwards.
    void SetClosedByHiderClick(bool closed) { Flags().byHiderClick = closed; }
    void SetClosedByTriggered(bool closed) { Flags().byTrigger = closed; }
    void SetFullScreen(bool fullScreen) { _fullScreen = fullScreen; }

    /// Names one opening. Whoever fills the window later brings it back, so that what comes too late for one opening is
    /// not taken for the content of the next.
    struct Opening {
        int number = 0;
        bool operator==(const Opening&) const = default;
    };
    /// From its preparation until it has gone.
    bool IsCurrent(Opening opening) const { return opening == _opening; }

    /// Fills it for its first opening. Whoever loads something first calls this one when it is there.
    virtual void PrepareContent(Opening opening);
    /// The same for all openings that follow.
    virtual void ReloadContent(Opening opening);
    virtual void PrepareForAnimation() = 0;
    virtual void BeginShow() = 0;
    virtual void AnimateShow(Action<> onDone) = 0;
    virtual void AnimateHide(Action<> onDone) = 0;
    /// Makes `onDone` come now, if the animation can do that.
    virtual void ForceAnimateHideComplete() {}
    virtual void PerformClosed() {}
    /// After each opening, and after one that did not come about: lets go of what it was told and has begun.
    virtual void ClearOnDestroy(bool restart) { (void)restart; }

    /// Not counted: one release ends any number of locks.
    void LockInteraction();
    void AllowInteraction();
    void LockHiderClick();
    void AllowHiderClick();
    bool Locked() const { return _locked; }

private:
    struct ClosingFlags {
        bool byHiderClick = true, byTrigger = true;
    };
    /// How far an opening is that nobody can see yet.
    enum class EUnseen { No, Loading, Waiting };

    ClosingFlags& Flags() { return _isClosingLocked ? _savedClosing : _closing; }
    static Routine ShowAtFrameEnd(Ref<BaseWindow> window);
    void StopWaiting();
    void ReportLoaded();
    /// Whatever fails in a hook or a listener is logged and holds nobody up.
    template<class Body>
    bool Guard(Body&& body) const;
    void Tell(const Event<BaseWindow&>& event);
    void Run(std::shared_ptr<Core::Process> process, void (BaseWindow::*done)());
    void OnShowDone();
    void OnHideDone();

    Ref<CanvasGroup> _canvasGroup;
    WindowState _state = WindowState::Closed;
    EUnseen _unseen = EUnseen::No;
    Opening _opening;
    ClosingFlags _closing, _savedClosing;
    bool _isClosingLocked = false, _locked = false;
    bool _fullScreen = false, _isPrepared = false, _isDisposed = false;
    RoutineHandle _showRoutine;
    std::shared_ptr<Core::Process> _currentProcess; ///< the show or hide that runs
    std::vector<Action<BaseWindow&>> _onceClosed;
};

} // namespace Quillmont::Ui

/*
 * Runs per-frame work from one registered component: it passes frame, pause, focus and quit events
 * to blocks of handlers, starts routines and delayed calls, and drains a queue of work for the
 * main thread. The static methods and the component share one State. Execute must be called and a
 * component must awake before the scheduler can start routines; once that component is destroyed,
 * such requests are ignored until Reset. Only the queue is guarded by a lock; the handler blocks
 * are not.
 */
#include "core/scheduler/Juggler.h"
#include "base/Error.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include <mutex>

namespace Quillmont::Core {
namespace {

using Platform::Routine;

/// Work for the main thread: an action, or a routine to start.
struct Queued {
    // Used when routine is empty; an entry carries one of the two.
    std::function<void()> action;
    std::optional<Routine> routine;
};

// The action is taken by value because the coroutine outlives the call that creates it.
Routine CallAfter(float delay, Base::Action<> method) {
    co_await Platform::Wait{delay};
    method();
}

Routine CallAfterFrameEnds(int frames, Base::Action<> method) {
    for (int i = 0; i < frames; ++i) co_await Platform::EndOfFrame{};
    method();
}

} // namespace

struct Juggler::State {
    Juggler* instance = nullptr; ///< from its awakening to its destruction
    bool isStarted = false;
    bool isDestroyed = false;
    HandlingBlock<IUpdateHandler> updateBlock;
    HandlingBlock<IAnimateHandler> animateBlock;
    HandlingBlock<ILateUpdateHandler> lateUpdateBlock;
    HandlingBlock<IPauseHandler> pauseBlock;
    HandlingBlock<IFocusHandler> focusBlock;
    HandlingBlock<IQuitHandler> quitBlock;
    std::mutex queueLock;
    std::deque<Queued> mainThreadExecutionQueue;

    void ClearQueue() {
        // Declared before the lock, hence destroyed after it is released: the destructor of
        // something an action holds may then enqueue again without a deadlock.
        std::deque<Queued> dropped;
        const std::lock_guard lock(queueLock);
        dropped.swap(mainThreadExecutionQueue);
    }
};

Juggler::State& Juggler::Shared() {
    static State state;
    return state;
}

DECLARE_COMPONENT(Juggler, Component) {}

void Juggler::Execute() { Shared().isStarted = true; }

void Juggler::Reset() {
    State& state = Shared();
    // A component that is still alive becomes an unregistered one, so its later destruction does
    // not set isDestroyed.
    state.instance = nullptr;
    state.isStarted = state.isDestroyed = false;
    state.updateBlock.Clear();
    state.animateBlock.Clear();
    state.lateUpdateBlock.Clear();
    state.pauseBlock.Clear();
    state.focusBlock.Clear();
    state.quitBlock.Clear();
    state.ClearQueue();
}

void Juggler::AddUpdateHandler(IUpdateHandler& handler) { Shared().updateBlock.AddHandler(handler); }
void Juggler::RemoveUpdateHandler(IUpdateHandler& handler) { Shared().updateBlock.RemoveHandler(handler); }
void Juggler::AddAnimateHandler(IAnimateHandler& handler) { Shared().animateBlock.AddHandler(handler); }
void Juggler::RemoveAnimateHandler(IAnimateHandler& handler) { Shared().animateBlock.RemoveHandler(handler); }
void Juggler::AddLateUpdateHandler(ILateUpdateHandler& handler) { Shared().lateUpdateBlock.AddHandler(handler); }
void Juggler::RemoveLateUpdateHandler(ILateUpdateHandler& handler) { Shared().lateUpdateBlock.RemoveHandler(handler); }
void Juggler::AddPauseHandler(IPauseHandler& handler) { Shared().pauseBlock.AddHandler(handler); }
void Juggler::RemovePauseHandler(IPauseHandler& handler) { Shared().pauseBlock.RemoveHandler(handler); }
void Juggler::AddFocusHandler(IFocusHandler& handler) { Shared().focusBlock.AddHandler(handler); }
void Juggler::RemoveFocusHandler(IFocusHandler& handler) { Shared().focusBlock.RemoveHandler(handler); }
void Juggler::AddQuitHandler(IQuitHandler& handler) { Shared().quitBlock.AddHandler(handler); }
void Juggler::RemoveQuitHandler(IQuitHandler& handler) { Shared().quitBlock.RemoveHandler(handler); }

Juggler& Juggler::CheckIfStarted() {
    if (!Shared().isStarted || !Shared().instance) throw Base::Error("Juggler is not started yet!");
    return *Shared().instance;
}

Platform::RoutineHandle Juggler::StartRoutine(Routine routine) {
    // Late calls during shutdown are dropped here; CheckIfStarted would throw, because the
    // instance is gone by then.
    if (Shared().isDestroyed) return {};
    // The qualified name picks the inherited method; unqualified, the static one would call
    // itself.
    return CheckIfStarted().Component::StartRoutine(std::move(routine));
}

void Juggler::StopRoutine(Platform::RoutineHandle routine) {
    if (Shared().isDestroyed) return;
    CheckIfStarted().Component::StopRoutine(routine);
}

void Juggler::Invoke(float delay, Base::Action<> method) {
    if (!Shared().isDestroyed) Invoke(CheckIfStarted(), delay, std::move(method));
}

void Juggler::InvokeAfterWaitFrame(Base::Action<> action, int frameCount) {
    if (!Shared().isDestroyed) InvokeAfterWaitFrame(CheckIfStarted(), std::move(action), frameCount);
}

// Runs on the given component, so it does not ask whether the scheduler has started. The type of
// the number picks the overload: 2.0f is a delay, 2 counts frame ends.
void Juggler::Invoke(Component& behaviour, float delay, Base::Action<> method) {
    behaviour.StartRoutine(CallAfter(delay, std::move(method)));
}

void Juggler::InvokeAfterWaitFrame(Component& behaviour, Base::Action<> action, int frameCount) {
    // A frameCount of 0 still waits for one frame end, and 1 waits for two.
    behaviour.StartRoutine(CallAfterFrameEnds(frameCount + 1, std::move(action)));
}

void Juggler::Invoke(Component& behaviour, int frames, Base::Action<> method) {
    behaviour.StartRoutine(CallAfterFrameEnds(frames, std::move(method)));
}

void Juggler::EnqueueInMainThread(std::function<void()> action) {
    const std::lock_guard lock(Shared().queueLock);
    Shared().mainThreadExecutionQueue.push_back({std::move(action), std::nullopt});
}

void Juggler::EnqueueInMainThread(Routine routine) {
    const std::lock_guard lock(Shared().queueLock);
    Shared().mainThreadExecutionQueue.push_back({nullptr, std::move(routine)});
}

void Juggler::DrainMainThreadQueue() {
    State& state = Shared();
    while (true) {
        // Entries are taken one at a time, so work queued by a running entry is done in this same
        // drain.
        std::unique_lock lock(state.queueLock);
        if (state.mainThreadExecutionQueue.empty()) return;
        Queued next = std::move(state.mainThreadExecutionQueue.front());
        state.mainThreadExecutionQueue.pop_front();
        // The mutex is not recursive; an entry that enqueues more would otherwise block on it.
        lock.unlock();
        Platform::Loop::Guard("Juggler main-thread queue", [&] {
            // Checked inside the guard, so an entry met before the start is used up with an error
            // and the loop goes on.
            CheckIfStarted();
            if (next.routine) StartRoutine(std::move(*next.routine));
            else next.action();
        });
    }
}

bool Juggler::IsRegistered() const { return Shared().instance == this; }

void Juggler::OnAwake() {
    if (Shared().instance) throw Base::Error("There must be only one Juggler!");
    Shared().instance = this;
    // A refused second component has thrown before this and never asks for frames, which is why
    // OnFrame and OnLateFrame do without the IsRegistered check.
    WantFrames(true, true);
}

void Juggler::OnFrame() {
    State& state = Shared();
    state.updateBlock.Dispatch("Juggler update", [](IUpdateHandler& handler) { handler.Update(); });
    // Checked after the update pass, so an animate handler that joined during it is called in this
    // frame.
    if (!state.animateBlock.IsEmpty()) {
        const float dt = Platform::Time::Step();
        state.animateBlock.Dispatch("Juggler animate", [dt](IAnimateHandler& handler) { handler.AdvanceTime(dt); });
    }
    // Comes last, so work queued by the handlers above runs in this frame.
    DrainMainThreadQueue();
}

void Juggler::OnLateFrame() {
    Shared().lateUpdateBlock.Dispatch("Juggler late update", [](ILateUpdateHandler& handler) { handler.LateUpdate(); });
}

// A second scheduler, refused when it awoke, hears these too; only the registered one may pass them on.
void Juggler::OnPause(bool pauseStatus) {
    if (!IsRegistered()) return;
    Shared().pauseBlock.Dispatch("Juggler pause", [=](IPauseHandler& handler) { handler.HandlePause(pauseStatus); });
}

void Juggler::OnFocus(bool hasFocus) {
    if (!IsRegistered()) return;
    Shared().focusBlock.Dispatch("Juggler focus", [=](IFocusHandler& handler) { handler.HandleFocus(hasFocus); });
}

void Juggler::OnQuit() {
    if (!IsRegistered()) return;
    Shared().quitBlock.Dispatch("Juggler quit", [](IQuitHandler& handler) { handler.HandleQuit(); });
}

void Juggler::OnDestroyed() {
    if (!IsRegistered()) return;
    Shared().instance = nullptr;
    // Stays set until Reset, even if another component awakes. The handlers keep their places in
    // the blocks.
    Shared().isDestroyed = true;
    Shared().ClearQueue();
}

} // namespace Quillmont::Core

/*
 * Runs one frame from the clock to the final clean-up and lets other threads hand actions to the
 * main thread. RunFrame calls the modules' phases in a fixed order inside Guard, so one that
 * throws is logged and the next still runs. Post fills a queue under the mutex, and RunPosted
 * empties it between input and the frame handlers. Pause, frame rate and times have no lock and
 * belong to the thread that runs the frames.
 */
#include "platform/loop/Loop.h"
#include "base/Error.h"
#include "base/Log.h"
#include "platform/loop/Clock.h"
#include "platform/loop/Phases.h"
#include "platform/loop/RoutineRunner.h"
#include "platform/loop/Time.h"
#include "platform/loop/Workers.h"
#include "platform/scene/SceneRunner.h"
#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace Quillmont::Platform {
namespace {

constexpr float LONGEST_STEP_AFTER_PAUSE = 0.1f;
constexpr int LAYOUT_ROUNDS = 4;
// Set while statics are initialised, so the thread that starts the program counts as the main one.
const std::thread::id MAIN_THREAD = std::this_thread::get_id();

struct State {
    std::mutex mutex;
    std::condition_variable hasPosted;
    std::vector<std::function<void()>> posted;
    std::vector<std::function<void()>> running;
    std::atomic<bool> quitting = false;
    bool paused = false;
    bool resumed = false;
    int frameRate = 60;
    Loop::FrameTimes times;
};

State& Shared() {
    static auto* state = new State;
    return *state;
}

void RunPosted() {
    State& state = Shared();
    {
        const std::lock_guard lock(state.mutex);
        // The lock covers only the swap, so actions can post while they run. What they post lands
        // in the other list and waits for the next RunPosted.
        state.running.swap(state.posted);
    }
    for (const auto& action : state.running) Loop::Guard("posted action", action);
    state.running.clear();
}

/// What they hold may post more when it goes.
void DropPosted() {
    State& state = Shared();
    // Locals go in reverse order: the lock is released before the dropped actions are destroyed,
    // so a destructor that posts does not block on it. A round that finds nothing ends the loop.
    for (bool isLeft = true; isLeft;) {
        std::vector<std::function<void()>> dropped; // goes after the lock
        const std::lock_guard lock(state.mutex);
        dropped.swap(state.posted);
        isLeft = !dropped.empty();
    }
}

/// False when nobody works any more, or when the time is over.
bool AwaitPosted(double end) {
    constexpr std::chrono::milliseconds LOOK_AGAIN(1); // some work hands over nothing
    State& state = Shared();
    for (;;) {
        // Asked before the queue is looked at. The other way round, a worker could post and finish
        // between the two looks, and its result would be missed.
        const bool isLast = Workers::AreIdle();
        std::unique_lock lock(state.mutex);
        if (Time::RealNow() >= end) return false;
        if (!state.posted.empty()) return true;
        if (isLast) return false;
        state.hasPosted.wait_for(lock, LOOK_AGAIN);
    }
}

} // namespace

void Loop::RunFrame(float seconds, bool draw) {
    State& state = Shared();
    const double begun = Time::RealNow();
    // The exchange clears the mark, so only the first step after a pause is cut: 30 seconds become
    // 0.1, while 0.016 stays.
    if (std::exchange(state.resumed, false)) seconds = std::min(seconds, LONGEST_STEP_AFTER_PAUSE);
    Time::Advance(seconds);

    SceneRunner::RunStarts();
    Guard("input", Phases::PollInput);
    Guard("touches", Phases::SendTouches);
    Guard("connection", Phases::WatchConnection);
    RunPosted();
    // The share counts from the start of the frame, not from here: with 0.004, waiting ends 4 ms
    // after `begun`. Each batch runs as it arrives. With a share of 0 nobody is waited for.
    if (Workers::FrameShare() > 0)
        while (AwaitPosted(begun + Workers::FrameShare())) RunPosted();
    SceneRunner::RunFrames();
    RoutineRunner::RunDue();
    Guard("tweens", Phases::AdvanceTweens);
    Guard("animators", Phases::AdvanceAnimators);
    Guard("timelines", Phases::AdvanceTimelines);
    SceneRunner::RunStarts(); // what was made in this frame starts before it is seen
    SceneRunner::RunLateFrames();
    Guard("late tweens", Phases::AdvanceLateTweens);
    RunLayout();
    bool changed = false;
    Guard("layout", [&changed] { changed = Phases::FinishLayout(); });
    // Listeners told by FinishLayout may have altered sizes, so layout runs again before drawing.
    // They are not told a second time.
    if (changed) RunLayout();
    Guard("particles", Phases::AdvanceParticles);
    Guard("sound", Phases::AdvanceSound);

    const double updated = Time::RealNow();
    if (draw) Guard("drawing", Phases::Draw);
    // The first value includes the time spent waiting for workers; the end-of-frame routines below
    // are in neither.
    state.times = {updated - begun, Time::RealNow() - updated};
    RoutineRunner::RunFrameEnd();
    SceneRunner::FreeDestroyed();
}

void Loop::RunLayout() {
    // Ends early once no rectangle changes. The limit keeps layouts that go on altering each other
    // from holding up the frame; with the second call in RunFrame that makes at most 8 rounds.
    for (int round = 0; round < LAYOUT_ROUNDS; ++round) {
        Guard("layout", Phases::Layout);
        if (!SceneRunner::ReportRects()) return;
    }
}

Loop::FrameTimes Loop::LastFrame() { return Shared().times; }

void Loop::Post(std::function<void()> action) {
    State& state = Shared();
    {
        const std::lock_guard lock(state.mutex);
        state.posted.push_back(std::move(action));
    }
    // Notified after the lock is released, so the woken thread does not run straight into a held
    // mutex.
    state.hasPosted.notify_one();
}

bool Loop::IsMainThread() { return std::this_thread::get_id() == MAIN_THREAD; }

void Loop::RunWorker(std::function<void()> work, std::function<void()> done) {
    Workers::Run([work = std::move(work), done = std::move(done)]() mutable {
        // An error in `work` is logged and goes no further, so `done` is posted even then and must
        // not take success for granted.
        Guard("worker", work);
        work = nullptr; // what both hold is freed on the main thread
        if (done) Post(std::move(done));
    });
}

void Loop::SetPaused(bool paused) {
    State& state = Shared();
    // Setting the same value again ends here, so components hear only real changes.
    if (std::exchange(state.paused, paused) == paused) return;
    state.resumed = !paused;
    SceneRunner::ReportPause(paused);
}

bool Loop::IsPaused() { return Shared().paused; }

void Loop::SetFocused(bool focused) { SceneRunner::ReportFocus(focused); }

void Loop::Quit() {
    // Only the first call gets past this. The mark is set before components are told, so
    // IsQuitting is already true in their handlers.
    if (Shared().quitting.exchange(true)) return;
    SceneRunner::ReportQuit();
}

bool Loop::IsQuitting() { return Shared().quitting; }

void Loop::SetTargetFrameRate(int framesPerSecond) { Shared().frameRate = framesPerSecond; }

int Loop::TargetFrameRate() { return Shared().frameRate; }

void Loop::Reset() {
    State& state = Shared();
    // Comes before the queue is dropped, since work that is still finishing may post.
    Workers::Finish();
    DropPosted();
    Workers::SetFrameShare(0);
    state.quitting = state.paused = state.resumed = false;
    Time::Reset();
}

void Loop::LogFault(std::string_view origin) {
    try {
        // Rethrows the error in flight to learn its type; outside a catch block this would end the
        // program.
        throw;
    } catch (const std::exception& error) {
        Base::Log::Exception(error, origin);
    } catch (...) {
        Base::Log::Exception(Base::Error("unknown error"), origin);
    }
}

} // namespace Quillmont::Platform

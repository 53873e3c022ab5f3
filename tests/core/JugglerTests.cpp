/*
 * Drives the frame scheduler through the fixture's simulated frames and checks which calls happen
 * and in which order. Handlers and lambdas append short marks to one shared string, and a test
 * reads that string after a chosen number of frames, so a missing, extra or misplaced call shows
 * up as a different text. What handlers throw is gathered as faults and read separately with
 * TakeFaults. The later tests put processes, routines and asynchronous operations on top of the
 * same frames.
 */
#include "base/Error.h"
#include "base/Text.h"
#include "core/CoreFixture.h"
#include "core/process/SerialProcess.h"
#include "platform/scene/SceneObject.h"
#include <thread>

using namespace Quillmont;
using namespace Quillmont::Core;
using namespace Quillmont::Platform;

namespace {

// One object plays every handler role, so a single string shows how the phases of a frame
// interleave. It keeps a reference to the string, which therefore has to outlive it.
struct Handler final : IUpdateHandler, IAnimateHandler, ILateUpdateHandler, IPauseHandler {
    Handler(std::string& calls, char name) : calls(calls), name(name) {}
    void Update() override {
        // The mark is written before the hook runs, so a hook that throws still leaves proof that
        // the handler was reached.
        calls += name;
        if (onUpdate) onUpdate();
    }
    // Animation marks carry the step with one decimal: name a with a step of 0.5 gives "a0.5",
    // which tells them from the bare "a" of Update.
    void AdvanceTime(float dt) override { calls += Base::Format("{0}{1:0.0}", name, dt); }
    void LateUpdate() override { calls += "late"; }
    void HandlePause(bool paused) override { calls += paused ? "pause" : "back"; }
    std::string& calls;
    char name;
    std::function<void()> onUpdate;
};

} // namespace

class JugglerTest : public CoreTest {
protected:
    // Emptying the string on each read makes the next expectation cover only what happened since.
    std::string TakeCalls() { return std::exchange(calls, {}); }
    // Declared before the handlers that refer to it, so it is built before them and destroyed
    // after them.
    std::string calls;
    Handler a{calls, 'a'}, b{calls, 'b'}, c{calls, 'c'}, d{calls, 'd'};
};

TEST_F(JugglerTest, HandlersJoinAndLeaveDuringAPass) {
    for (Handler* handler : {&a, &b, &c}) Juggler::AddUpdateHandler(*handler);
    // Changes the list from inside the pass that walks it: the running handler, the one behind it
    // and a newcomer are all touched. The last two lines add b and take it back, so b must stay
    // silent as well.
    a.onUpdate = [&] {
        Juggler::RemoveUpdateHandler(a);
        Juggler::RemoveUpdateHandler(b); // the one right behind
        Juggler::AddUpdateHandler(d);
        Juggler::AddUpdateHandler(b);
        Juggler::RemoveUpdateHandler(b);
    };
    c.onUpdate = [&] { Juggler::AddUpdateHandler(a); };
    Frames(1);
    // Handlers added during a pass wait for the next one: d and the re-added a are missing here,
    // and c still gets its turn although two entries before it were removed.
    EXPECT_EQ(TakeCalls(), "ac");
    a.onUpdate = c.onUpdate = nullptr;
    Frames(1);
    EXPECT_EQ(TakeCalls(), "cda");
    // A second registration goes to the end and the removal takes the earlier one: c, d, a becomes
    // c, d, a, c and then d, a, c.
    Juggler::AddUpdateHandler(c);
    Juggler::RemoveUpdateHandler(c);
    Frames(1);
    EXPECT_EQ(TakeCalls(), "dac");
}

TEST_F(JugglerTest, AFailingHandlerStopsNobodyElse) {
    for (Handler* handler : {&a, &b}) Juggler::AddUpdateHandler(*handler);
    a.onUpdate = [] { throw Base::Error("broken feature"); };
    Juggler::EnqueueInMainThread([] { throw Base::Error("broken action"); });
    Juggler::EnqueueInMainThread([&] { calls += "queued"; });
    Frames(1);
    // The queue runs after the update handlers, and a throw costs only the handler or action that
    // threw. Both errors end up as faults, hence the two below.
    EXPECT_EQ(TakeCalls(), "abqueued");
    EXPECT_EQ(TakeFaults().size(), 2u);
}

TEST_F(JugglerTest, TheFrameHasItsOrder) {
    // Registered in another order than the phases run, so the result can't come from the order of
    // registration.
    Juggler::AddLateUpdateHandler(a);
    Juggler::AddAnimateHandler(a);
    Juggler::AddUpdateHandler(a);
    Juggler::AddPauseHandler(a);
    Juggler::EnqueueInMainThread([&] {
        calls += "1";
        Juggler::EnqueueInMainThread([&] { calls += "2"; });
    });
    Frames(1, 0.5f);
    // Reads as "a" from Update, "a0.5" from the animation, "1" and "2" from the queue, then
    // "late". The "2" is queued while the queue is being emptied and still runs in the same frame.
    EXPECT_EQ(TakeCalls(), "aa0.512late");
    Loop::SetPaused(true);
    Loop::SetPaused(false);
    // Pause handlers are called straight from SetPaused; no frame passes in between.
    EXPECT_EQ(TakeCalls(), "pauseback");
}

TEST_F(JugglerTest, DestroyedHandlersAreNotCalled) {
    {
        Handler gone(calls, 'x');
        Juggler::AddUpdateHandler(gone);
        // Registered twice on purpose: the end of the handler's life must undo both entries, or
        // the frame would call a dead object.
        Juggler::AddUpdateHandler(gone);
    }
    Frames(1);
    EXPECT_EQ(calls, "");
}

TEST_F(JugglerTest, DelayedCallsNeverRunInsideTheCall) {
    const auto note = [this](const std::string& text) { calls += text; };
    Juggler::Invoke(0, note, std::string("soon "));
    Juggler::Invoke(0.25f, note, std::string("later "));
    Juggler::InvokeAfterWaitFrame([&] { calls += "end0 "; }, 0);
    Juggler::InvokeAfterWaitFrame([&] { calls += "end1 "; }, 1);
    // The form that takes an explicit juggler runs a zero delay at once, unlike the form without
    // one, which waits for the next frame.
    Juggler::Invoke(*juggler, 0, [&] { calls += "now "; });
    EXPECT_EQ(TakeCalls(), "now ");
    Frames(1);
    // Zero frames of waiting still means the end of the coming frame, after the delayed calls that
    // are due in it.
    EXPECT_EQ(TakeCalls(), "soon end0 ");
    Frames(1);
    EXPECT_EQ(TakeCalls(), "end1 ");
    Frames(1);
    // With the fixture's default step the 0.25 has not passed after two frames but has after the
    // third.
    EXPECT_EQ(TakeCalls(), "later ");
}

TEST_F(JugglerTest, OtherThreadsHandOverInOrder) {
    constexpr int COUNT = 2000;
    std::vector<int> heard[2];
    std::vector<std::thread> threads;
    for (int t : {0, 1})
        threads.emplace_back([&heard, t] {
            // The threads only enqueue. The vectors are written inside Frames on the main thread,
            // so they need no lock.
            for (int i = 0; i < COUNT; ++i) Juggler::EnqueueInMainThread([&heard, t, i] { heard[t].push_back(i); });
        });
    while (heard[0].size() + heard[1].size() < COUNT) Frames(1);
    for (std::thread& thread : threads) thread.join();
    Frames(1);
    for (const auto& order : heard) {
        EXPECT_EQ(order.size(), std::size_t(COUNT));
        EXPECT_TRUE(std::ranges::is_sorted(order));
    }
}

TEST_F(JugglerTest, OneSchedulerFromItsStartToItsEnd) {
    auto& second = SceneObject::Create("Second").Add<Juggler>();
    // The second juggler reports a fault and stays passive: the handler below is called once a
    // frame, not twice, and destroying the second leaves the first at work.
    EXPECT_EQ(TakeFaults(), std::vector<std::string>{"There must be only one Juggler! (Juggler.OnAwake of Second)"});
    Juggler::AddUpdateHandler(a);
    Frames(1);
    EXPECT_EQ(TakeCalls(), "a");
    second.Owner().Destroy();
    Frames(1);
    EXPECT_EQ(TakeCalls(), "a");

    juggler->Owner().Destroy();
    Frames(1);
    // After the scheduler has been destroyed these calls are accepted quietly; only after Reset
    // does Invoke throw.
    Juggler::Invoke(0, [] { FAIL(); });
    Juggler::EnqueueInMainThread([] { FAIL(); });
    EXPECT_EQ(TakeCalls(), "");

    Juggler::Reset();
    EXPECT_THROW(Juggler::Invoke(0, [] {}), Base::Error);
}

namespace {
Routine WaitTwice(std::string& calls) {
    calls += "first ";
    co_await NextFrame{};
    calls += "second ";
    co_await NextFrame{};
    calls += "third ";
}
} // namespace

TEST_F(JugglerTest, RoutineProcessesEndWithTheirRoutine) {
    const auto serial = std::make_shared<SerialProcess>();
    serial->AddRoutine([&] { return WaitTwice(calls); });
    serial->Execute([&] { calls += "done"; });
    // Execute runs the routine up to its first wait, before any frame.
    EXPECT_EQ(calls, "first ");
    Frames(3);
    EXPECT_EQ(TakeCalls(), "first second third done");

    const auto killed = ProcessFactory::FromRoutine([&] { return WaitTwice(calls); });
    killed->Execute([&] { calls += "done"; });
    killed->KillIfIncomplete();
    Frames(3);
    // The kill drops the suspended routine, so neither its later steps nor the completion callback
    // appear.
    EXPECT_EQ(TakeCalls(), "first ");

    std::shared_ptr<Process> suicidal;
    // The factory reads this copy after killing its own process, so the process has to keep the
    // running closure alive until it returns.
    const std::string captured = "a text that is no longer than the call if nobody keeps it";
    suicidal = ProcessFactory::FromRoutine([&, captured] {
        suicidal->KillIfIncomplete();
        EXPECT_EQ(captured.size(), 57u);
        return WaitTwice(calls);
    });
    suicidal->Execute();
    Frames(3);
    EXPECT_EQ(TakeCalls(), "first ");
}

/// A window chain whose step fails must not hold up the next one.
TEST_F(JugglerTest, AStepThatFailsEndsAllThatItIsPartOf) {
    const auto fail = [] { throw Base::Error("broken step"); };
    const auto failLater = []() -> Routine {
        co_await NextFrame{};
        throw Base::Error("broken routine");
    };
    // The step fails once inside its own call and once a frame later from a routine; both ways
    // must lead to the same result.
    for (const bool isLate : {false, true}) {
        const auto outer = std::make_shared<SerialProcess>(), inner = std::make_shared<SerialProcess>();
        outer->AddLazyItem([&] { return inner; });
        outer->AddSyncAction([&] { calls += "next "; });
        inner->AddRoutine([&] { return WaitTwice(calls); });
        if (isLate) inner->AddRoutine(failLater);
        else inner->AddSyncAction(fail);
        outer->OnKill.Add([&] { calls += "ended"; });
        outer->Execute([&] { calls += "done"; });
        Frames(5);
        // Neither "next " nor "done" appears: the failure aborts the inner chain, which ends the
        // outer one through OnKill instead of its completion callback. It is reported once, not
        // once per level.
        EXPECT_EQ(TakeCalls(), "first second third ended");
        EXPECT_EQ(TakeFaults().size(), 1u);
        EXPECT_EQ(inner->CurrentState(), Process::State::Aborted);
    }
}

TEST_F(JugglerTest, OperationProcessesFollowTheirOperation) {
    const auto operation = std::make_shared<AsyncOperation>();
    const auto process = ProcessFactory::FromAsyncOperation([=] { return operation; });
    process->Execute([&] { calls += "done"; });
    operation->SetProgress(0.25f);
    EXPECT_EQ(process->GetProgress(), 0.25f);
    operation->Finish();
    // The end of the operation completes the process directly, without a frame.
    EXPECT_EQ(calls, "done");
    std::shared_ptr<Process> suicidal;
    // The operation is already finished here, so a process that ignored the kill would complete at
    // once and reach FAIL.
    suicidal = ProcessFactory::FromAsyncOperation([&, operation] {
        suicidal->KillIfIncomplete();
        return operation;
    });
    suicidal->Execute([] { FAIL(); });
    const auto instant = ProcessFactory::FromAsyncOperation([=] { return operation; });
    instant->Execute();
    EXPECT_EQ(instant->CurrentState(), Process::State::Complete);
}

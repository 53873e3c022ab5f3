/*
 * Checks how processes start, complete, get killed and report progress, alone and combined in
 * serial, parallel and conditional groups, as well as the older process types. The tests steer
 * completion by hand: Probe is a process that writes down its hooks, and Pending keeps the
 * completion callback of an asynchronous action until the test calls it. Everything happens inside
 * the calls, without frames, so an expectation can follow directly after the step it checks.
 */
#include "base/Error.h"
#include "base/Random.h"
#include "core/process/ConditionalProcess.h"
#include "core/process/OldProcess.h"
#include "core/process/ParallelProcess.h"
#include "core/process/SerialProcess.h"
#include <gtest/gtest.h>

using namespace Quillmont;
using namespace Quillmont::Core;
using State = Process::State;

namespace {

/// Notes the order of its calls and completes when told to.
class Probe final : public Process {
public:
    explicit Probe(std::string* calls = nullptr, bool instant = false) : _calls(calls), _instant(instant) {}
    void Finish() { SetComplete(); }
    float ratio = 0;
    std::function<void()> work;

protected:
    // The note comes first, then the work, then an instant completion, so the work can kill the
    // process before it would complete.
    void PerformExecute() override {
        Note("run ");
        if (work) work();
        if (_instant) SetComplete();
    }
    void PerformCleanup() override { Note("cleanup "); }
    void PerformProgressionAbort() override { Note("abort "); }
    float PerformGetInProgressRatio() override { return ratio; }

private:
    void Note(const char* call) {
        // Probes used only for their state or progress get no string.
        if (_calls) *_calls += call;
    }
    std::string* _calls;
    bool _instant;
};

/// An asynchronous action whose completion the test calls.
struct Pending {
    Base::Action<> done;
    AsyncAction Action() {
        return [this](Base::Action<> d) { done = std::move(d); };
    }
    // The callback is moved out before it is called, so nothing is held here afterwards and a
    // callback that starts this action again can store a new one.
    void Finish() { std::exchange(done, nullptr)(); }
};

} // namespace

TEST(Process, CallbackComesBeforeTheCleanupWhenLateAndAfterItWhenInstant) {
    std::string calls;
    const auto late = std::make_shared<Probe>(&calls);
    late->Execute([&] { calls += late->CurrentState() == State::Complete ? "done " : "early "; });
    late->Finish();
    late->Finish();
    // The second Finish repeats the cleanup but not the callback, so a cleanup has to bear being
    // run twice.
    EXPECT_EQ(calls, "run done cleanup cleanup ");
    EXPECT_EQ(late->GetProgress(), 1);

    calls.clear();
    std::make_shared<Probe>(&calls, true)->Execute([&] { calls += "done "; });
    // When the process completes inside Execute, the order turns round: cleanup first, then the
    // callback.
    EXPECT_EQ(calls, "run cleanup done ");

    calls.clear();
    const auto skipping = std::make_shared<Probe>(&calls, true);
    skipping->skipExecutionCallbackIfCompletedInstantly = true;
    skipping->Execute([&] { calls += "done "; });
    EXPECT_EQ(calls, "run cleanup ");
}

TEST(Process, KillTellsOnceAndSilencesLateCompletions) {
    std::string calls;
    const auto waiting = std::make_shared<Probe>(&calls);
    waiting->OnKill.Add([&] { calls += "killed "; });
    waiting->KillIfIncomplete();
    waiting->KillIfIncomplete();
    // There is no "abort " because the process had not started; the second kill adds nothing.
    EXPECT_EQ(calls, "killed cleanup ");
    EXPECT_EQ(waiting->GetProgress(), 0);

    calls.clear();
    const auto running = std::make_shared<Probe>(&calls);
    running->OnKill.Add([&] { calls += "killed "; });
    running->Execute([&] { calls += "done "; });
    running->ratio = 0.4f;
    running->GetProgress();
    // Nobody asks for the progress after this change, so the killed process keeps the 0.4 it last
    // reported.
    running->ratio = 0.9f;
    running->KillIfIncomplete();
    running->Finish();
    // Finish after the kill leaves no trace, neither the callback nor another cleanup.
    EXPECT_EQ(calls, "run abort killed cleanup ");
    EXPECT_EQ(running->GetProgress(), 0.4f);

    const auto suicidal = std::make_shared<Probe>(&calls);
    suicidal->work = [&] { suicidal->KillIfIncomplete(); };
    suicidal->Execute([] { FAIL() << "killed inside its own start"; });
    EXPECT_EQ(suicidal->CurrentState(), State::Aborted);
    suicidal->work = nullptr;
}

TEST(Process, WorkThatReportsTwiceFromInsideItsCallbackIsHeardOnce) {
    int heard = 0;
    Base::Action<> report;
    const auto process = ProcessFactory::FromAsyncAction([&](Base::Action<> done) { report = std::move(done); });
    process->Execute([&] {
        ++heard;
        // Reports again while the first report is still running, so the process must already count
        // as complete before it calls back.
        report();
    });
    report();
    report = nullptr;
    EXPECT_EQ(heard, 1);
}

TEST(Process, LetsGoOfItsPartsAlsoWhenWhoeverWaitedFails) {
    Pending step;
    const auto all = std::make_shared<SerialProcess>();
    all->AddAsyncAction(step.Action());
    all->Execute([] { throw Base::Error("not now"); });
    // The exception passes through to whoever finished the step, yet the process is complete and
    // has released the references to itself.
    EXPECT_THROW(step.Finish(), Base::Error);
    EXPECT_EQ(all->CurrentState(), State::Complete);
    EXPECT_EQ(all.use_count(), 1);

    const auto killed = std::make_shared<SerialProcess>();
    killed->AddAsyncAction(step.Action());
    killed->OnKill.Add([] { throw Base::Error("nor now"); });
    killed->Execute();
    EXPECT_THROW(killed->KillIfIncomplete(), Base::Error);
    // Drops the completion held by the test, so that the count shows only what the process itself
    // still keeps.
    step.done = nullptr;
    EXPECT_EQ(killed.use_count(), 1);
}

TEST(Process, ALazyOneThatIsKilledWhileItIsMadeDoesNotBegin) {
    std::string calls;
    std::shared_ptr<Process> lazy;
    // The factory kills its own process and still returns a probe. That probe must not be
    // executed, or it would note "run ".
    lazy = ProcessFactory::CreateLazy([&] {
        lazy->KillIfIncomplete();
        return std::make_shared<Probe>(&calls);
    });
    lazy->Execute([] { FAIL(); });
    EXPECT_EQ(calls, "");
}

TEST(SerialProcess, DescribesWhatRunsAndWeighsItsProgress) {
    Pending action;
    const auto inner = std::make_shared<SerialProcess>();
    inner->AddAsyncAction(action.Action());
    const auto outer = std::make_shared<SerialProcess>();
    const auto probe = std::make_shared<Probe>();
    outer->AddSyncAction([] {});
    outer->AddItem(inner);
    outer->AddItem(probe).SetWeight(2);
    outer->Execute();
    // The nesting follows the item that is running; the finished first action isn't listed.
    EXPECT_EQ(outer->GetDebugInfo(), "InProgress > Process \"\"\n"
                                     "    InProgress > Process \"\"\n"
                                     "        InProgress > Process \"\"");
    // A sync action weighs 0.01, the inner process 1 and the probe 2, together 3.01. Only the sync
    // action is done so far.
    EXPECT_FLOAT_EQ(outer->GetProgress(), 0.01f / 3.01f);
    action.Finish();
    probe->ratio = 0.5f;
    // Now 0.01 and 1 are done and the probe adds half of its 2, which makes 2.01.
    EXPECT_FLOAT_EQ(outer->GetProgress(), 2.01f / 3.01f);
    outer->KillIfIncomplete();
    EXPECT_EQ(probe->CurrentState(), State::Aborted);
    // A process that has ended takes no more items.
    EXPECT_THROW(outer->AddSyncAction([] {}), Base::Error);
}

TEST(SerialProcess, BoundArgumentsComeBeforeTheCompletionCallback) {
    struct Owner : Base::Trackable {
        std::string heard;
        Base::Action<> done;
        void Load(const std::string& name, int count, Base::Action<> onDone) {
            heard += name + std::to_string(count);
            done = std::move(onDone);
        }
        void Note(bool on) { heard += on ? "on" : "off"; }
    } owner;
    const auto serial = std::make_shared<SerialProcess>();
    serial->AddAsyncAction(Base::Bind(&owner, &Owner::Load), std::string("sky"), 3);
    serial->AddSyncAction(Base::Bind(&owner, &Owner::Note), true);
    serial->AddLazyItem([] { return ProcessFactory::CreateEmpty(); });
    bool done = false;
    serial->Execute([&] { done = true; });
    // Load has received its bound arguments, but the next item waits until Load calls its
    // completion.
    EXPECT_EQ(owner.heard, "sky3");
    owner.done();
    owner.done = nullptr;
    EXPECT_EQ(owner.heard, "sky3on");
    EXPECT_TRUE(done);
}

TEST(SerialProcess, ManyInstantItemsDoNotGrowTheStack) {
    constexpr int COUNT = 100'000;
    int run = 0;
    std::uintptr_t lowest = UINTPTR_MAX, highest = 0;
    const auto serial = std::make_shared<SerialProcess>();
    // The address of a local variable stands for the stack depth. If each item started the next
    // from inside itself, 100000 items would spread the addresses far beyond 1000 bytes.
    for (int i = 0; i < COUNT; ++i)
        serial->AddSyncAction([&] {
            char here;
            const auto at = reinterpret_cast<std::uintptr_t>(&here);
            lowest = std::min(lowest, at);
            highest = std::max(highest, at);
            ++run;
        });
    serial->Execute();
    EXPECT_EQ(serial->CurrentState(), State::Complete);
    EXPECT_EQ(run, COUNT);
    EXPECT_LT(highest - lowest, 1000u);
}

TEST(ParallelProcess, KeepsToItsLimit) {
    Pending a, b, c;
    const auto parallel = std::make_shared<ParallelProcess>();
    for (Pending* action : {&a, &b, &c}) parallel->AddAsyncAction(action->Action());
    EXPECT_THROW(parallel->SetMaxActiveItemCount(0), Base::Error);
    parallel->SetMaxActiveItemCount(2);
    parallel->Execute();
    // Two of three may run, so c isn't even started. The end of b frees a place and starts c
    // within the same call.
    EXPECT_TRUE(a.done && b.done);
    EXPECT_FALSE(c.done);
    b.Finish();
    EXPECT_TRUE(c.done);
    c.Finish();
    // The last item added has finished, but a has not, and the group waits for each of its items.
    EXPECT_EQ(parallel->CurrentState(), State::InProgress);
    a.Finish();
    EXPECT_EQ(parallel->CurrentState(), State::Complete);
}

TEST(ConditionalProcess, StartsWhatIsReadyInTheOrderOfAdding) {
    std::string ran;
    Pending load;
    const auto graph = std::make_shared<ConditionalProcess>();
    auto c = graph->AddSyncAction([&] { ran += 'c'; });
    auto b = graph->AddSyncAction([&] { ran += 'b'; });
    auto a = graph->AddSyncAction([&] { ran += 'a'; });
    auto slow = graph->AddAsyncAction(load.Action());
    auto off = graph->AddSyncAction([&] { ran += 'x'; });
    auto last = graph->AddSyncAction([&] { ran += 'z'; });
    // Added as c, b, a but chained the other way round, so only a is ready at the start. Naming a
    // twice must not make b wait for a second completion.
    c.AddRequirements({b});
    b.AddRequirements({a, a});
    off.AddRequirements({slow});
    last.AddRequirements({off});
    graph->Execute();
    EXPECT_EQ(ran, "abc");
    // The item is still waiting for the slow one. Disabling it skips its work but keeps its place
    // in the chain: once the slow one ends, z runs without x.
    graph->DisableItemForDebug(off);
    EXPECT_EQ(ran, "abc");
    load.Finish();
    EXPECT_EQ(ran, "abcz");
    EXPECT_EQ(graph->CurrentState(), State::Complete);
}

TEST(ConditionalProcess, ItemsThatRequireEachOtherWaitForTheKill) {
    int killed = 0;
    const auto graph = std::make_shared<ConditionalProcess>();
    auto a = graph->AddSyncAction([] {});
    auto b = graph->AddSyncAction([] {});
    a.AddRequirements({b});
    b.AddRequirements({a});
    for (auto& item : {a, b}) item.GetProcess()->OnKill.Add([&] { ++killed; });
    graph->Execute();
    // Neither item can become ready, so the graph stays in progress until it is killed. The kill
    // also reaches items that never started.
    EXPECT_EQ(graph->CurrentState(), State::InProgress);
    graph->KillIfIncomplete();
    EXPECT_EQ(killed, 2);
}

TEST(OldProcess, TypedHandlersHearFirstAndLateOnesAtOnce) {
    using Numbered = ResAsyncProcessOld<int>;
    std::string heard;
    Numbered::ResultHandler answer;
    const auto process = std::make_shared<Numbered>([&](Numbered::ResultHandler done) { answer = std::move(done); });
    process->Handle([&] { heard += "plain "; });
    process->Handle([&](const int& result) { heard += std::to_string(result) + " "; });
    process->OnProgress.Add([&](float progress) { heard += progress == 1 ? "full " : "part "; });
    process->Execute();
    process->Execute();
    answer(7);
    answer = nullptr;
    process->Handle([&](const int& result) { heard += "late " + std::to_string(result); });
    // The plain handler was added first but is called after the typed one, and the full progress
    // comes before both. A handler added after the end is called at once with the kept result.
    EXPECT_EQ(heard, "full 7 plain late 7");
    process->Abort();
    EXPECT_NO_THROW(process->Execute());
}

TEST(OldProcess, AbortedOnesStayEnded) {
    Base::Action<> answer;
    const auto process =
        std::make_shared<SimpleAsyncProcessOld>([&](Base::Action<> done) { answer = std::move(done); });
    const auto next = std::make_shared<SimpleAsyncProcessOld>(nullptr);
    // Ids are handed out one after another, so no other process may be created between these two.
    EXPECT_EQ(next->Id(), process->Id() + 1);
    process->DebugName = "x";
    EXPECT_EQ(process->Info(), "Process id=" + std::to_string(process->Id()) +
                                   " type=SimpleAsyncProcess isInProgress=False isDone=False isDestroyed=False name=x");
    process->Handle([] { FAIL() << "heard of an aborted process"; });
    process->Execute();
    process->Abort();
    // An answer after the abort is ignored: the handler stays silent, though the process counts as
    // done.
    answer();
    answer = nullptr;
    EXPECT_TRUE(process->IsDone());
    // This one was made without any work, which is reported only when it is executed.
    EXPECT_THROW(next->Execute(), Base::Error);
}

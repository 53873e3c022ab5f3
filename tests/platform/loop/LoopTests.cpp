/*
 * Runs frames by hand and checks what reaches the main thread in which of them: posted actions,
 * ends of worker jobs, log entries, pauses and time steps. What comes from a worker waits for the
 * next frame, so the tests look once before Frames and once after. An error thrown by an action
 * does not stop the others; it is collected until TakeFaults fetches it.
 */
#include "platform/SceneFixture.h"
#include "platform/loop/AsyncOperation.h"
#include "platform/loop/LogListener.h"
#include "platform/loop/Time.h"
#include "platform/loop/Workers.h"
#include "platform/scene/FieldCodecs.h"
#include <thread>

namespace Quillmont::Platform {
namespace {

class Listener final : public Component {
    COMPONENT(Listener)
public:
    std::string heard;
    float steps = 0;

private:
    void OnAwake() override { WantFrames(true); }
    void OnFrame() override { steps += Time::UnscaledStep(); }
    void OnPause(bool paused) override { heard += paused ? 'p' : 'r'; }
    void OnFocus(bool focused) override { heard += focused ? 'f' : 'l'; }
    // A question mark would mean that the component was told before the loop itself counted as
    // quitting.
    void OnQuit() override { heard += Loop::IsQuitting() ? 'q' : '?'; }
};
DECLARE_COMPONENT(Listener, Component) {}

class LoopTests : public SceneTest {
protected:
    Listener& listener = SceneObject::Create("listener").Add<Listener>();
};

TEST_F(LoopTests, PostedActionsRunOnceAFrameInTheirOrder) {
    std::string order;
    Loop::Post([&] {
        order += 'a';
        Loop::Post([&] { order += 'd'; }); // the queue is free while an action runs
    });
    // It stands between two others on purpose: 'b' must still come in the same frame.
    Loop::Post([] { throw Base::Error("broken"); });
    Loop::Post([&] { order += 'b'; });
    Frames(1);
    EXPECT_EQ(order, "ab");
    Frames(1);
    EXPECT_EQ(order, "abd");
    EXPECT_EQ(TakeFaults(), std::vector<std::string>{"broken (posted action)"});
}

TEST_F(LoopTests, WorkersReportOnTheMainThread) {
    int done = 0;
    std::atomic<int> worked = 0;
    for (int i = 0; i < 100; ++i) Loop::RunWorker([&] { ++worked; }, [&] { ++done; });
    // The jobs are over after this, but their ends wait for a frame, so done is still 0. Only the
    // main thread touches done, and a plain int will do; worked is raised by several threads and
    // has to be atomic.
    Workers::Finish();
    EXPECT_EQ(worked, 100);
    EXPECT_EQ(done, 0);
    Frames(1);
    EXPECT_EQ(done, 100);
}

TEST_F(LoopTests, WhatIsDroppedAtAResetMayStillPost) {
    bool ran = false;
    // A shared pointer calls its deleter even when it holds null. So as Reset drops the action
    // below, this posts another one in the middle of it, which must be accepted without ever
    // running.
    const auto post = [&ran](void*) { Loop::Post([&ran] { ran = true; }); };
    Loop::Post([last = std::shared_ptr<void>(nullptr, post)] {});
    Loop::Reset();
    Frames(1);
    EXPECT_FALSE(ran);
}

/// Otherwise the worker might free last what belongs to the main thread.
TEST_F(LoopTests, AWorkerLetsGoOfEverythingBeforeItsEndIsHeard) {
    struct Slow {
        std::atomic<bool>& gone;
        ~Slow() {
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            gone = true;
        }
    };
    std::atomic<bool> gone = false;
    bool heard = false;
    // The job's capture is the only owner of Slow, whose destructor takes 20 milliseconds. An end
    // reported before the job is destroyed would still find gone false.
    Loop::RunWorker([slow = std::shared_ptr<Slow>(new Slow{gone})] {},
                    [&] {
                        heard = true;
                        EXPECT_TRUE(gone);
                    });
    while (!heard) Frames(1);
}

TEST_F(LoopTests, TheLogIsHeardOnTheMainThread) {
    std::vector<std::string> heard;
    std::optional<LogListener> listener;
    listener.emplace([&](const Base::LogEntry& entry) {
        EXPECT_TRUE(Loop::IsMainThread());
        heard.push_back(entry.text);
        Base::Log::Info("heard " + entry.text); // does not come back
    });
    // Logged on the main thread, this entry is heard at once, before any frame; the worker's entry
    // below has to wait for one.
    Base::Log::Info("here");
    Workers::Run([] { Base::Log::Info("there"); });
    Workers::Finish();
    EXPECT_EQ(heard, std::vector<std::string>{"here"});
    Frames(1);
    EXPECT_EQ(heard, (std::vector<std::string>{"here", "there"}));
    Workers::Run([] { Base::Log::Info("too late"); });
    Workers::Finish();
    // The worker's entry is logged but not yet delivered, and it must not reach a listener that
    // has ended.
    listener.reset();
    Frames(1);
    EXPECT_EQ(heard.size(), 2u);
}

TEST_F(LoopTests, AFaultAtTheEndOfAnOperationLeavesTheOthersTheirTurn) {
    AsyncOperation operation;
    bool heard = false;
    operation.WhenDone([] { throw Base::Error("broken"); });
    operation.WhenDone([&heard] { heard = true; });
    operation.Finish();
    EXPECT_TRUE(heard);
    EXPECT_EQ(TakeFaults(), std::vector<std::string>{"broken (end of an operation)"});
}

TEST_F(LoopTests, OnlyTheStepAcrossAPauseIsCut) {
    Frames(2, 1.5f);
    EXPECT_FLOAT_EQ(listener.steps, 3);
    Loop::SetPaused(true);
    // The same state set twice is told once, so the text has a single 'p'.
    Loop::SetPaused(true);
    Loop::SetPaused(false);
    // The hour across the pause counts as 0.1 seconds, which gives 3 + 0.1. The step of 2 after it
    // counts in full and gives 5.1.
    Frames(1, 3600);
    EXPECT_FLOAT_EQ(listener.steps, 3.1f);
    Frames(1, 2);
    EXPECT_FLOAT_EQ(listener.steps, 5.1f);
    Loop::SetFocused(false);
    Loop::SetFocused(true);
    Loop::Quit();
    EXPECT_EQ(listener.heard, "prlfq");
}

TEST_F(LoopTests, ScaledTimeStandsStillAtScaleZero) {
    Time::SetScale(0);
    // A frame lasts 0.1 seconds here; the scaled clock gets 0.1 * 0 of it, the unscaled one all.
    Frames(1);
    EXPECT_EQ(Time::Step(), 0);
    EXPECT_EQ(Time::Now(), 0);
    EXPECT_FLOAT_EQ(Time::UnscaledStep(), 0.1f);
}

} // namespace
} // namespace Quillmont::Platform

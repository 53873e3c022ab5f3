/*
 * Runs small coroutines on a component and checks in which frame each of their steps falls. The
 * routines add letters to one shared string, and After plays some frames and takes the letters
 * away, so that each check sees only what is new. A '!' marks a place that must not be reached,
 * and Held adds its mark when a routine's locals are destroyed. Starting a routine runs it up to
 * its first wait at once, which is why After(0) can already have something to show.
 */
#include "platform/SceneFixture.h"
#include "platform/loop/AsyncOperation.h"
#include "platform/loop/RoutineRunner.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {
namespace {

class Host : public Component {
    COMPONENT(Host)
};
DECLARE_COMPONENT(Host, Component) {}

std::string trace;

Routine Mark(char mark) {
    trace += mark;
    co_return;
}
Routine MarkLater(char mark) {
    co_await NextFrame{};
    trace += mark;
}
Routine Frameworks() {
    trace += 'a';
    co_await NextFrame{};
    trace += 'b';
    co_await Wait{0};
    trace += 'c';
    co_await Mark('d');
    co_await MarkLater('e');
    trace += 'f';
}
Routine EndsOfFrames() {
    for (;;) {
        co_await EndOfFrame{};
        trace += 'x';
    }
}
Routine Timed(bool real) {
    if (real) co_await WaitReal{0.45f};
    else co_await Wait{0.45f};
    trace += real ? 'r' : 's';
}
// The operation is taken by value, so the routine keeps it alive while waiting. The flag is only
// referred to and has to outlive the routine.
Routine WaitFor(std::shared_ptr<AsyncOperation> operation, const bool& flag) {
    co_await operation;
    trace += 'o';
    co_await WaitUntil{[&flag] { return flag; }};
    trace += 'u';
}
Routine Broken() {
    co_await NextFrame{};
    throw Base::Error("broken inside");
}
Routine Catches() {
    try {
        co_await Broken();
    } catch (const Base::Error&) {
        trace += 'k';
    }
    co_await Broken();
    trace += '!';
}

class RoutineTests : public SceneTest {
protected:
    RoutineTests() { trace.clear(); }
    // No routine may be left over when a test ends, even those written as endless loops.
    ~RoutineTests() override { EXPECT_EQ(RoutineRunner::Count(), 0); }
    SceneObject& object = SceneObject::Create("host");
    Host& host = object.Add<Host>();
    std::string After(int frames) {
        Frames(frames);
        return std::exchange(trace, {});
    }
};

TEST_F(RoutineTests, StepsFallIntoTheirFrames) {
    // 'a' comes with the start itself. A wait of 0 seconds still costs a frame, so 'c' comes after
    // 'b'. Mark does not wait, so 'd' shares the frame of 'c'; and the outer routine goes on in
    // the frame in which the inner one ends, which joins 'f' to 'e'.
    host.StartRoutine(Frameworks());
    EXPECT_EQ(After(0), "a");
    EXPECT_EQ(After(1), "b");
    EXPECT_EQ(After(1), "cd");
    EXPECT_EQ(After(1), "ef");
}

TEST_F(RoutineTests, EndOfFrameComesOnceAFrame) {
    host.StartRoutine(EndsOfFrames());
    EXPECT_EQ(After(3), "xxx");
    object.SetActive(false);
    EXPECT_EQ(After(1), "");
}

TEST_F(RoutineTests, SecondsFollowTheirClock) {
    Time::SetScale(0);
    host.StartRoutine(Timed(false));
    host.StartRoutine(Timed(true));
    // Four frames make 0.4 seconds, short of 0.45, and the fifth makes 0.5. The scaled clock
    // stands still meanwhile.
    EXPECT_EQ(After(4), "");
    EXPECT_EQ(After(1), "r");
    // Each frame now counts 0.2 scaled seconds: 0.4 after two is too little, 0.6 after three is
    // enough.
    Time::SetScale(2);
    EXPECT_EQ(After(2), "");
    EXPECT_EQ(After(1), "s");
}

TEST_F(RoutineTests, WaitsForOperationsAndConditions) {
    auto operation = std::make_shared<AsyncOperation>();
    bool flag = false;
    host.StartRoutine(WaitFor(operation, flag));
    EXPECT_EQ(After(2), "");
    operation->Finish();
    EXPECT_EQ(After(2), "o");
    flag = true;
    EXPECT_EQ(After(1), "u");
}

TEST_F(RoutineTests, ErrorsOfNestedOnesReachTheOuterOne) {
    host.StartRoutine(Catches());
    // The first frame brings the error that is caught, hence 'k'. The second brings one that
    // nobody catches, which ends the routine and is reported with the object's name. The third
    // shows that no '!' follows.
    EXPECT_EQ(After(3), "k");
    EXPECT_EQ(TakeFaults(), std::vector<std::string>{"broken inside (routine of host)"});
}

struct Held {
    char mark = '~';
    ~Held() { trace += mark; }
};
Routine StopsItself(Host& host, RoutineHandle& own) {
    const Held held;
    // The handle is assigned only after StartRoutine has returned, and that call runs the routine
    // up to here. So it must not be read before this wait.
    co_await NextFrame{};
    host.StopRoutine(own);
    // Still runs, as a stop from inside takes hold only at the next wait. The inner routine then
    // adds no 'n', and the local is destroyed.
    trace += 'i';
    co_await MarkLater('n');
    trace += '!';
}
Routine DestroysItsObject(Host& host) {
    const Held held;
    co_await NextFrame{};
    host.Owner().Destroy();
    trace += 'd';
    co_await NextFrame{};
    trace += '!';
}
Routine StopsItselfByItsCondition(Host& host, RoutineHandle& own) {
    const Held held;
    co_await WaitUntil{[&host, &own] {
        host.StopRoutine(own);
        trace += 'c';
        // True would let the routine go on, but the stop made just before outweighs it.
        return true;
    }};
    trace += '!';
}

TEST_F(RoutineTests, StoppedFromInsideItEndsAtItsNextWait) {
    RoutineHandle own = host.StartRoutine(StopsItself(host, own));
    EXPECT_TRUE(RoutineRunner::IsRunning(own));
    EXPECT_EQ(After(3), "i~");
    // This routine has ended already, and stopping it once more must change nothing.
    host.StopRoutine(own);
    own = host.StartRoutine(StopsItselfByItsCondition(host, own));
    EXPECT_EQ(After(3), "c~");
    // Has to come last, because it destroys the object on which the other routines are started.
    host.StartRoutine(DestroysItsObject(host));
    EXPECT_EQ(After(3), "d~");
}

Routine Holds(char mark) {
    const Held held{mark};
    co_await NextFrame{};
}
Routine HoldsWhatAnInnerOneUses() {
    const Held held{'o'};
    co_await Holds('i');
}

TEST_F(RoutineTests, InnerOnesEndBeforeWhatTheyUse) {
    // Stopped from outside, a waiting routine is destroyed at once, without a frame. The inner one
    // goes first, since it may still refer to locals of the outer one.
    host.StopRoutine(host.StartRoutine(HoldsWhatAnInnerOneUses()));
    EXPECT_EQ(After(0), "io");
}

TEST_F(RoutineTests, NothingRunsOnWhatIsInactiveOrDestroyed) {
    object.SetActive(false);
    EXPECT_FALSE(host.StartRoutine(MarkLater('m')));
    object.SetActive(true);
    host.Destroy();
    // No frame has passed since the component was destroyed, so it can still be asked. Like the
    // inactive one it gives back an empty handle and reports a fault, two in all.
    EXPECT_FALSE(host.StartRoutine(MarkLater('m')));
    EXPECT_EQ(After(3), "");
    EXPECT_EQ(TakeFaults().size(), 2u);
}

} // namespace
} // namespace Quillmont::Platform

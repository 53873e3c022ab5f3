/*
 * Runs a state machine through its transitions while states and machine append every step to one
 * shared string, so that the order of calls can be compared as text. A state can hold back its
 * preparation or throw on entry, which lets the tests look at a transition that is still open or
 * has failed.
 */
#include "base/Error.h"
#include "core/CoreFixture.h"
#include "core/states/StateMachine.h"

using namespace Quillmont;
using namespace Quillmont::Core;

namespace {

class State : public BaseState {
public:
    State(std::string type, std::string& calls) : BaseState(std::move(type)), _calls(calls) {}
    void PrepareToEnter(Base::Action<> onDone) override {
        Note("+prepare");
        // Keeping the callback leaves the transition open until the test calls it.
        if (waits) ready = std::move(onDone);
        else onDone();
    }
    void PrepareToExit() override { Note("-prepare"); }
    void PerformEnter() override {
        if (breaks) throw Base::Error("no floor");
        Note("+enter");
    }
    void PerformExit() override { Note("-exit"); }

    bool waits = false, breaks = false;
    Base::Action<> ready;

protected:
    void Note(const std::string& what) { _calls += Type() + what + " "; }

private:
    std::string& _calls;
};

class LivelyState final : public State, public IUpdateHandler {
public:
    using State::State;
    void Update() override { Note("!"); }
};

class Machine final : public BaseStateMachine {
public:
    explicit Machine(std::string& calls) : BaseStateMachine("Test"), _calls(calls) {}

private:
    void OnSetState(const StateRef& previous, const StateRef& next) override {
        _calls += previous->Type() + ">" + next->Type() + " ";
    }
    std::string& _calls;
};

// Gives an empty text when nothing was thrown, so a missing error fails the comparison.
std::string ErrorOf(const std::function<void()>& body) {
    try {
        body();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

} // namespace

class StateMachineTest : public CoreTest {
protected:
    // Empties the string but keeps the object, to which the states and the machine hold
    // references. For the same reason it is declared before them.
    std::string TakeCalls() { return std::exchange(calls, {}); }
    std::string calls;
    std::shared_ptr<State> idle = std::make_shared<State>("idle", calls);
    std::shared_ptr<State> live = std::make_shared<LivelyState>("live", calls);
    Machine machine{calls};
};

TEST_F(StateMachineTest, SwitchesInOrderAndHandsOnFrames) {
    EXPECT_EQ(ErrorOf([&] { machine.SwitchToEmptyState(); }), "Target state must differ from current state! (Empty)");
    machine.SwitchToState(idle, [&] { calls += "done"; });
    EXPECT_EQ(TakeCalls(), "idle+prepare idle+enter Empty>idle done");
    // Activating twice must count once: the frame below gives a single update, and one Deactivate
    // ends them.
    machine.Activate();
    machine.Activate();

    live->waits = true;
    machine.SwitchToState(live);
    // The transition waits for live, so a further switch is refused and the error names both its
    // ends.
    EXPECT_EQ(ErrorOf([&] { machine.SwitchToEmptyState(); }),
              "Another state transition in progress! (idle) -> (live) Tried to reach Empty");
    Frames(1);
    EXPECT_EQ(TakeCalls(), "idle-prepare live+prepare ");
    live->ready();
    // A second call of the same callback must not repeat the steps: each appears once in the text
    // below.
    live->ready();
    Frames(1);
    EXPECT_EQ(TakeCalls(), "idle-exit live+enter idle>live live! ");
    machine.Deactivate();
    Frames(1);
    EXPECT_EQ(TakeCalls(), "");
}

TEST_F(StateMachineTest, NamesTheStepThatFailedAndStaysInTheTransition) {
    idle->breaks = true;
    EXPECT_TRUE(ErrorOf([&] {
                    machine.SwitchToState(idle);
                }).starts_with("State(idle).Enter failed due error: msg=no floor, stack="));
    // The error came before the new state was set, so the empty state is still current. The
    // transition is not closed either, and the next switch is refused.
    EXPECT_EQ(machine.CurrentState(), BaseStateMachine::EMPTY_STATE());
    EXPECT_TRUE(ErrorOf([&] { machine.SwitchToState(live); }).starts_with("Another state transition in progress!"));
}

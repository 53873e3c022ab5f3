/*
 * Takes a machine from state to state and hands the frames to the current one. SwitchToState lets
 * the old state prepare its exit and the target its entry; once the target calls back,
 * FinishTransition exits the one, enters the other and opens the machine for the next switch.
 * Until then the old state stays current and keeps getting frames. Exceptions from a step are
 * raised anew with the state's type and the step's name.
 */
#include "core/states/StateMachine.h"
#include "base/Error.h"
#include "base/Text.h"

namespace Quillmont::Core {
namespace {

/// Inside a catch block: raises what was caught anew, under the name of the step that failed.
[[noreturn]] void RaiseStepError(const BaseState& state, const char* step) {
    // Throwing again is how the type of the caught exception is found; outside a catch block it
    // would terminate the program. What is no std::exception passes unchanged.
    try {
        throw;
    } catch (const std::exception& error) {
        const auto* own = dynamic_cast<const Base::Error*>(&error);
        throw Base::Error(Base::Format("State({0}).{1} failed due error: msg={2}, stack={3} stackEnd", state.Type(),
                                       step, error.what(), own ? own->StackTrace() : std::string()));
    }
}

void RunStep(BaseState& state, const char* name, void (BaseState::*step)()) {
    try {
        (state.*step)();
    } catch (...) {
        RaiseStepError(state, name);
    }
}

} // namespace

const BaseStateMachine::StateRef& BaseStateMachine::EMPTY_STATE() {
    static const StateRef state = std::make_shared<EmptyState>();
    return state;
}

void BaseStateMachine::Activate() {
    if (!std::exchange(_isActive, true)) Juggler::AddUpdateHandler(*this);
}

void BaseStateMachine::Deactivate() {
    if (std::exchange(_isActive, false)) Juggler::RemoveUpdateHandler(*this);
}

void BaseStateMachine::Update() {
    // Update may switch states and so drop the last reference to the one that is running.
    const StateRef keep = _currentState;
    if (_currentUpdatableState) _currentUpdatableState->Update();
}

void BaseStateMachine::SwitchToState(StateRef targetState, Base::Action<> onDone) {
    if (!targetState) throw Base::Error("Target state cant be null!");
    if (targetState == _currentState)
        throw Base::Error("Target state must differ from current state! (" + _currentState->Type() + ")");
    if (_transitionTargetState)
        throw Base::Error(Base::Format("Another state transition in progress! ({0}) -> ({1}) Tried to reach {2}",
                                       _currentState->Type(), _transitionTargetState->Type(), targetState->Type()));

    _transitionTargetState = targetState;
    RunStep(*_currentState, "PrepareToExit", &BaseState::PrepareToExit);
    const auto finishFailed = std::make_shared<bool>(false);
    try {
        // A state may keep this callback, so the callback must not keep the state.
        targetState->PrepareToEnter(Base::Bind(this, [this, transition = ++_transitionCount, onDone, finishFailed] {
            // Drops late and repeated calls: the callback of transition 1 does nothing once
            // transition 2 runs or no target is set.
            if (!_transitionTargetState || transition != _transitionCount) return;
            *finishFailed = true;
            FinishTransition(onDone);
            *finishFailed = false;
        }));
    } catch (...) {
        // When the target calls back at once, errors of Exit and Enter come through here too,
        // already named by RunStep.
        if (*finishFailed) throw; // not the fault of the preparation
        RaiseStepError(*targetState, "PrepareToEnter");
    }
}

void BaseStateMachine::FinishTransition(const Base::Action<>& onDone) {
    const StateRef previous = _currentState, target = _transitionTargetState;
    RunStep(*previous, "Exit", &BaseState::PerformExit);
    RunStep(*target, "Enter", &BaseState::PerformEnter);
    _currentState = target;
    _currentUpdatableState = dynamic_cast<IUpdateHandler*>(target.get());
    OnSetState(previous, target);
    // Cleared before onDone, which may therefore start the next switch; OnSetState may not.
    _transitionTargetState = nullptr;
    onDone();
}

} // namespace Quillmont::Core

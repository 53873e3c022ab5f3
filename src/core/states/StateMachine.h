#pragma once
#include "core/scheduler/Juggler.h"
#include <memory>
#include <string>

namespace Quillmont::Core {

/// A state that is an IUpdateHandler too gets the frames while it is the current state of an active machine.
class BaseState {
public:
    virtual ~BaseState() = default;
    const std::string& Type() const { return _type; }

    /// Gets the state ready; it is entered when it calls `onDone`, at once or later.
    virtual void PrepareToEnter(Base::Action<> onDone) { onDone(); }
    virtual void PrepareToExit() {}
    virtual void PerformEnter() = 0;
    virtual void PerformExit() = 0;

protected:
    explicit BaseState(std::string type) : _type(std::move(type)) {}

private:
    std::string _type;
};

class EmptyState final : public BaseState {
public:
    static constexpr const char* TYPE = "Empty";
    EmptyState() : BaseState(TYPE) {}
    void PerformEnter() override {}
    void PerformExit() override {}
};

/// For who tells others of a change.
struct StateChangeData {
    std::shared_ptr<BaseState> PreviousState, NextState;
};

/// One current state, one transition at a time. A new machine is in the empty state. A transition that fails stays
/// open, and every later one is refused.
class BaseStateMachine : public IUpdateHandler, public Base::Trackable {
public:
    using StateRef = std::shared_ptr<BaseState>;

    static const StateRef& EMPTY_STATE();

    const StateRef& CurrentState() const { return _currentState; }

    /// Only an active machine hands on the frames.
    void Activate();
    void Deactivate();
    void Update() override;

    void SwitchToState(StateRef targetState, Base::Action<> onDone = nullptr);
    void SwitchToEmptyState(Base::Action<> onDone = nullptr) { SwitchToState(EMPTY_STATE(), std::move(onDone)); }

protected:
    explicit BaseStateMachine(std::string name) : _name(std::move(name)) {}
    ~BaseStateMachine() = default;

    const std::string& Name() const { return _name; }
    virtual void OnSetState([[maybe_unused]] const StateRef& previousState, [[maybe_unused]] const StateRef& newState) {
    }

private:
    void FinishTransition(const Base::Action<>& onDone);

    std::string _name;
    StateRef _currentState = EMPTY_STATE();
    IUpdateHandler* _currentUpdatableState = nullptr;
    bool _isActive = false;
    StateRef _transitionTargetState;
    int _transitionCount = 0;
};

} // namespace Quillmont::Core

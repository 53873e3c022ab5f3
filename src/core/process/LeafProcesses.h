#pragma once
#include "core/process/Process.h"
#include "platform/loop/AsyncOperation.h"
#include "platform/loop/Routine.h"
#include "platform/tween/Tween.h"
#include <functional>

namespace Quillmont::Core {

using AsyncAction = Base::Action<Base::Action<>>; ///< gets a completion callback, to be called once when it is done

class EmptyProcess final : public Process {
protected:
    void PerformExecute() override { SetComplete(); }
    void PerformCleanup() override {}
};

class ActionProcess final : public Process {
public:
    explicit ActionProcess(Base::Action<> action) : _action(std::move(action)) {}

protected:
    void PerformExecute() override;
    void PerformCleanup() override { _action = nullptr; }

private:
    Base::Action<> _action;
};

/// A kill does not stop the action; its late report is ignored.
class AsyncActionProcess final : public Process {
public:
    explicit AsyncActionProcess(AsyncAction asyncAction) : _asyncAction(std::move(asyncAction)) {}

protected:
    void PerformExecute() override;
    void PerformCleanup() override { _asyncAction = nullptr; }

private:
    AsyncAction _asyncAction;
};

/// Makes its inner process when it is executed, and follows it.
class LazyProcess final : public Process {
public:
    using CreationMethod = std::function<std::shared_ptr<Process>()>;
    explicit LazyProcess(CreationMethod innerProcessCreationMethod)
        : _innerProcessCreationMethod(std::move(innerProcessCreationMethod)) {}

protected:
    void PerformExecute() override;
    void PerformCleanup() override;
    void PerformProgressionAbort() override;
    float PerformGetInProgressRatio() override { return _innerProcess ? _innerProcess->GetProgress() : 0; }
    std::vector<std::string> EnumerateDebugInfoExtraTextLines() const override;

private:
    CreationMethod _innerProcessCreationMethod;
    std::shared_ptr<Process> _innerProcess;
};

/// A kill lets the operation run on and forgets it.
class AsyncOperationProcess final : public Process {
public:
    using Operation = std::shared_ptr<Platform::AsyncOperation>;
    explicit AsyncOperationProcess(std::function<Operation()> asyncOperationCreationMethod)
        : _asyncOperationCreationMethod(std::move(asyncOperationCreationMethod)) {}

    /// The one made by the last execution; stays readable when the process has ended.
    const Operation& AsyncOperation() const { return _asyncOperation; }

protected:
    void PerformExecute() override;
    void PerformCleanup() override { _asyncOperationCreationMethod = nullptr; }
    float PerformGetInProgressRatio() override { return _asyncOperation ? _asyncOperation->Progress() : 0; }

private:
    std::function<Operation()> _asyncOperationCreationMethod;
    Operation _asyncOperation;
};

/// Runs a routine on the scheduler and completes when that has run to its end.
class RoutineProcess final : public Process {
public:
    using RoutineMethod = std::function<Platform::Routine()>;
    explicit RoutineProcess(RoutineMethod routineMethod) : _routineMethod(std::move(routineMethod)) {}

protected:
    void PerformExecute() override;
    void PerformCleanup() override;
    void PerformProgressionAbort() override;

private:
    static Platform::Routine WrapperRoutine(std::shared_ptr<RoutineProcess> process, RoutineMethod method);

    RoutineMethod _routineMethod;
    Platform::RoutineHandle _startedRoutine;
};

/// Holds a tween sequence back until it is executed.
class SequenceProcess final : public Process {
public:
    explicit SequenceProcess(Platform::Sequence sequence);

protected:
    void PerformExecute() override;
    void PerformCleanup() override { _sequence = {}; }
    void PerformProgressionAbort() override { _sequence.Kill(); }

private:
    Platform::Sequence _sequence;
};

} // namespace Quillmont::Core

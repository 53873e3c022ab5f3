#include "core/process/LeafProcesses.h"
#include "core/scheduler/Juggler.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Core {

void AsyncOperationProcess::PerformExecute() {
    const auto create = std::exchange(_asyncOperationCreationMethod, nullptr); // which may end this process
    _asyncOperation = create();
    _asyncOperation->WhenDone(Completion());
}

void RoutineProcess::PerformExecute() {
    const auto self = std::static_pointer_cast<RoutineProcess>(shared_from_this());
    const Platform::RoutineHandle started =
        Juggler::StartRoutine(WrapperRoutine(self, std::exchange(_routineMethod, nullptr)));
    if (CurrentState() == State::InProgress) _startedRoutine = started;
    else if (CurrentState() == State::Aborted) Juggler::StopRoutine(started);
}

/// The method lives as long as its routine, which may use what it has captured.
Platform::Routine RoutineProcess::WrapperRoutine(std::shared_ptr<RoutineProcess> process, RoutineMethod method) {
    bool isSound = false;
    try {
        co_await method();
        isSound = true;
    } catch (...) {
        Platform::Loop::LogFault("routine of a process");
    }
    if (isSound) process->SetComplete();
    else process->Fail();
}

void RoutineProcess::PerformCleanup() {
    _startedRoutine = {};
    _routineMethod = nullptr;
}

void RoutineProcess::PerformProgressionAbort() { Juggler::StopRoutine(_startedRoutine); }

} // namespace Quillmont::Core

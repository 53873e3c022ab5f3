#include "core/process/LeafProcesses.h"
#include "core/scheduler/Juggler.h"

namespace Quillmont::Core {

void AsyncOperationProcess::PerformExecute() {
    _asyncOperation = _asyncOperationCreationMethod();
    _asyncOperation->WhenDone(Completion());
}

void RoutineProcess::PerformExecute() {
    const auto self = std::static_pointer_cast<RoutineProcess>(shared_from_this());
    const Platform::RoutineHandle started = Juggler::StartRoutine(WrapperRoutine(self));
    if (CurrentState() == State::InProgress) _startedRoutine = started;
    else if (CurrentState() == State::Aborted) Juggler::StopRoutine(started);
}

Platform::Routine RoutineProcess::WrapperRoutine(std::shared_ptr<RoutineProcess> process) {
    co_await process->_routineMethod();
    process->SetComplete();
}

void RoutineProcess::PerformCleanup() {
    _startedRoutine = {};
    _routineMethod = nullptr;
}

void RoutineProcess::PerformProgressionAbort() { Juggler::StopRoutine(_startedRoutine); }

} // namespace Quillmont::Core

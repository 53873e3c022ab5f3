#include "core/process/LeafProcesses.h"

namespace Quillmont::Core {

void ActionProcess::PerformExecute() {
    _action();
    SetComplete();
}

void AsyncActionProcess::PerformExecute() { _asyncAction(Completion()); }

void LazyProcess::PerformExecute() {
    const std::shared_ptr<Process> inner = std::exchange(_innerProcessCreationMethod, nullptr)();
    if (CurrentState() != State::InProgress) return; // whoever made it had second thoughts
    _innerProcess = inner;
    if (ExecuteInner(*inner, Completion()) == State::Complete) SetComplete();
}

void LazyProcess::PerformCleanup() {
    _innerProcessCreationMethod = nullptr;
    _innerProcess = nullptr;
}

void LazyProcess::PerformProgressionAbort() {
    if (_innerProcess) _innerProcess->KillIfIncomplete();
}

std::vector<std::string> LazyProcess::EnumerateDebugInfoExtraTextLines() const {
    return _innerProcess ? _innerProcess->EnumerateDebugInfoTextLines() : std::vector<std::string>();
}

} // namespace Quillmont::Core

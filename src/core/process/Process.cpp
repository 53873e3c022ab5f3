/*
 * Drives asynchronous work from Standby through InProgress to Complete or Aborted. Execute runs
 * the work and, if it is still going afterwards, stores the callback and enters the process in a
 * shared set of weak references. SetComplete and KillIfIncomplete take it out again, tell whoever
 * waits and then drop what the process holds. ExecuteInner ties a nested process to its holder, so
 * that a failure travels outwards through the kill handlers.
 */
#include "core/process/Process.h"
#include "base/Text.h"
#include "core/process/RunningProcesses.h"
#include "platform/loop/Loop.h"
#include <set>

namespace Quillmont::Core {
namespace {

using Processes = std::set<std::weak_ptr<Process>, std::owner_less<>>;

Processes& Running() {
    // Allocated and never deleted, so processes that end during static destruction can still reach
    // it.
    static auto* running = new Processes;
    return *running;
}

const char* Name(Process::State state) {
    switch (state) {
    case Process::State::Standby:
        return "Standby";
    case Process::State::InProgress:
        return "InProgress";
    case Process::State::Complete:
        return "Complete";
    case Process::State::Aborted:
        return "Aborted";
    }
    return "";
}

/// A process that ends tells it and lets go of everything, whatever fails meanwhile: else its own parts would hold it
/// for ever.
template<class Tell, class LetGo>
void TellAndLetGo(Tell tell, LetGo letGo) {
    try {
        tell();
    } catch (...) {
        letGo();
        throw;
    }
    letGo();
}

} // namespace

void RunningProcesses::KillAll() {
    // Killing one process may end or start others, so each round takes the first entry afresh
    // instead of iterating.
    while (!Running().empty())
        if (const auto process = Running().extract(Running().begin()).value().lock()) process->KillIfIncomplete();
}

void Process::Execute(Base::Action<> onDone) {
    // The work may drop the last outside reference to this process before the call returns.
    const auto keep = shared_from_this();
    _state = State::InProgress;
    PerformExecute();
    if (_state == State::InProgress) {
        // Stored only now: a SetComplete from inside PerformExecute must leave the callback to the
        // branch below.
        _onDone = std::move(onDone);
        std::erase_if(Running(), [](const auto& process) { return process.expired(); });
        Running().insert(weak_from_this());
    } else if (_state == State::Complete && !skipExecutionCallbackIfCompletedInstantly) {
        onDone();
    }
}

void Process::SetComplete() {
    if (_state == State::Aborted) return;
    const auto keep = shared_from_this();
    _state = State::Complete;
    Running().erase(weak_from_this());
    // Taken first: work that reports twice, the second time from inside this callback, is heard once.
    TellAndLetGo(std::exchange(_onDone, nullptr), [this] {
        PerformCleanup();
        OnKill.Clear();
    });
}

Base::Action<> Process::Completion() {
    return [self = shared_from_this()] { self->SetComplete(); };
}

void Process::Fail() {
    _hasFailed = true;
    KillIfIncomplete();
}

Process::State Process::ExecuteInner(Process& inner, Base::Action<> onLateDone) {
    if (inner._state == State::Complete || inner._state == State::Aborted) return inner._state;
    // An instant end is told by the return value, so onLateDone must not hear of it as well.
    inner.skipExecutionCallbackIfCompletedInstantly = true;
    inner.OnKill.Add([self = shared_from_this(), &inner] {
        // A plain kill of the inner process is not passed on here; only a failure ends the holder
        // too.
        if (inner._hasFailed) self->Fail();
    });
    if (!Platform::Loop::Guard("step of a process", [&] { inner.Execute(std::move(onLateDone)); })) inner.Fail();
    return inner._state;
}

void Process::KillIfIncomplete() {
    if (_state == State::Complete || _state == State::Aborted) return;
    const auto keep = shared_from_this();
    // The state changes before anyone is told, so a kill from inside a handler returns at once. A
    // process still in Standby skips the abort but raises OnKill.
    const bool wasRunning = std::exchange(_state, State::Aborted) == State::InProgress;
    Running().erase(weak_from_this());
    const auto tell = [this, wasRunning] {
        if (wasRunning) PerformProgressionAbort();
        OnKill.Raise();
    };
    TellAndLetGo(tell, [this] {
        PerformCleanup();
        _onDone = nullptr;
        OnKill.Clear();
    });
}

float Process::GetProgress() {
    switch (_state) {
    case State::Standby:
        return 0;
    case State::InProgress:
        return _lastProgress = PerformGetInProgressRatio();
    case State::Complete:
        return 1;
    case State::Aborted:
        // Asked at 0.4 and killed at 0.7 without another question, it goes on answering 0.4.
        return _lastProgress;
    }
    return 0;
}

std::string Process::GetDebugInfo() const { return Base::Join(EnumerateDebugInfoTextLines(), "\n"); }

std::vector<std::string> Process::EnumerateDebugInfoTextLines() const {
    std::vector<std::string> lines{Base::Format("{0} > Process \"{1}\"", Name(_state), _title)};
    for (const std::string& line : EnumerateDebugInfoExtraTextLines()) lines.push_back("    " + line);
    return lines;
}

} // namespace Quillmont::Core

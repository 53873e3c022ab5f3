#pragma once
#include "base/Event.h"
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Core {

/// A unit of asynchronous work: started once with Execute, ended by its own SetComplete, at once or later, or from
/// outside by KillIfIncomplete. Either its completion callback runs or its OnKill handlers do, never both. One that is
/// part of another and fails ends that one too: it is logged, and whoever waits hears of a kill.
///
/// Make processes with std::make_shared. Whoever may still call a process holds it; a finished one holds nobody.
class Process : public std::enable_shared_from_this<Process> {
public:
    enum class State : std::int32_t { Standby = 0, InProgress = 1, Complete = 2, Aborted = 3 };

    Process(const Process&) = delete;
    Process& operator=(const Process&) = delete;
    virtual ~Process() = default;

    /// `onDone` runs inside the call when the work is done by then, else when it completes; never after a kill.
    void Execute(Base::Action<> onDone = nullptr);
    void KillIfIncomplete();

    State CurrentState() const { return _state; }
    /// 0 to 1; a killed process keeps the share it had when it was last asked.
    float GetProgress();

    std::string GetDebugInfo() const;
    std::vector<std::string> EnumerateDebugInfoTextLines() const;

    Base::Event<> OnKill;
    /// Set by those who look at the state after Execute instead.
    bool skipExecutionCallbackIfCompletedInstantly = false;

protected:
    Process() = default;

    /// Does nothing to a killed process, so that work which cannot be cancelled may still report.
    void SetComplete();
    /// SetComplete as a callback that keeps the process alive.
    Base::Action<> Completion();
    /// Ends it as killed, with all that it is part of. For work that found out late that it cannot go on.
    void Fail();
    /// How a process runs one that it holds: `onLateDone` is called only if that completes after this call, and one
    /// that has ended before is not run again. The answer is its state.
    State ExecuteInner(Process& inner, Base::Action<> onLateDone);

    virtual void PerformExecute() = 0;
    /// Lets go of everything the process holds. Runs once at the end of SetComplete and of KillIfIncomplete.
    virtual void PerformCleanup() = 0;
    /// Stops the running work; only for a process that was started.
    virtual void PerformProgressionAbort() {}
    virtual float PerformGetInProgressRatio() { return 0; }
    virtual std::vector<std::string> EnumerateDebugInfoExtraTextLines() const { return {}; }

private:
    State _state = State::Standby;
    bool _hasFailed = false;
    std::string _title;
    float _lastProgress = 0;
    Base::Action<> _onDone;
};

} // namespace Quillmont::Core

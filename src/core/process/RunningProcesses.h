#pragma once

namespace Quillmont::Core {

/// A process that waits for something lives until that comes, whoever began it. Whoever has this as its first member
/// takes all of them along when it goes.
class RunningProcesses final {
public:
    RunningProcesses() = default;
    RunningProcesses(const RunningProcesses&) = delete;
    RunningProcesses& operator=(const RunningProcesses&) = delete;
    ~RunningProcesses() { KillAll(); }

    static void KillAll();
};

} // namespace Quillmont::Core

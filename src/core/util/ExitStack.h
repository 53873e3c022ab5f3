#pragma once
#include "base/Callback.h"
#include <vector>

namespace Quillmont::Core {

/// Runs what was added to it when its scope ends, last added first. Equal actions are kept once.
class ExitStack {
public:
    ExitStack() = default;
    ExitStack(const ExitStack&) = delete;
    ExitStack& operator=(const ExitStack&) = delete;
    ~ExitStack();

    void Add(Base::Action<> action);
    void Remove(const Base::Action<>& action);
    /// Runs and empties the list now; an error stops the run and reaches the caller.
    void Dispose();

private:
    std::vector<Base::Action<>> _actions;
};

} // namespace Quillmont::Core

/*
 * Collects callbacks, refusing one equal to a callback already held, and runs them when Dispose is
 * called or the object is destroyed. Add and Remove share one search by equality. Dispose drains
 * the list, so a second call runs nothing unless something was added in between.
 */
#pragma once
#include "base/Callback.h"
#include "platform/loop/Loop.h"
#include <algorithm>
#include <vector>

namespace Quillmont::Core {

/// Actions for the end of a scope, however it is left: the last one added runs first.
class ExitStack {
public:
    using Action = Base::Action<>;

    ExitStack() = default;
    // A copy would run the same actions a second time.
    ExitStack(const ExitStack&) = delete;
    ExitStack& operator=(const ExitStack&) = delete;
    ~ExitStack() {
        Platform::Loop::Guard("exit action", [this] { Dispose(); });
    }

    /// Once each.
    void Add(Action action) {
        if (Find(action) == _actions.end()) _actions.push_back(std::move(action));
    }
    void Remove(const Action& action) {
        if (const auto found = Find(action); found != _actions.end()) _actions.erase(found);
    }
    void Dispose() {
        while (!_actions.empty()) {
            // Taken off the list before it runs, so the action may itself call Add or Remove; one
            // added meanwhile is at the back and runs next.
            const Action action = std::move(_actions.back());
            _actions.pop_back();
            if (action) action();
        }
    }

private:
    std::vector<Action>::iterator Find(const Action& action) {
        return std::ranges::find_if(_actions, [&](const Action& other) { return other == action; });
    }

    std::vector<Action> _actions;
};

} // namespace Quillmont::Core

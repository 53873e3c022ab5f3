/*
 * Runs the stored actions in reverse order of adding, at the latest from the destructor.
 */
#include "core/util/ExitStack.h"
#include "platform/loop/Loop.h"
#include <algorithm>

namespace Quillmont::Core {

ExitStack::~ExitStack() {
    Platform::Loop::Guard("end of a scope", [this] { Dispose(); });
}

void ExitStack::Add(Base::Action<> action) {
    if (std::ranges::find(_actions, action) == _actions.end()) _actions.push_back(std::move(action));
}

void ExitStack::Remove(const Base::Action<>& action) {
    const auto found = std::ranges::find(_actions, action);
    if (found != _actions.end()) _actions.erase(found);
}

void ExitStack::Dispose() {
    // The member is emptied before the first action runs, so an action that calls Add or Remove
    // doesn't disturb the vector being walked.
    const std::vector<Base::Action<>> actions = std::exchange(_actions, {});
    for (auto at = actions.rbegin(); at != actions.rend(); ++at) (*at)();
}

} // namespace Quillmont::Core

#include "core/process/ParallelProcess.h"
#include "base/Error.h"

namespace Quillmont::Core {

void ParallelProcess::SetMaxActiveItemCount(int maxActiveItemCount) {
    if (maxActiveItemCount < 1) throw Base::Error("invalid maxActiveItemCount!");
    _maxActiveItemCount = maxActiveItemCount;
}

void ParallelProcess::RunItems() {
    // Starting one item may complete another, which runs this pass inside itself; the state tells when to stop.
    while (CurrentState() == State::InProgress && _nextItemToExecIndex < _items.size()) {
        if (_activeItemCount >= _maxActiveItemCount) return;
        const NodeRef item = _items[_nextItemToExecIndex++];
        ++_activeItemCount;
        const State state = ExecuteItem(item);
        if (state != State::InProgress) --_activeItemCount;
        if (state == State::Aborted) return;
    }
    if (CurrentState() == State::InProgress && _activeItemCount == 0) CompleteAll();
}

void ParallelProcess::OnItemComplete() {
    --_activeItemCount;
    RunItems();
}

} // namespace Quillmont::Core

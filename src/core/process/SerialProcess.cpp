/*
 * Moves an index over the items; one that does not complete at once leaves the loop, and
 * OnItemComplete re-enters it later.
 */
#include "core/process/SerialProcess.h"

namespace Quillmont::Core {

void SerialProcess::RunItems() {
    while (CurrentState() == State::InProgress) {
        if (_nextItemToExecIndex >= _items.size()) return CompleteAll();
        const NodeRef item = _items[_nextItemToExecIndex++];
        if (ExecuteItem(item) != State::Complete) return;
    }
}

} // namespace Quillmont::Core

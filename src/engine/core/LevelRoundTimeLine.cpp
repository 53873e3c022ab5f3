#include "engine/core/LevelRoundTimeLine.h"
#include "base/ScopeGuard.h"
#include <algorithm>
#include <bit>

namespace Quillmont::Match3Core {

void LevelRoundTimeLine::AddTask(int delay, Task task) {
    int place = _freeNode;
    if (place == NONE) {
        place = static_cast<int>(_nodes.size());
        _nodes.emplace_back();
    } else _freeNode = _nodes[static_cast<std::size_t>(place)].next;

    Node& node = _nodes[static_cast<std::size_t>(place)];
    node = {task, _passedTime + delay, NONE};
    if (delay < NEAR_TIME) AppendToQueue(place);
    else {
        const auto isSooner = [this, &node](int other) {
            return _nodes[static_cast<std::size_t>(other)].timeStamp <= node.timeStamp;
        };
        _farNodes.insert(std::ranges::find_if(_farNodes, isSooner), place);
    }
    if (++_taskCount == 1 && !_executionLoopInProgress && listener) listener->OnTimeLineTaskListBecomeNotEmpty();
}

void LevelRoundTimeLine::AppendToQueue(int node) {
    const unsigned number = QueueNumber(_nodes[static_cast<std::size_t>(node)].timeStamp);
    Queue& queue = _queues[number];
    if (queue.first == NONE) {
        queue.first = node;
        _usedQueues[number / WORD_BITS] |= std::uint64_t{1} << number % WORD_BITS;
    } else _nodes[static_cast<std::size_t>(queue.last)].next = node;
    queue.last = node;
}

int LevelRoundTimeLine::FindNearestStamp() const {
    const unsigned now = QueueNumber(_passedTime);
    std::uint64_t word = _usedQueues[now / WORD_BITS] >> now % WORD_BITS;
    if (word) return _passedTime + std::countr_zero(word);
    for (unsigned i = 1; i <= WORD_COUNT; ++i) {
        const unsigned place = (now / WORD_BITS + i) % WORD_COUNT;
        word = _usedQueues[place];
        if (word) {
            const unsigned number = place * WORD_BITS + static_cast<unsigned>(std::countr_zero(word));
            return _passedTime + static_cast<int>((number - now) % NEAR_TIME);
        }
    }
    return _nodes[static_cast<std::size_t>(_farNodes.back())].timeStamp;
}

void LevelRoundTimeLine::ExecuteNearestTasks() {
    const unsigned number = QueueNumber(FindNearestStamp());
    Queue& queue = _queues[number];
    {
        // A task that throws must not leave the round waiting for the end of this pass.
        const Base::ScopedValue running(_executionLoopInProgress, true);
        while (queue.first != NONE) {
            const int place = queue.first;
            Node& node = _nodes[static_cast<std::size_t>(place)];
            Task task = node.task;
            queue.first = node.next;
            if (queue.first == NONE) _usedQueues[number / WORD_BITS] &= ~(std::uint64_t{1} << number % WORD_BITS);
            node.next = _freeNode;
            _freeNode = place;
            --_taskCount;
            task();
        }
    }
    if (_taskCount == 0 && listener) listener->OnTimeLineTaskListBecomeEmpty();
}

void LevelRoundTimeLine::SetPassedTime(int value) {
    _passedTime = value;
    while (!_farNodes.empty() && _nodes[static_cast<std::size_t>(_farNodes.back())].timeStamp - value < NEAR_TIME) {
        AppendToQueue(_farNodes.back());
        _farNodes.pop_back();
    }
}

void LevelRoundTimeLine::Clear() {
    _passedTime = 0;
    _taskCount = 0;
    _freeNode = NONE;
    _executionLoopInProgress = false;
    _usedQueues.fill(0);
    _queues.fill({});
    _nodes.clear();
    _farNodes.clear();
}

} // namespace Quillmont::Match3Core

/*
 * Keeps delayed actions sorted by the time at which they are due, so that Advance need look only
 * at the front. Both work on the level's total time as last given to Advance, and nodes are reused
 * through the spare list.
 */
#include "game/match3/screen/M3TimeLineScheduler.h"
#include "base/Error.h"

namespace Quillmont::Game::M3 {

M3TimeLineScheduler::M3TimeLineScheduler() : _spare(PREPARED_TASKS) {}

void M3TimeLineScheduler::Activate() {
    if (_isActive) throw Base::Error("already active!");
    _isActive = true;
}

void M3TimeLineScheduler::ClearAndDeactivate() {
    if (!_isActive) throw Base::Error("already inactive!");
    _isActive = false;
    _totalPassedTime = 0;
    _spare.splice(_spare.end(), _tasks);
}

void M3TimeLineScheduler::AddAction(float delayInSec, M3Action action) {
    if (!_isActive) throw Base::Error("scheduler is not active!");
    if (delayInSec <= 0) return action();
    if (_spare.empty()) _spare.emplace_back();
    const auto node = _spare.begin();
    *node = {_totalPassedTime + delayInSec, action};
    // Searched from the back, stopping at equal times: among 1, 2 and 3 seconds, a new 2 goes
    // between the old 2 and the 3.
    auto place = _tasks.end();
    while (place != _tasks.begin() && std::prev(place)->timeStamp > node->timeStamp) --place;
    _tasks.splice(place, _spare, node);
}

void M3TimeLineScheduler::Advance(float totalPassedTime) {
    if (!_isActive) return;
    _totalPassedTime = totalPassedTime;
    while (!_tasks.empty() && _tasks.front().timeStamp <= _totalPassedTime) {
        M3Action action = _tasks.front().action;
        // The action was copied and its node given back first, because the action may itself
        // schedule or clear.
        _spare.splice(_spare.end(), _tasks, _tasks.begin());
        action();
        // The action may have ended the round.
        if (!_isActive) return;
    }
}

} // namespace Quillmont::Game::M3

#pragma once
#include "game/match3/Names.h"
#include <list>

namespace Quillmont::Game::M3 {

/// Delayed actions of views, in seconds of the level. Clearing the round drops them.
class M3TimeLineScheduler final : public Base::Instance<M3TimeLineScheduler> {
public:
    M3TimeLineScheduler();

    void Activate();
    void ClearAndDeactivate();

    /// Runs the action after so many seconds; at 0 or less, now. What comes due at the same time runs in the order in
    /// which it was scheduled. Time counts from the last frame: what the engine's listeners schedule may still run in
    /// the frame that is being made.
    void AddAction(float delayInSec, M3Action action);
    void Advance(float totalPassedTime);
    std::size_t Count() const { return _tasks.size(); }

private:
    struct Task {
        float timeStamp = 0;
        M3Action action;
    };
    static constexpr std::size_t PREPARED_TASKS = 240;

    std::list<Task> _tasks, _spare; ///< by time; spare nodes, so that scheduling costs no heap
    float _totalPassedTime = 0;
    bool _isActive = false;
};

} // namespace Quillmont::Game::M3

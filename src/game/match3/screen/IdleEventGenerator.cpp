/*
 * Calls its handler at random intervals through scheduled actions, each of which schedules the
 * next. Raising _currentEventId makes a waiting action return without effect.
 */
#include "game/match3/screen/IdleEventGenerator.h"
#include "base/Random.h"
#include "game/match3/screen/M3TimeLineScheduler.h"

namespace Quillmont::Game::M3 {

IdleEventGenerator::IdleEventGenerator(IIdleEventHandler& handler, float minDelay, float maxDelay)
    : _handler(handler), _minDelay(minDelay), _maxDelay(maxDelay) {
    if (minDelay < SHORTEST_DELAY || maxDelay < minDelay) throw Base::Error("invalid delay values!");
}

void IdleEventGenerator::TryStart(float minDelay) {
    // The hooker takes over, so a wait that is already running has to go stale.
    if (_hooker && _hooker->HookIdleEventGeneratorActivation()) ++_currentEventId;
    else ScheduleNextEvent(minDelay);
}

void IdleEventGenerator::Deactivate() {
    ++_currentEventId;
    if (_hooker) _hooker->HookIdleEventGeneratorDeactivation();
}

void IdleEventGenerator::ScheduleNextEvent(float minDelay) {
    const float delay = Base::Random::Shared().Range(minDelay, _maxDelay);
    M3TimeLineScheduler::Get().AddAction(delay, [this, id = ++_currentEventId] {
        if (id != _currentEventId) return;
        // Scheduled before the handler runs, so that a Deactivate from inside it also stops the
        // next event.
        ScheduleNextEvent(_minDelay);
        _handler.HandleIdleEvent();
    });
}

} // namespace Quillmont::Game::M3

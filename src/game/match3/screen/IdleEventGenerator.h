#pragma once
#include "game/match3/Names.h"

namespace Quillmont::Game::M3 {

struct IIdleEventHandler {
    virtual void HandleIdleEvent() = 0;
};

/// For what sometimes stirs all the time: it may take the generator's place.
struct IIdleEventHooker {
    /// True when it does so now; there are no events then.
    virtual bool HookIdleEventGeneratorActivation() = 0;
    virtual void HookIdleEventGeneratorDeactivation() = 0;
};

/// Makes something stir now and then while it waits.
class IdleEventGenerator {
public:
    /// Seconds between two events.
    IdleEventGenerator(IIdleEventHandler& handler, float minDelay, float maxDelay);

    void SetHooker(IIdleEventHooker& hooker) { _hooker = &hooker; }

    void Activate() { TryStart(_minDelay); }
    /// As if a part of the first wait were over, so that what starts together does not stir together.
    void ActivateWithProgress() { TryStart(SHORTEST_DELAY); }
    void Deactivate();

private:
    static constexpr float SHORTEST_DELAY = 0.1f;
    void TryStart(float minDelay);
    void ScheduleNextEvent(float minDelay);

    IIdleEventHandler& _handler;
    IIdleEventHooker* _hooker = nullptr;
    float _minDelay, _maxDelay;
    int _currentEventId = 0; ///< an event that comes with another id is stale
};

} // namespace Quillmont::Game::M3

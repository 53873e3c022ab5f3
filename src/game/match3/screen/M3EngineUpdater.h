#pragma once
#include "core/scheduler/Juggler.h"
#include "game/match3/screen/M3Juggler.h"
#include "game/match3/screen/M3TimeLineScheduler.h"

namespace Quillmont::Game::M3 {

/// The one thing in a level that each frame calls: it turns the frame's time into whole milliseconds for the engine,
/// then lets the delayed actions of the views run, then the views that want every frame.
class M3EngineUpdater final : public Core::IUpdateHandler, public Base::Instance<M3EngineUpdater> {
public:
    M3EngineUpdater(LevelRound& round, M3TimeLineScheduler& timeLine, M3Juggler& juggler)
        : _levelRound(round), _timeLineScheduler(timeLine), _m3juggler(juggler) {}

    void Update() override;
    void Clear() { passedTime = 0; }

    /// Milliseconds of the level; what is not yet a whole one is there too, so that falls look smooth.
    float passedTime = 0;

private:
    LevelRound& _levelRound;
    M3TimeLineScheduler& _timeLineScheduler;
    M3Juggler& _m3juggler;
};

} // namespace Quillmont::Game::M3

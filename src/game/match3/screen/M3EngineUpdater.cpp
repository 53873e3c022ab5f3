/*
 * Gives the round the gap between the whole milliseconds reached and its own time, so fractions
 * carry over between frames.
 */
#include "game/match3/screen/M3EngineUpdater.h"
#include "engine/core/M3Math.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game::M3 {

void M3EngineUpdater::Update() {
    passedTime += Time::Step() * 1000;
    _levelRound.Update(M3Math::ToInt(passedTime) - _levelRound.PassedTime());
    _timeLineScheduler.Advance(passedTime / 1000);
    _m3juggler.Update();
}

} // namespace Quillmont::Game::M3

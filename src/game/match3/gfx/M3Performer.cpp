/*
 * Steps one action through an optional delay, its start and an awaited end, and is in the juggler
 * just while it waits.
 */
#include "game/match3/gfx/M3Performer.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game::M3 {

void M3Performer::SetWait(EWait wait) {
    _wait = wait;
    const bool waits = wait != EWait::Nothing;
    if (waits && !IsInJuggler()) M3Juggler::Get().Add(*this);
    if (!waits && IsInJuggler()) M3Juggler::Get().Remove(*this);
}

void M3Performer::Cancel() {
    if (_wait != EWait::Nothing) SetWait(EWait::Nothing);
}

void M3Performer::Begin(float delay) {
    Cancel();
    if (delay <= 0) return Start();
    _delay = delay;
    SetWait(EWait::Delay);
}

void M3Performer::Await(M3Action onDone) {
    _onDone = onDone;
    SetWait(EWait::End);
}

void M3Performer::UpdateM3() {
    if (_wait == EWait::Delay) {
        _delay -= Time::Step();
        if (_delay > 0) return;
        // Cleared before Start, which may call Await and set a new wait.
        SetWait(EWait::Nothing);
        return Start();
    }
    if (!TestIsDone()) return;
    SetWait(EWait::Nothing);
    Finish();
    // Taken out and called last, so the callback can begin the next action or release the object.
    if (M3Action onDone = std::exchange(_onDone, {})) onDone();
}

} // namespace Quillmont::Game::M3

/*
 * Every change of the flag or the count passes through Change, so that losing permission is
 * noticed in one place.
 */
#include "game/match3/screen/RoundInteractions.h"

namespace Quillmont::Game::M3 {

void RoundInteractions::RemoveM3RoundInteractionsLock() {
    if (_lockCount == 0) throw Base::Error("M3 round interaction lock error!");
    Change(_roundPlayingInProgress, _lockCount - 1);
}

void RoundInteractions::Change(bool inProgress, int lockCount) {
    const bool wereAllowed = M3RoundInteractionsAllowed();
    _roundPlayingInProgress = inProgress;
    _lockCount = lockCount;
    // A second lock fires nothing, because permission was already gone.
    if (wereAllowed && !M3RoundInteractionsAllowed()) ForbiddenEvent();
}

} // namespace Quillmont::Game::M3

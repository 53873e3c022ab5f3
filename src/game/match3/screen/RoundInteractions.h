#pragma once
#include "game/match3/Names.h"

namespace Quillmont::Game::M3 {

/// Whether people may act on the board: while the round is being played, and nobody holds a lock.
class RoundInteractions final : public Base::Instance<RoundInteractions> {
public:
    Event<> ForbiddenEvent; ///< from allowed to forbidden: what was begun is given up

    void AddM3RoundInteractionsLock() { Change(_roundPlayingInProgress, _lockCount + 1); }
    void RemoveM3RoundInteractionsLock();
    void SetM3RoundPlayingInProgress(bool inProgress) { Change(inProgress, _lockCount); }
    bool M3RoundPlayingInProgress() const { return _roundPlayingInProgress; }
    bool M3RoundInteractionsAllowed() const { return _roundPlayingInProgress && _lockCount == 0; }
    int LockCount() const { return _lockCount; }

private:
    void Change(bool inProgress, int lockCount);

    int _lockCount = 0;
    bool _roundPlayingInProgress = false;
};

} // namespace Quillmont::Game::M3

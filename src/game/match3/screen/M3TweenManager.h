#pragma once
#include "game/match3/Names.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game::M3 {

/// Knows every tween that the views of a level started, so that all end with the round.
class M3TweenManager final : public Base::Instance<M3TweenManager> {
public:
    void Activate();
    /// Kills what still runs, without its callbacks.
    void ClearAndDeactivate();

    /// Registers a tween that is not part of a sequence from here.
    Tween AddTween(Tween tween);
    /// An empty one to build on.
    Sequence GetNewSequence();

private:
    void Register(Tween tween);

    std::vector<Tween> _tweens;
    std::size_t _sweepAt = 64; ///< from this many on, those that have ended are looked for
    bool _isActive = false;
};

} // namespace Quillmont::Game::M3

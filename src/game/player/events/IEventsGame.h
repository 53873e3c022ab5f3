#pragma once
#include "base/Door.h"
#include "game/player/economy/Drops.h"
#include "game/player/events/EventType.h"

namespace Quillmont::Game {

/// What the rules of events ask of the rest of the game. The answers here are those of a game without a screen.
class IEventsGame : public Base::Door<IEventsGame> {
public:
    using Done = Base::Action<>;
    virtual ~IEventsGame() = default;

    /// `onDone` is called once, when the window has closed.
    virtual void OpenWindow(EventType, bool /*manual*/, Done onDone) const { onDone(); }
    /// Gives the player what the boxes held, and shows it. `grandPrize` is the part of its hard money that was won at
    /// the top.
    virtual void GiveMysteryCaseReward(const Drops& drops, int /*grandPrize*/, Done onDone) const {
        drops.ApplyDrops(true);
        onDone();
    }
    /// There is an advertisement that brings a sticker.
    virtual bool CanWatchAdForSticker() const { return false; }
    /// There may be one some day that pays for a mega boost.
    virtual bool CanEverWatchAdForMegaBoost() const { return false; }
    /// There are too few for what the player wants.
    virtual void ShowHowToEarnTokens() const {}
    /// Event tokens that were collected in the level that is played, each counted once.
    virtual int TokensOfLevel() const { return 0; }
};

} // namespace Quillmont::Game

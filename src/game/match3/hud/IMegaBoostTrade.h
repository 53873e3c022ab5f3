#pragma once
#include "base/Callback.h"

namespace Quillmont::Game::M3 {

/// What setting off the mega boost costs. By itself nothing.
class IMegaBoostTrade {
public:
    virtual ~IMegaBoostTrade() = default;

    virtual bool Free() const { return true; }
    /// Otherwise it is given for an advertisement.
    virtual bool ActiveForHard() const { return false; }
    virtual int HardPrice() const { return 0; } ///< crystals, for the next one in this level

    /// False when the player can't pay it; he is led to where he could.
    virtual bool TryBeginPaying() { return true; }
    virtual void Pay() {}
    /// `onDone` gets whether it was watched.
    virtual void WatchAd(Base::Action<bool> onDone) { onDone(true); }

    virtual void OnMegaBoostActivated() {}
};

} // namespace Quillmont::Game::M3

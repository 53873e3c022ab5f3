#pragma once
#include "game/player/economy/IEconomyGame.h"

namespace Quillmont::Game {

/// Answers what the economy asks of the HUD: flights and the way to more money. Whoever answers the rest derives from
/// it.
class HudEconomyGame : public IEconomyGame {
public:
    void CompleteFlights() const override;
    /// Among the windows that come by themselves, or as one of them.
    void ShowPresent(const Drops& drops, Base::Action<> onDone) const override;
    void OfferHardMoney() const override;
    void ShowHowToEarnSoftMoney() const override;
    void ShowHowToEarnHubMoney() const override;
};

} // namespace Quillmont::Game

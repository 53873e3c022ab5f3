/*
 * Offers the mega boost's price and payment through the M3::IMegaBoostTrade interface. It has no
 * fields of its own, so its answers follow the event as it starts and ends.
 */
#pragma once
#include "game/match3/hud/IMegaBoostTrade.h"
#include "game/player/economy/Purchase.h"

namespace Quillmont::Game {

class IMegaBoostEvent;
struct MarketLibItem;

/// What the mega boost costs while its event runs.
class MegaBoostTrade final : public M3::IMegaBoostTrade {
public:
    bool Free() const override;
    bool ActiveForHard() const override;
    int HardPrice() const override;
    bool TryBeginPaying() override;
    void Pay() override;
    void WatchAd(Base::Action<bool> onDone) override;
    void OnMegaBoostActivated() override;

private:
    static IMegaBoostEvent* Event();
    // Null without an event; HardPrice turns that into 0, and Pay then does nothing.
    static const MarketLibItem* NextAttempt();
    static Purchase PurchaseOf(const MarketLibItem& attempt);
};

} // namespace Quillmont::Game

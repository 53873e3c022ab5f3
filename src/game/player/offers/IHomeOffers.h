#pragma once
#include "base/Door.h"
#include "game/player/IHomeFeature.h"
#include "game/player/library/BankLibraries.h"
#include <string>
#include <vector>

namespace Quillmont::Game {

class IHomeOffer : public IHomeFeature {
public:
    virtual bool NeedCheckLastShowTime() const { return true; }
    virtual std::int64_t LastWindowShowTime() const = 0; ///< 0: never
    virtual bool WasShownInSession() const = 0;
    /// Whether it wants its window when the player comes home, or when others are reminded of.
    virtual bool WantsToShowSpecialWindow(bool asReminder) const = 0;
    std::string placeForLogging;
};

/// Saves hard money of levels that were won, until the player opens it.
class IMoneyBox {
public:
    virtual ~IMoneyBox() = default;
    virtual int CollectedCoinCount() const = 0;
    virtual int MinCurrency() const = 0; ///< with which it may be opened
    virtual int MaxCurrency() const = 0;
    virtual void AddCollectedCoinCount(int count) = 0;
    virtual void SetPrevCollectedCoinCount(int count) = 0; ///< that the player has seen in it
};

/// The special offers, as those see them who show them when the player comes home. The answers here are those of a game
/// without any.
class IHomeOffers : public Base::Door<IHomeOffers> {
public:
    virtual ~IHomeOffers() = default;
    virtual IHomeOffer* Offer(BankType) const { return nullptr; }
    virtual std::vector<BankType> ActiveOffers() const { return {}; }
    virtual IMoneyBox* MoneyBox() const { return nullptr; } ///< while it may be shown
};

} // namespace Quillmont::Game

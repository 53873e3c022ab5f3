#pragma once
#include <string>

namespace Quillmont::Game {

struct MarketLibItem;

/// The event that brings the mega boost into levels, as levels and the windows around them ask it.
class IMegaBoostEvent {
public:
    virtual ~IMegaBoostEvent() = default;

    virtual bool IsReadyToShow() const = 0;
    virtual int GetLeftTime() const = 0; ///< seconds
    virtual void OpenWindow() = 0;       ///< the player asked for it
    // What its window says.
    virtual std::string Title() const = 0;
    virtual std::string StartDescription() const = 0;

    /// What bees are worth: how much fills the globe, and what one brings that a match or a colour bomb has made.
    struct Scores {
        int toLaunch = 0, beeOfMatch = 0, beeOfSpinner = 0;
    };
    virtual Scores GetScores() const = 0;

    virtual bool Free() const = 0; ///< nothing is asked for the first launch, nor where there are no advertisements
    /// The others cost crystals; or else an advertisement.
    virtual bool ActiveForHard() const = 0;
    virtual const MarketLibItem* BuyAttemptMarketItem() const = 0; ///< for the next one in this level
    virtual void OnAttempBuy() = 0;
    virtual void OnMegaBoostActivated() = 0;
};

} // namespace Quillmont::Game

/*
 * Gives constant answers to a level's questions about events, so that all their displays can be
 * seen together. The outer class answers for multipliers, tokens and stickers and hands out a
 * nested event, which reports itself ready, free and active for hard levels. No answer depends on
 * an earlier call.
 */
#pragma once
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/IMegaBoostEvent.h"

namespace Quillmont::App {

/// Every event that changes levels runs at once, with a clock that stands still.
class BusyTimes final : public Game::ILevelEvents {
public:
    std::optional<TokenMultipliers> GetTokenMultipliers() const override;
    std::vector<Game::UIDrop::Data> MultipliedExtras(int multiplier) const override;
    // A multiplier of 3 gives 30.
    int CollectedTokens(int multiplier) const override { return 10 * multiplier; }
    // The pointer leads into this object, so it must not be used after the object is gone.
    Game::IMegaBoostEvent* MegaBoost() const override { return &_bees; }
    bool GivesGachaCurrency() const override { return true; }
    Picture StickerFor(const Game::LevelLibItem&) const override;

private:
    class Bees final : public Game::IMegaBoostEvent {
        bool IsReadyToShow() const override { return true; }
        int GetLeftTime() const override { return 95'000; }
        void OpenWindow() override;
        std::string Title() const override { return "The bees are here"; }
        std::string StartDescription() const override { return "Fill the globe, and they help you."; }
        Scores GetScores() const override { return {12, 3, 1}; }
        bool Free() const override { return true; }
        bool ActiveForHard() const override { return true; }
        // Null means that no item is on offer, and the two handlers below leave everything as it
        // was.
        const Game::MarketLibItem* BuyAttemptMarketItem() const override { return nullptr; }
        void OnAttempBuy() override {}
        void OnMegaBoostActivated() override {}
    };
    // Mutable because a const method hands it out as a pointer through which it may be changed.
    mutable Bees _bees;
};

} // namespace Quillmont::App

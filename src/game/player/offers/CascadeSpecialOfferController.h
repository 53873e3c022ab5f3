#pragma once
#include "game/player/offers/GroupOffers.h"

namespace Quillmont::Game {

/// Steps that are taken one after another, some free and some paid. Those with the same bundle belong together. Who has
/// taken all of them finds the same steps again after a rest.
class CascadeSpecialOfferController final : public GroupSpecialOfferController {
public:
    using Gifts = std::vector<const MarketLibItem*>;

    CascadeSpecialOfferController(SpecialOffersController& offers, BankType type);

    const Gifts& CurrentMarketItems() const { return _currentMarketItems; } ///< the free steps
    /// The player has taken the step. Answers whether it was the last one; a step that is none of these ends the show.
    bool OnSubItemBought(OfferSubItemType subItemType, int subItemId);
    bool OnPackBought(int packId) override { return OnSubItemBought(OfferSubItemType::Bank, packId); }

    bool NeedCheckLastShowTime() const override { return true; }
    void LoadFromData() override;

protected:
    bool TestDataIsConsistent() override;
    void ResetDataConsistency() override;
    const BankLibItem* PrepareNextMainBankItemForActivation() override;
    void ActivatePrepared() override;
    void ReturnToFullBuyCount() override;

private:
    static constexpr std::size_t STEP_COUNT = 12;

    bool CheckLimitMarketItems(const Gifts& gifts, const BankLibItem& main) const;
    bool IsCurrentGift(int marketItemId) const;
    bool AreAllStepsTaken() const;
    void SettleAllSteps();

    Gifts _currentMarketItems, _preparedMarketItems;
};

} // namespace Quillmont::Game

#pragma once
#include "game/player/offers/BaseSpecialOfferController.h"

/// Offers that sell one pack at a time.
namespace Quillmont::Game {

/// Sells the first pack that the player may have.
class SinglePackSpecialOfferController : public BaseSpecialOfferController {
public:
    using BaseSpecialOfferController::BaseSpecialOfferController;
    void OnBought(int bankItemId); ///< the show is over
    bool OnPackBought(int packId) override;

protected:
    const BankLibItem* PrepareNextMainBankItemForActivation() override;
    /// What else must be true of a pack.
    virtual bool IsEnabled(const BankLibItem&) const { return true; }
    virtual bool ForcesUpdate() const { return false; } ///< others follow a purchase at once
};

/// For who comes back after a while.
class AfkSpecialOfferController final : public SinglePackSpecialOfferController {
public:
    using SinglePackSpecialOfferController::SinglePackSpecialOfferController;
    EAdsPlace AdsPlace() const override { return EAdsPlace{33}; }
};

class BoostsSpecialOfferController final : public SinglePackSpecialOfferController {
public:
    using SinglePackSpecialOfferController::SinglePackSpecialOfferController;
};

/// Wants its window again whenever the game was started.
class CoinsForBeginnersSpecialOfferController final : public SinglePackSpecialOfferController {
public:
    using SinglePackSpecialOfferController::SinglePackSpecialOfferController;
    void LoadFromData() override;
};

/// For who has never paid.
class FirstPaySpecialOfferController final : public SinglePackSpecialOfferController {
public:
    FirstPaySpecialOfferController(SpecialOffersController& offers, BankType type)
        : SinglePackSpecialOfferController(offers, type, EWhat::SceneDecor) {}
    bool OnPackBought(int packId) override;
};

/// Something to wear.
class NpcSkinConversionSpecialOfferController final : public SinglePackSpecialOfferController {
public:
    NpcSkinConversionSpecialOfferController(SpecialOffersController& offers, BankType type)
        : SinglePackSpecialOfferController(offers, type, EWhat::NpcSkins) {}
    EAdsPlace AdsPlace() const override { return EAdsPlace{24}; }
};

/// Something for the room, and something to wear.
class DecorPlusNpcSkinSpecialOfferController final : public SinglePackSpecialOfferController {
public:
    DecorPlusNpcSkinSpecialOfferController(SpecialOffersController& offers, BankType type)
        : SinglePackSpecialOfferController(offers, type, EWhat::SceneDecorInPlace) {}
};

/// Something for the room. With one of the battle passes it ends when that does.
class DecorSkinConversionSpecialOfferController final : public SinglePackSpecialOfferController {
public:
    DecorSkinConversionSpecialOfferController(SpecialOffersController& offers, BankType type)
        : SinglePackSpecialOfferController(offers, type, EWhat::SceneDecor) {}
    void LoadFromData() override;

protected:
    void ActivatePrepared() override;
    std::int64_t CurrentDuration() const override;

private:
    bool _endsWithPass = false;
};

/// Bought once for some days, each of which brings a present. Days are those of the player's own calendar.
class SubscriptionOfferController final : public BaseSpecialOfferController {
public:
    using BaseSpecialOfferController::BaseSpecialOfferController;
    void OnBought();
    bool OnPackBought(int packId) override;
    bool CanGetDailyReward() const;
    /// For how many days there are presents by then; never past the last one.
    int GetDaysDifference(std::int64_t timestamp) const;
    int WaitingPresents() const; ///< how many the player can take now
    /// The presents up to now are the player's. True when those were the last: it is on sale again.
    bool TryGetDailyReward();

protected:
    const BankLibItem* PrepareNextMainBankItemForActivation() override;

private:
    const BankLibItem* Pack() const { return BankItems().empty() ? nullptr : BankItems().front(); }
};

} // namespace Quillmont::Game

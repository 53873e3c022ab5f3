#pragma once
#include "game/player/offers/BaseSpecialOfferController.h"

/// Offers that grow with every won level. There is one pack of each.
namespace Quillmont::Game {

class GrowingSpecialOfferController : public BaseSpecialOfferController {
public:
    void OnBought();
    bool OnPackBought(int packId) override;
    void OnWindowShown() override;

protected:
    using BaseSpecialOfferController::BaseSpecialOfferController;
    const BankLibItem* Pack() const { return BankItems().empty() ? nullptr : BankItems().front(); }
    bool TestDataIsConsistent() override;
    void ResetDataConsistency() override;
    void ActivatePrepared() override;
    /// It has reached something that the player has not seen yet.
    bool IsWindowSeen() const override { return Data().windowShowedInCurrentCondition; }
    virtual bool CanBeBought() const = 0; ///< it has grown enough
    /// Without levels to come it grows no more.
    bool IsStillOfUse() const override;
    void WantWindowAgain() { Data().windowShowedInCurrentCondition = false; }
};

/// Saves hard money, which is bought together with the pack.
class MoneyBoxSpecialOfferController final : public GrowingSpecialOfferController, public IMoneyBox {
public:
    using GrowingSpecialOfferController::GrowingSpecialOfferController;
    int CollectedCoinCount() const override { return Data().crystalsInMoneyBox; }
    int MinCurrency() const override { return CurrentMainBankItem() ? CurrentMainBankItem()->minCurrency : 0; }
    int MaxCurrency() const override { return CurrentMainBankItem() ? CurrentMainBankItem()->maxCurrency : 0; }
    void AddCollectedCoinCount(int count) override;
    void SetPrevCollectedCoinCount(int count) override { Data().prevCrystalsInMoneyBox = count; }
    Drops GoodsOf(const BankLibItem& pack) const override;

protected:
    const BankLibItem* PrepareNextMainBankItemForActivation() override;
    void ActivatePrepared() override;
    bool CanBeBought() const override { return CollectedCoinCount() >= MinCurrency(); }
};

/// Counts levels; when it is full it can be bought.
class PiggyBankSpecialOfferController final : public GrowingSpecialOfferController {
public:
    PiggyBankSpecialOfferController(SpecialOffersController& offers, BankType type);

    const int FirstCheckPoint, SecondCheckPoint, MaxCount;
    int CurrentLevelCount() const { return Data().currentLevelCount; }
    int PrevLevelCount() const { return Data().prevLevelCount; } ///< that the player has seen
    void AddLevelCount();
    void OnProgressShowed();
    bool NeedShowReminder() const { return IsCheckPoint(CurrentLevelCount()); }

protected:
    const BankLibItem* PrepareNextMainBankItemForActivation() override;
    void ActivatePrepared() override;
    bool CanBeBought() const override { return CurrentLevelCount() >= MaxCount; }

private:
    bool IsCheckPoint(int count) const {
        return count == FirstCheckPoint || count == SecondCheckPoint || count == MaxCount;
    }
};

} // namespace Quillmont::Game

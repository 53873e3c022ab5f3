#pragma once
#include "game/player/offers/GroupOffers.h"
#include "game/player/offers/SinglePackOffers.h"
#include "game/player/passes/IHomePasses.h"

/// Offers that go with a battle pass and end when that does. The pack names its pass. What they sell of it is the
/// player's before the offer's record says so: a crash in between takes no money.
namespace Quillmont::Game {

/// The pass that an offer's type is about; null while it does not run.
IHomePass* FindPassOf(BankType type);

/// A piece of furniture for the time of a pass.
class BattlePassSpecialOfferController final : public SinglePackSpecialOfferController {
public:
    BattlePassSpecialOfferController(SpecialOffersController& offers, BankType type)
        : SinglePackSpecialOfferController(offers, type, EWhat::SceneDecor) {}

protected:
    bool IsEnabled(const BankLibItem& pack) const override;
    std::int64_t CurrentDuration() const override;
    bool ForcesUpdate() const override { return true; }
};

/// The pass itself, for less.
class BattlePassSaleSpecialOfferController final : public SinglePackSpecialOfferController {
public:
    using SinglePackSpecialOfferController::SinglePackSpecialOfferController;
    Drops GoodsOf(const BankLibItem&) const override { return {}; }
    bool OnPackBought(int packId) override;
    bool IsReadyToShow() const override;

protected:
    bool IsEnabled(const BankLibItem& pack) const override;
    std::int64_t CurrentDuration() const override;
    bool CheckBattlePassActual() const override;
    bool ForcesUpdate() const override { return true; }
};

/// More time for the pass: one pack for who has bought it, and one that brings it as well.
class BattlePassExtensionSpecialOfferController final : public GroupSpecialOfferController {
public:
    BattlePassExtensionSpecialOfferController(SpecialOffersController& offers, BankType type)
        : GroupSpecialOfferController(offers, type, {.count = 2, .sameBundle = true}) {
        SortBankItems(BankLibItem::CompareByBundleId);
    }
    bool IsReadyToShow() const override;
    /// Null when there is none of that kind.
    const BankLibItem* GetBankItem(bool withGP) const;
    void OnItemBought(int bankItemId);
    bool OnPackBought(int packId) override;

protected:
    const BankLibItem* PrepareNextMainBankItemForActivation() override;
    std::int64_t CurrentDuration() const override;
    bool CheckBattlePassActual() const override;

private:
    bool TestPair(const BankLibItem& first, const BankLibItem& second) const;
};

/// Both passes at once.
class DoubleBattlePassSpecialOfferController final : public SinglePackSpecialOfferController {
public:
    using SinglePackSpecialOfferController::SinglePackSpecialOfferController;
    Drops GoodsOf(const BankLibItem&) const override { return {}; }
    bool OnPackBought(int packId) override;
    bool IsReadyToShow() const override;

protected:
    bool IsEnabled(const BankLibItem& pack) const override;
    std::int64_t CurrentDuration() const override;
    bool CheckBattlePassActual() const override;
    bool ForcesUpdate() const override { return true; }

private:
    bool CheckOfferActual(const BankLibItem& pack) const;
};

} // namespace Quillmont::Game

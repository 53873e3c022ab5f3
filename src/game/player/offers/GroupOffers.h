#pragma once
#include "game/player/offers/BaseSpecialOfferController.h"

/// Offers that sell several things together, which can also be bought one by one.
namespace Quillmont::Game {

/// The kind of one part of an offer.
enum class OfferSubItemType : std::int32_t { Bank = 0, Market = 1 };

/// Several packs that belong together. The first one of them stands for the offer.
class GroupSpecialOfferController : public BaseSpecialOfferController {
public:
    const Packs& CurrentBankItems() const { return _currentBankItems; }
    const MarketLibItem* CurrentMarketItem() const { return _currentMarketItem; } ///< only some have one
    const BankLibItem& CheapestPack() const; ///< what it holds for the room is what all of it is about
    bool TestSubItemBought(int bankItemId) const { return TestSubItemBought(OfferSubItemType::Bank, bankItemId); }
    /// Whether it was bought in this show.
    bool TestSubItemBought(OfferSubItemType subItemType, int subItemId) const;
    /// A pack may stand for others: the player gets what these hold.
    virtual Packs PartsOf(const BankLibItem& pack) const { return {&pack}; }
    Drops GoodsOf(const BankLibItem& pack) const override;
    void LoadFromData() override;

protected:
    /// What a record must look like that can be gone on with.
    struct Rules {
        std::size_t count = 0;
        bool sameBundle = false, sameSequence = false;
        bool findsMain = false; ///< the first pack is the main one, though the record lacks it
    };
    GroupSpecialOfferController(SpecialOffersController& offers, BankType type, Rules rules,
                                std::optional<EWhat> what = {});

    bool TestDataIsConsistent() override;
    void ResetDataConsistency() override;
    void ActivatePrepared() override;
    void AddShowCount() override;
    void ReturnToFullBuyCount() override;

    /// All packs, so that those that belong together follow each other.
    const Packs& OrderedBankItems() const { return _orderedBankItems; }
    void SortBankItems(bool (*isBefore)(const BankLibItem*, const BankLibItem*));
    /// Answers the main pack; the others are kept for its activation.
    const BankLibItem* PrepareGroup(const BankLibItem& main, Packs others);
    void SetCurrentMarketItem(const MarketLibItem* item);
    static void LogNoPair(const BankLibItem& pack);

    bool IsCurrent(int bankItemId) const;
    bool AreAllBought() const;
    /// What the cheapest pack holds for the room comes with the last thing that is bought.
    Drops WithDecorAtLast(Drops goods, OfferSubItemType type, int id) const;
    /// All of it was bought as often as the first pack: nothing of it counts as bought any more.
    void SettleAll();
    /// The show ends, and the pack alone stands for it: so many times that the record looks as before.
    void EndWithPack(int bankItemId, std::size_t times = 2);

private:
    const Rules _rules;
    Packs _orderedBankItems, _currentBankItems, _preparedOthers;
    const MarketLibItem* _currentMarketItem = nullptr;
};

/// Two packs, each for itself. The show ends when both were bought.
class PairSpecialOfferController : public GroupSpecialOfferController {
public:
    /// Answers whether all are bought now.
    bool OnSubItemBought(int bankItemId);
    bool OnPackBought(int packId) override { return OnSubItemBought(packId); }

protected:
    using GroupSpecialOfferController::GroupSpecialOfferController;
    /// Two packs that follow each other make a pair.
    const BankLibItem* PrepareNextMainBankItemForActivation() override;
};

/// Pairs are told by their place in the sequence.
class SimpleSpecialOfferController final : public PairSpecialOfferController {
public:
    SimpleSpecialOfferController(SpecialOffersController& offers, BankType type);
    Drops GoodsOf(const BankLibItem& pack) const override;

protected:
    const BankLibItem* PrepareNextMainBankItemForActivation() override;

private:
    bool TestPair(const BankLibItem& first, const BankLibItem& second) const;
};

class DoubleSpecialOfferController final : public PairSpecialOfferController {
public:
    DoubleSpecialOfferController(SpecialOffersController& offers, BankType type);
};

/// Two packs with something to wear.
class DoubleSpecialOfferWithSkinController final : public PairSpecialOfferController {
public:
    DoubleSpecialOfferWithSkinController(SpecialOffersController& offers, BankType type);
    bool OnSubItemBought(OfferSubItemType subItemType, int subItemId);
};

/// Three packs, and a dearer one that is all of them. Any purchase ends the show.
class TripleSpecialOfferController final : public GroupSpecialOfferController {
public:
    TripleSpecialOfferController(SpecialOffersController& offers, BankType type);
    bool OnSubItemBought(int bankItemId); ///< answers whether it was the one for all
    bool OnPackBought(int packId) override;
    Packs PartsOf(const BankLibItem& pack) const override;

protected:
    const BankLibItem* PrepareNextMainBankItemForActivation() override;
};

/// Two packs and something for money of the game. Who has all three sees a picture.
class WithImageSpecialOfferController final : public GroupSpecialOfferController {
public:
    WithImageSpecialOfferController(SpecialOffersController& offers, BankType type);
    bool OnSubItemBought(OfferSubItemType subItemType, int subItemId);
    bool OnPackBought(int packId) override { return OnSubItemBought(OfferSubItemType::Bank, packId); }
    Drops GoodsOf(const BankLibItem& pack) const override;
    /// `goods`: what the player gets for the price, or for a film.
    Drops GoodsOfMarketItem(Drops goods) const;

protected:
    bool TestDataIsConsistent() override;
    const BankLibItem* PrepareNextMainBankItemForActivation() override;
    void ActivatePrepared() override;

private:
    const MarketLibItem* _preparedMarketItem = nullptr;
};

} // namespace Quillmont::Game

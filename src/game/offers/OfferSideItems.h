/*
 * Declares the items that stand for special offers beside the home, one class for each kind of
 * offer. The shared behaviour sits in SpecialOfferSidePanelItem, and a child mostly just names its
 * BankType in the constructor. That kind is the key for everything else: TheOffer uses it to find
 * the running offer, and Open uses it to ask for the window. A few children override the news, the
 * time or the plate where their offer has more to tell. The offer is looked up anew at each use
 * and not stored, so the items follow the player's present set-up.
 */
#pragma once
#include "game/player/Player.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/ui/hud/SidePanels.h"

/// Special offers beside the home.
namespace Quillmont::Game {

// Not meant to be created by itself, since it has no kind of its own to look up.
class SpecialOfferSidePanelItem : public WithIconSidePanelItem {
    COMPONENT(SpecialOfferSidePanelItem)
protected:
    // Protected, so that the kind is chosen by a child class and not by whoever creates the item.
    explicit SpecialOfferSidePanelItem(BankType offerType) : _offerType(offerType) {}
    void OnAwake() override;
    // Empty when there is no offer or it is not ready to be shown, with or without a connection.
    std::optional<std::int64_t> LeftTime() const override;
    // Empty while the server time is unknown; otherwise the text of the base class.
    std::string PlateText(std::int64_t leftTime) const override;
    // Comes from the main pack of the offer, and is null without an offer or a pack.
    const Core::BundleLibItem* Bundle() const override;
    void Open() override;

    /// It lives as long as the player's present set-up. Null when there is none.
    template<class Offer = BaseSpecialOfferController>
    Offer* TheOffer() const {
        // Both the player and the offers are checked, so this can be called before either exists.
        // A child that asks for a special controller, as the money box does, must name the one
        // that belongs to its kind.
        const Player* player = Player::TryGet();
        return player && player->SpecialOffers ? player->SpecialOffers->GetOffer<Offer>(_offerType) : nullptr;
    }

private:
    // Set once in the constructor and not changed afterwards.
    BankType _offerType;
    // Holds the link to the offer's activation event, through which a new pack reloads the icon.
    Base::Subscription _activation;
};

// Adds nothing but its kind, like most of the classes below. A new one also needs its
// DECLARE_COMPONENT line and an entry in RegisterOfferComponents.
class NpcSkinConversionSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(NpcSkinConversionSpecialOfferItem)
public:
    NpcSkinConversionSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::NpcSkinConversion) {}
};

class DecorSkinConversionSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(DecorSkinConversionSpecialOfferItem)
public:
    DecorSkinConversionSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::DecorSkinConversion) {}
};

/// Tells how many gems are in it, and only in its last hour the time.
class MoneyBoxSpecialOfferPanel final : public SpecialOfferSidePanelItem {
    COMPONENT(MoneyBoxSpecialOfferPanel)
public:
    MoneyBoxSpecialOfferPanel() : SpecialOfferSidePanelItem(BankType::MoneyBox) {}

protected:
    // True once the collected coins reach the minimum of the box.
    bool HasNews() const override;
    // Falls back to the base text in the last hour, and also when there is no offer.
    std::string PlateText(std::int64_t leftTime) const override;
    std::string IconName() const override;
};

class PiggyBankSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(PiggyBankSpecialOfferItem)
public:
    PiggyBankSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::PiggyBank) {}

protected:
    // Left to the controller, which decides whether a reminder is due.
    bool HasNews() const override;
};

class BoostsSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(BoostsSpecialOfferItem)
public:
    BoostsSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::BoostsOffer) {}
};

class AfkSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(AfkSpecialOfferItem)
public:
    AfkSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::AFK) {}
};

class DoubleSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(DoubleSpecialOfferItem)
public:
    DoubleSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::DoubleSpecialOffer) {}
};

class TripleSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(TripleSpecialOfferItem)
public:
    TripleSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::TripleSpecialOffer) {}
};

class CascadeSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(CascadeSpecialOfferItem)
public:
    CascadeSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::Cascade) {}
};

class CoinsForBeginnersSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(CoinsForBeginnersSpecialOfferItem)
public:
    CoinsForBeginnersSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::CoinsForBeginners) {}
};

// What is sold with the passes.

class ShortBPSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(ShortBPSpecialOfferItem)
public:
    // The kinds ShorBPOffer and RegularBPOffer open the same window in OfferGame, but each has its
    // own item and its own offer.
    ShortBPSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::ShorBPOffer) {}
};

class RegularBPSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(RegularBPSpecialOfferItem)
public:
    RegularBPSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::RegularBPOffer) {}
};

class ShortBPExtensionSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(ShortBPExtensionSpecialOfferItem)
public:
    ShortBPExtensionSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::ShortBPExtension) {}
};

class RegularBPExtensionSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(RegularBPExtensionSpecialOfferItem)
public:
    RegularBPExtensionSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::RegularBPExtension) {}
};

class DoubleBPSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(DoubleBPSpecialOfferItem)
public:
    // Both passes in one offer, with a kind and a window apart from those of the single ones.
    DoubleBPSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::DoubleBPOffer) {}
};

class ShortBPSaleSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(ShortBPSaleSpecialOfferItem)
public:
    // The sale kinds are separate from ShorBPOffer and RegularBPOffer, so a sale and an ordinary
    // offer are looked up independently.
    ShortBPSaleSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::ShorSaleBPOffer) {}
};

class RegularBPSaleSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(RegularBPSaleSpecialOfferItem)
public:
    RegularBPSaleSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::RegularSaleBPOffer) {}
};

// Of kinds that do not run yet: their offers are on sale nowhere.

class FirstPaySpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(FirstPaySpecialOfferItem)
public:
    // The kind is Conversion, although the class is named after the first payment. OfferGame has
    // no case for it and would log an error and call the callback at once.
    FirstPaySpecialOfferItem() : SpecialOfferSidePanelItem(BankType::Conversion) {}
};

class WithImageSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(WithImageSpecialOfferItem)
public:
    WithImageSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::WithImage) {}
};

class SimpleSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(SimpleSpecialOfferItem)
public:
    SimpleSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::SimpleOffer) {}
};

class ConversionEventSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(ConversionEventSpecialOfferItem)
public:
    ConversionEventSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::ConversionEvent) {}
};

class WithImageEventSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(WithImageEventSpecialOfferItem)
public:
    WithImageEventSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::WithImageEvent) {}
};

class DecorPlusNpcSkinSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(DecorPlusNpcSkinSpecialOfferItem)
public:
    DecorPlusNpcSkinSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::DecorPlusNpcSkin) {}
};

class DoubleSpecialOfferWithSkinItem final : public SpecialOfferSidePanelItem {
    COMPONENT(DoubleSpecialOfferWithSkinItem)
public:
    DoubleSpecialOfferWithSkinItem() : SpecialOfferSidePanelItem(BankType::DoubleSpecialOfferWithSkin) {}
};

/// Stays after its last day until the player has taken what is left.
class SubscriptionSpecialOfferItem final : public SpecialOfferSidePanelItem {
    COMPONENT(SubscriptionSpecialOfferItem)
public:
    // Looks for SubscriptionDisposable, the kind that the three overrides below ask about.
    SubscriptionSpecialOfferItem() : SpecialOfferSidePanelItem(BankType::SubscriptionDisposable) {}

protected:
    // Gives 1 once a bought subscription has run out, provided the base class still returns a
    // time.
    std::optional<std::int64_t> LeftTime() const override;
    // The other two overrides rest on this answer, so a change here also changes how long the item
    // stays and what its plate says.
    bool HasNews() const override;
    std::string PlateText(std::int64_t leftTime) const override;
};

} // namespace Quillmont::Game

/*
 * Drives the items that stand for special offers beside the home. The base class looks up its
 * offer by kind and derives from it the time left, the text of the plate and the bundle for the
 * picture; opening goes through the chain of the game's UI. The money box, the piggy bank and the
 * subscription change parts of this to show what has been collected or what waits to be taken.
 * LeftTime and PlateText work as a pair: where the first returns 1 in place of a real time, the
 * second leaves the plate empty.
 */
#include "game/offers/OfferSideItems.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/offers/GrowingOffers.h"
#include "game/ui/GameUIController.h"

namespace Quillmont::Game {

// These items register no fields of their own; what sets them apart is the kind given in their
// constructors.
DECLARE_COMPONENT(SpecialOfferSidePanelItem, WithIconSidePanelItem) {}
DECLARE_COMPONENT(NpcSkinConversionSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(DecorSkinConversionSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(MoneyBoxSpecialOfferPanel, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(PiggyBankSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(FirstPaySpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(WithImageSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(SimpleSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(ConversionEventSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(WithImageEventSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(DecorPlusNpcSkinSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(DoubleSpecialOfferWithSkinItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(SubscriptionSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(BoostsSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(AfkSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(DoubleSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(TripleSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(CascadeSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(CoinsForBeginnersSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(ShortBPSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(RegularBPSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(ShortBPExtensionSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(RegularBPExtensionSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(DoubleBPSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(ShortBPSaleSpecialOfferItem, SpecialOfferSidePanelItem) {}
DECLARE_COMPONENT(RegularBPSaleSpecialOfferItem, SpecialOfferSidePanelItem) {}

namespace {

// A server time of 0 means that it is not known yet.
bool IsTimeKnown() { return IGameClock::Get().ServerNow() != 0; }

} // namespace

/// Another pack brings another picture.
void SpecialOfferSidePanelItem::OnAwake() {
    WithIconSidePanelItem::OnAwake();
    // The subscription is made if the offer exists when the item awakes, and _activation holds on
    // to it.
    if (auto* offer = TheOffer())
        _activation = offer->NewOfferActivatedEvent.Subscribe(Base::Bind(this, [this] { ReloadIcon(); }));
}

/// In a game that began without the network, what was on sale stays in sight, though nobody knows for how long.
std::optional<std::int64_t> SpecialOfferSidePanelItem::LeftTime() const {
    const auto* offer = TheOffer();
    if (!offer || !(offer->IsReadyToShow() || offer->IsReadyToShowNoConnection())) return {};
    // The 1 is not a measured time; PlateText hides it for as long as the clock is unknown.
    return IsTimeKnown() ? offer->GetLeftTime() : 1;
}

std::string SpecialOfferSidePanelItem::PlateText(std::int64_t leftTime) const {
    return IsTimeKnown() ? WithIconSidePanelItem::PlateText(leftTime) : std::string();
}

const Core::BundleLibItem* SpecialOfferSidePanelItem::Bundle() const {
    const auto* offer = TheOffer();
    return offer && offer->CurrentMainBankItem() ? offer->CurrentMainBankItem()->Bundle() : nullptr;
}

void SpecialOfferSidePanelItem::Open() { GameUIController::Get().Chain().TryShowOffer(_offerType, true, nullptr); }

// --- Those that grow

bool MoneyBoxSpecialOfferPanel::HasNews() const {
    const auto* box = TheOffer<MoneyBoxSpecialOfferController>();
    // Reaching the minimum is enough. IconName follows the same answer, so the picture changes at
    // the same moment.
    return box && box->CollectedCoinCount() >= box->MinCurrency();
}

std::string MoneyBoxSpecialOfferPanel::PlateText(std::int64_t leftTime) const {
    constexpr std::int64_t HOUR = 3600;
    const auto* box = TheOffer<MoneyBoxSpecialOfferController>();
    // With an unknown clock LeftTime gives 1, which also ends up here and yields an empty plate.
    // At 3600 seconds the coins are still shown, at 3599 the time.
    if (!box || leftTime < HOUR) return SpecialOfferSidePanelItem::PlateText(leftTime);
    // With a maximum of 500, a box of 150 shows 150 and a box of 500 shows the label for a full
    // one.
    if (box->CollectedCoinCount() >= box->MaxCurrency()) return LocaleLibrary::Text("panels.moneyBox.fullLabel");
    return std::to_string(box->CollectedCoinCount());
}

/// Its lid rides on the gems once it can be opened.
std::string MoneyBoxSpecialOfferPanel::IconName() const { return HasNews() ? "icon2.png" : "icon1.png"; }

bool PiggyBankSpecialOfferItem::HasNews() const {
    const auto* pig = TheOffer<PiggyBankSpecialOfferController>();
    return pig && pig->NeedShowReminder();
}

// --- A subscription

std::optional<std::int64_t> SubscriptionSpecialOfferItem::LeftTime() const {
    const auto left = SpecialOfferSidePanelItem::LeftTime();
    // A subscription that ended 20 seconds ago would give -20; 1 is returned instead while there
    // is news. An empty result from the base stays empty.
    return left && HasNews() ? 1 : left;
}

bool SubscriptionSpecialOfferItem::HasNews() const {
    const auto* offer = TheOffer();
    // Bought and run out: both must hold, so an offer that ended unsold gives no news.
    return offer && offer->IsBought() && offer->GetLeftTime() <= 0;
}

/// Nothing runs out any more.
std::string SubscriptionSpecialOfferItem::PlateText(std::int64_t leftTime) const {
    return HasNews() ? std::string() : SpecialOfferSidePanelItem::PlateText(leftTime);
}

} // namespace Quillmont::Game

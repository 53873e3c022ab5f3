/*
 * Carries a purchase from the check to the report, whether it costs game money, watched films or
 * real money. The kind of cost picks the overloads of CanPayWith and PayWith, so a new kind needs
 * both. Buy pays first, then gives the goods, tells the offer and the passes, saves, moves the
 * shown counts, reports and answers with a receipt. It works on its own copy all the way.
 */
#include "game/player/economy/Purchase.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/IEconomyLog.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/PriceController.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/save/PlayerData.h"
#include "platform/device/Device.h"
#include "platform/loop/Loop.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

using Films = Purchase::Films;
using RealMoney = Purchase::RealMoney;

PriceController& Prices() { return *Player::Get().Price; }

bool CanPayWith(const Price& price) { return Prices().CheckCanPayPrice(price); }
bool CanPayWith(const Films& films) { return films.watched.Complete(); }
bool CanPayWith(const RealMoney&) { return Core::InternetChecker::IsConnectionAvailable(); }

void PayWith(const Price& price) { Prices().PayRealPrice(price); }
void PayWith(const Films&) {} // they were watched

/// No store asks the player yet. Two payments for one pack never share a stamp: the second would not count.
void PayWith(const RealMoney& money) {
    constexpr std::int64_t MILLISECONDS = 1000;
    Player& player = Player::Get();
    const BankLibItem& pack = *money.pack;
    Save::BillingItem payment{.timestamp = IGameClock::Get().ServerOrDeviceNow() * MILLISECONDS,
                              .platform = Platform::Device::GetProgram().platform,
                              .bankId = pack.id,
                              .price = AppPurchasingUtil::UsdPrice(pack),
                              .priceTargeting = Save::RoundToCents(pack.priceTargeting),
                              .googleOrderId = {}};
    const auto& known = player.GetData().billing.items;
    // Purchases within one tick of the clock start from the same stamp. A clock of 100 gives
    // 100000; if that payment is known, 100001 is tried, and so on until one is free.
    while (std::ranges::any_of(known, [&](const auto& other) { return other.IsSamePayment(payment); }))
        ++payment.timestamp;
    player.AddBilling(payment);
}

/// Null where no pack is sold.
const BankLibItem* PackOf(const Purchase::Cost& cost) {
    if (const auto* money = std::get_if<RealMoney>(&cost)) return money->pack;
    const auto* films = std::get_if<Films>(&cost);
    return films ? films->pack : nullptr;
}

/// Null for packs that are always on sale.
BaseSpecialOfferController* OfferOf(const BankLibItem& pack) {
    // The offers may be absent altogether, which is treated like a pack without an offer.
    const SpecialOffersController* offers = Player::Get().SpecialOffers;
    return offers ? offers->GetOffer(pack.type) : nullptr;
}

} // namespace

// The goods are settled here and not in Buy: those of the offer if there is one, else the pack's
// own drop, less what is owned already. The cost keeps a pointer to the pack, so the pack must
// outlive the purchase.
Purchase Purchase::OfPack(const BankLibItem& pack, std::string placeTag) {
    const auto* offer = OfferOf(pack);
    // Members are initialised in the order written: the cost copies `placeTag` before the place
    // moves it away. Swapping them would leave the cost with a moved-from string.
    return {.cost = RealMoney{&pack, "main_location", placeTag},
            .goods = (offer ? offer->GoodsOf(pack) : Drops::Known(pack.drop)).WithoutOwned(),
            .place = {std::move(placeTag), "bank_buy"}};
}

bool Purchase::CanPay() const {
    return std::visit([](const auto& with) { return CanPayWith(with); }, cost);
}

void Purchase::Buy(Base::Action<const Receipt&> onDone) const {
    const Purchase kept = *this; // listeners may end whoever sells
    const Price* price = std::get_if<Price>(&kept.cost);
    if (price && kept.moneyFlies) IEconomyGame::Get().CompleteFlights(); // what they count must not be this price
    // Checked after the flights are completed and before anything is taken, so a refusal costs
    // nothing and the caller still gets an answer.
    if (!kept.CanPay()) return onDone({});
    std::visit([](const auto& with) { PayWith(with); }, kept.cost);

    // Once it is paid, nothing that fails on the way may keep the rest from the player.
    const auto step = [](auto&& body) { Platform::Loop::Guard("Purchase", body); };
    Receipt receipt{.isPaid = true};
    // Each step has a guard of its own, so a failure in the goods does not stop the offer, the
    // save or the report.
    step([&] { kept.GiveGoods(); });
    step([&] {
        const BankLibItem* pack = PackOf(kept.cost);
        if (auto* offer = pack ? OfferOf(*pack) : nullptr) receipt.endsOffer = offer->OnPackBought(pack->id);
        auto* passes = pack && pack->type == BankType::BattlePass ? Player::Get().BattlePasses : nullptr;
        if (passes) passes->OnPackBought(pack->id);
    });
    // Comes after the goods, the offer and the passes, so that the payment and what it brought are
    // saved together, and before the slower part on the screen.
    step([] { Player::Get().ForcedSave(); });
    step([&] {
        // PayWith has taken the real price already, so only the shown counts are left. Flying
        // money opens a transaction whose number goes into the receipt; otherwise they drop at
        // once.
        if (price && kept.moneyFlies) receipt.flight = Prices().GetTransactionId(*price);
        else if (price) Prices().PayFakePrice(*price);
    });
    step([&] { kept.ShowGoods(); });
    step([&] { kept.Report(); });
    onDone(receipt);
}

// A `give` of the purchase's own replaces the goods entirely; both are not applied.
void Purchase::GiveGoods() const {
    if (give) give();
    else goods.ApplyRealDrops(putsSkinsOn);
}

// Leaves the shown counts alone when the goods fly or `give` took over, since applying them here
// too would count them early or twice.
void Purchase::ShowGoods() const {
    if (!give && !goodsFly) goods.ApplyFakeDrops();
}

void Purchase::Report() const {
    const RealMoney* money = std::get_if<RealMoney>(&cost);
    const BankLibItem* pack = PackOf(cost);
    // Stands before the test of the place, so a real payment is logged even when the purchase
    // itself goes unreported.
    if (money) IEconomyLog::Get().Paid(*pack, money->place, money->reason);
    if (place.tag.empty() && place.type.empty()) return;
    // Reports tell what the shop sells, and not what had gathered in the pack.
    Drops change = pack && !goods.IsEmpty() ? Drops::Known(pack->drop) : goods.Clone();
    // The cost goes into the same change as the goods, with its sign turned: a price of 30 is
    // added as -30. Items of 0 are left out, and lives are subtracted directly.
    if (const Price* price = std::get_if<Price>(&cost)) {
        for (const PriceItem& item : price->moneyPriceItems)
            if (item.value != 0) change.AddUpDropPart(DropItem::Money(item.id, -item.value));
        change.lives.value -= price->lives.value;
    }
    IEconomyLog::Get().Bought({place.tag, place.type, change, pack, place.status, place.step});
}

} // namespace Quillmont::Game

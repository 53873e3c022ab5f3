/*
 * Translates payment settings between JSON, a price entry of the library and the Price that is
 * taken from the player. The way to pay is kept as text and not checked in Fields; an unknown one
 * fails only when PaidType is asked. CreateFromPrice and Price undo each other for hard and hub
 * money.
 */
#include "game/player/economy/PaidSettings.h"
#include "base/Text.h"
#include "game/player/library/EconomyLibraries.h"

namespace Quillmont::Game {

void PaidSettings::PaidMethod::MethodTypeData::Fields(Base::JsonFields& f) { f("count", count); }
void PaidSettings::PaidMethod::Fields(Base::JsonFields& f) { f("type", type)("data", data); }
void PaidSettings::PaidData::Fields(Base::JsonFields& f) { f("targeting", targeting)("paidMethod", paidMethod); }
void PaidSettings::Fields(Base::JsonFields& f) { f("isPaid", isPaid)("paidData", paidData); }

PaidSettings::EPaidType PaidSettings::PaidType() const {
    const std::string& type = paidData.paidMethod.type;
    if (type == Ads) return EPaidType::Ads;
    if (type == Crystals) return EPaidType::Crystals;
    if (type == HubMoney) return EPaidType::HubMoney;
    throw Base::Error("unknown paid method type name: " + type);
}

// Only the first currency counts, and the test for an empty list protects that access. An entry of
// 50 in HARD_ID becomes "coins" with count 50, which Price turns back into 50 of HARD_ID.
PaidSettings PaidSettings::CreateFromPrice(const PriceData& price) {
    if (price.Id() != PriceItem::CURRENCY || price.data.currency.empty())
        throw Base::Error(Base::Format("За скин нельзя платить тем, что указано в цене; id типа цены: {0}", price.id));
    const PriceData::Money& money = price.data.currency[0];
    if (money.currencyID != CurrencyLibrary::HARD_ID && money.currencyID != CurrencyLibrary::HUB_ID)
        throw Base::Error(Base::Format("За скин нельзя платить валютой с id {0}", money.currencyID));
    PaidSettings settings{true, {}};
    settings.paidData.paidMethod = {std::string(money.currencyID == CurrencyLibrary::HARD_ID ? Crystals : HubMoney),
                                    {money.count}};
    return settings;
}

Game::Price PaidSettings::Price() const {
    // `isPaid` is tested first, so an unpaid item fails here without its way to pay being looked
    // at.
    if (!isPaid || PaidType() == EPaidType::Ads)
        throw Base::Error("Can't create price from an unpaid item or item for ads");
    const int currency = PaidType() == EPaidType::Crystals ? CurrencyLibrary::HARD_ID : CurrencyLibrary::HUB_ID;
    Game::Price price;
    price.moneyPriceItems = {PriceItem::Money(currency, Count())};
    return price;
}

} // namespace Quillmont::Game

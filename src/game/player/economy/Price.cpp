/*
 * Adds up the cost entries of the library into one Price and lets parts be taken off until nothing
 * is left. AddMoneyPrice merges entries so that each currency gets one item, and GetCurrencyCount
 * relies on this when it reads the first match. Amounts that fall below 0 are logged and kept, not
 * cut off.
 */
#include "game/player/economy/Price.h"
#include "core/logging/Debug.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include <algorithm>

namespace Quillmont::Game {

void PriceData::Money::Fields(Base::JsonFields& f) { f("currencyID", currencyID)("count", count); }

void PriceData::Data::Fields(Base::JsonFields& f) {
    // While reading, the values are still at their defaults, so the key must be named regardless.
    // Only writing may leave it out.
    if (f.IsReading() || !currency.empty()) f("currency", currency);
    if (f.IsReading() || lives != 0) f("lives", lives);
}

void PriceData::Fields(Base::JsonFields& f) {
    f("id", id);
    if (f.IsReading() || otherId != 0) f("_id", otherId);
    f("data", data);
}

// With `id` 0 and `otherId` 3 the answer is 3, which is lives. With neither above 0 it is 0, which
// the constructor of Price skips.
int PriceData::Id() const { return id > 0 ? id : std::max(otherId, 0); }

int PriceData::GetCurrencyCount(int currencyId) const {
    const auto found = std::ranges::find(data.currency, currencyId, &Money::currencyID);
    return found == data.currency.end() ? 0 : found->count;
}

// Lives are told by type first, because their item carries the id 3, which would otherwise be
// looked up as a currency.
std::string_view PriceItem::Picture() const { return type == LIVES ? "lives" : CurrencyLibrary::Picture(id); }

// Money adds up while lives are replaced: entries of 5 and 7 in one currency cost 12, but entries
// of 1 and 2 lives cost 2.
Price::Price(const std::vector<PriceData>& entries) {
    for (const PriceData& entry : entries) {
        if (entry.Id() == PriceItem::CURRENCY)
            for (const PriceData::Money& each : entry.data.currency) AddMoneyPrice(each.currencyID, each.count);
        else if (entry.Id() == PriceItem::LIVES) lives.value = entry.data.lives;
    }
}

void Price::AddMoneyPrice(int currencyId, int count) {
    const auto found = std::ranges::find(moneyPriceItems, currencyId, &PriceItem::id);
    if (found == moneyPriceItems.end()) moneyPriceItems.push_back(PriceItem::Money(currencyId, count));
    else found->value += count;
}

int Price::GetCurrencyCount(int currencyId) const {
    const auto found = std::ranges::find(moneyPriceItems, currencyId, &PriceItem::id);
    return found == moneyPriceItems.end() ? 0 : found->value;
}

int Price::GetSoft() const { return GetCurrencyCount(CurrencyLibrary::SOFT_ID); }
int Price::GetHard() const { return GetCurrencyCount(CurrencyLibrary::HARD_ID); }
int Price::GetBPToken() const { return GetCurrencyCount(CurrencyLibrary::BP_TOKEN_ID); }
int Price::GetHub() const { return GetCurrencyCount(CurrencyLibrary::HUB_ID); }
int Price::GetGacha() const { return GetCurrencyCount(CurrencyLibrary::GACHA); }

// Items that were paid off stay in the list with value 0, so the values are tested and not the
// length. An amount below 0 does not count as empty.
bool Price::IsEmpty() const {
    return lives.value == 0 &&
           std::ranges::all_of(moneyPriceItems, [](const PriceItem& item) { return item.value == 0; });
}

void Price::SubstractPricePart(const PriceItem& part) {
    if (part.type == PriceItem::LIVES) ChangeLivesItem(-part.value);
    else if (part.type == PriceItem::CURRENCY) ChangeMoneyItem(part.id, -part.value);
}

void Price::ChangeMoneyItem(int currencyId, int delta) {
    // The id is compared first, so the change reaches only the matching item. For a currency that
    // the price lacks nothing happens, and no item is added.
    for (PriceItem& item : moneyPriceItems)
        if (item.id == currencyId && (item.value += delta) < 0)
            Core::Debug::LogErrorFormat("Price : ChangeMoneyItem -> CurrencyID : {0}, {1}", currencyId, item.value);
}

void Price::ChangeLivesItem(int delta) {
    if ((lives.value += delta) < 0) Core::Debug::LogErrorFormat("Price : ChangeLivesItem -> {0}", lives.value);
}

// Replaces the first money item, whatever its currency, and leaves other items and lives as they
// are. `npcSkinCoef` is the new amount itself and does not multiply the old one.
void Price::ConverseNpcAd() {
    const ControlClient* control = ControlLibrary::Client();
    if (!control || !control->adConversion.platforms) return;
    const PriceItem price = PriceItem::Money(CurrencyLibrary::HARD_ID, control->adConversion.npcSkinCoef);
    if (moneyPriceItems.empty()) moneyPriceItems.push_back(price);
    else moneyPriceItems[0] = price;
}

} // namespace Quillmont::Game

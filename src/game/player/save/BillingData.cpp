/*
 * Keeps the payments and the totals drawn from them. AddItem refuses a repeated payment, else
 * works out the sums, maxima and count from the whole list, so they can't drift from the items.
 */
#include "game/player/save/BillingData.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Game::Save {

// At the default rounding mode 0.125 becomes 12.5, then 12, and gives 0.12.
double RoundToCents(double price) { return std::nearbyint(price * 100) / 100; }

void BillingItem::Fields(Base::JsonFields& f) {
    f("timestamp", timestamp)("platform", platform)("bankId", bankId)("price", price);
    f("priceTargeting", priceTargeting)("googleOrderId", googleOrderId);
}

void BillingData::Fields(Base::JsonFields& f) {
    f("count", count)("paid", paid)("max", max)("paidV2", paidV2)("maxV2", maxV2)("items", items);
}

bool BillingData::AddItem(const BillingItem& item) {
    // The price plays no part: the same timestamp and bankId with another price is still refused,
    // and no total changes.
    if (std::ranges::any_of(items, [&](const BillingItem& other) { return other.IsSamePayment(item); })) return false;
    items.push_back(item);
    double sum = 0, sumV2 = 0;
    // The item just pushed guarantees that there is a first one.
    max = items[0].price;
    maxV2 = items[0].priceTargeting;
    for (const BillingItem& each : items) {
        sum += each.price;
        sumV2 += each.priceTargeting;
        max = std::max(max, each.price);
        maxV2 = std::max(maxV2, each.priceTargeting);
    }
    paid = RoundToCents(sum);
    paidV2 = RoundToCents(sumV2);
    count = static_cast<int>(items.size());
    return true;
}

void BillingData::RoundItems() {
    max = RoundToCents(max);
    maxV2 = RoundToCents(maxV2);
    for (BillingItem& item : items) item.price = RoundToCents(item.price);
}

} // namespace Quillmont::Game::Save

#pragma once
#include "base/Json.h"

namespace Quillmont::Game::Save {

/// To the second decimal, halves to the even one.
double RoundToCents(double price);

struct BillingItem {
    std::int64_t timestamp = 0; ///< milliseconds
    std::string platform;       ///< of the device that paid
    int bankId = 0;
    double price = 0;          ///< in US dollars
    double priceTargeting = 0; ///< what targeting rules count
    std::string googleOrderId;

    void Fields(Base::JsonFields& f);
    bool IsSamePayment(const BillingItem& other) const {
        return timestamp == other.timestamp && bankId == other.bankId;
    }
    bool operator==(const BillingItem&) const = default;
};

/// All payments of the player with their sums.
struct BillingData {
    int count = 0;
    double paid = 0, max = 0;     ///< of the prices
    double paidV2 = 0, maxV2 = 0; ///< of the prices for targeting
    std::vector<BillingItem> items;

    /// False when it is there already.
    bool AddItem(const BillingItem& item);
    void RoundItems();

    void Fields(Base::JsonFields& f);
    bool operator==(const BillingData&) const = default;
};

} // namespace Quillmont::Game::Save

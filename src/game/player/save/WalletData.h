#pragma once
#include "base/Json.h"

namespace Quillmont::Game::Save {

struct LivesData {
    int count = 5;
    int lastAutoIncrementStamp = 0; ///< seconds of the game's clock, as the next one
    int infiniteLivesEndStamp = 0;
    int maxCount = 0; ///< 0: not set yet

    void Fields(Base::JsonFields& f);
    bool operator==(const LivesData&) const = default;
};

struct CurrencyCounts {
    int currencyId = 0;
    int count = 0;

    void Fields(Base::JsonFields& f);
    bool operator==(const CurrencyCounts&) const = default;
};

struct MoneyData {
    /// An old record may lack some.
    std::vector<CurrencyCounts> currencyCounts{{1}, {2}, {3}, {4}, {6}, {7}};

    void Fields(Base::JsonFields& f);
    bool operator==(const MoneyData&) const = default;
};

struct BoostItem {
    int id = 0;
    int count = 0;
    bool unlimited = false;
    int endTimestamp = 0; ///< of an unlimited time

    void Fields(Base::JsonFields& f);
    bool operator==(const BoostItem&) const = default;
};

struct BoostData {
    std::vector<BoostItem> boosts;
    std::vector<int> boostsIdHasUsedOnce;
    int unlimitedBoostEndStamp = 0;

    void Fields(Base::JsonFields& f);
    bool operator==(const BoostData&) const = default;
};

} // namespace Quillmont::Game::Save

/*
 * Gives the JSON keys of lives, money and boosts, where the lists hold records with `Fields` of
 * their own.
 */
#include "game/player/save/WalletData.h"

namespace Quillmont::Game::Save {

void LivesData::Fields(Base::JsonFields& f) {
    f("count", count)("lastAutoIncrementStamp", lastAutoIncrementStamp);
    f("infiniteLivesEndStamp", infiniteLivesEndStamp)("maxCount", maxCount);
}

void CurrencyCounts::Fields(Base::JsonFields& f) { f("currencyId", currencyId)("count", count); }

void MoneyData::Fields(Base::JsonFields& f) { f("currencyCounts", currencyCounts); }

void BoostItem::Fields(Base::JsonFields& f) {
    f("id", id)("count", count)("unlimited", unlimited)("endTimestamp", endTimestamp);
}

// The end stamp here stands beside the `endTimestamp` of each single boost; neither is derived
// from the other here.
void BoostData::Fields(Base::JsonFields& f) {
    f("boosts", boosts)("boostsIdHasUsedOnce", boostsIdHasUsedOnce)("unlimitedBoostEndStamp", unlimitedBoostEndStamp);
}

} // namespace Quillmont::Game::Save

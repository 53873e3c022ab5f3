/*
 * Maps a reward entry to and from JSON and answers questions about its contents. One Fields method
 * serves both directions, as the JsonFields it gets is either reading or writing. DropData::Fields
 * hands over `data` as a whole, and Data::Fields names its lists and amounts. The getters at the
 * end look straight into the lists, without regard to `id`.
 */
#include "game/player/economy/DropData.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

// `id` picks the field to compare, so one function serves money and boosts. The first match
// counts: of {2, 5} and {2, 3}, asking for 2 gives 5. No match gives 0.
template<class Entry>
int CountOf(const std::vector<Entry>& entries, int Entry::*id, int wanted) {
    const auto found = std::ranges::find(entries, wanted, id);
    return found == entries.end() ? 0 : found->count;
}

} // namespace

void DropData::Money::Fields(Base::JsonFields& f) { f("currencyID", currencyID)("count", count); }
void DropData::Boost::Fields(Base::JsonFields& f) { f("boostID", boostID)("count", count); }
void DropData::DecorSkin::Fields(Base::JsonFields& f) { f("decor", decor); }
void DropData::WardrobeSkin::Fields(Base::JsonFields& f) { f("wardrobe", wardrobe); }
void DropData::TokenMultiplier::Fields(Base::JsonFields& f) { f("multiplier", multiplier)("count", count); }

void DropData::MoneyChance::Fields(Base::JsonFields& f) {
    f("weight", weight);
    // Goes through the same `f`, so the weight and the base's keys lie side by side in one object.
    Money::Fields(f);
}
void DropData::BoostChance::Fields(Base::JsonFields& f) {
    f("weight", weight);
    Boost::Fields(f);
}
void DropData::InfiniteLivesChance::Fields(Base::JsonFields& f) { f("weight", weight)("duration", duration); }
void DropData::WardrobeSkinChance::Fields(Base::JsonFields& f) { f("weight", weight)("wardrobeID", wardrobeID); }
void DropData::DecorChance::Fields(Base::JsonFields& f) { f("weight", weight)("decorID", decorID); }

void DropData::Data::Fields(Base::JsonFields& f) {
    const auto part = [&f](std::string_view key, auto& field) {
        // When reading, the fields still have their defaults, so the comparison alone would skip
        // them all. When writing, an empty list or a 0 is left out. The comparison is why the
        // structs in here need an operator==.
        if (f.IsReading() || field != std::remove_reference_t<decltype(field)>()) f(key, field);
    };
    part("currency", currency);
    part("boost", boost);
    part("unlBoost", unlBoost);
    part("lives", lives);
    part("unlLives", unlLives);
    part("decorSkin", decorSkin);
    part("wardrobeSkin", wardrobeSkin);
    part("weight", weight);
    part("currencyCategory", currencyCategory);
    part("boostsCategory", boostsCategory);
    part("unlBoostsCategory", unlBoostsCategory);
    part("infLivesCategory", infLivesCategory);
    part("wardrobeSkinsCategory", wardrobeSkinsCategory);
    part("decorCategory", decorCategory);
    part("bpTokenMultiplier", bpTokenMultiplier);
}

void DropData::Fields(Base::JsonFields& f) { f("id", id)("data", data); }

int DropData::GetCurrencyCount(int currencyId) const { return CountOf(data.currency, &Money::currencyID, currencyId); }
int DropData::GetBoostCount(int boostId) const { return CountOf(data.boost, &Boost::boostID, boostId); }
int DropData::GetBoostUnlimitedDuration(int boostId) const { return CountOf(data.unlBoost, &Boost::boostID, boostId); }

// The first filled list in this order decides, and an entry is expected to fill just one. For
// currency the first chance speaks for the whole list: a currencyID of 1 there gives Coins,
// another one gives Money.
DropData::DropCategory DropData::GetCategory() const {
    if (!data.currencyCategory.empty())
        return data.currencyCategory[0].currencyID == 1 ? DropCategory::Coins : DropCategory::Money;
    if (!data.boostsCategory.empty()) return DropCategory::Boosts;
    if (!data.unlBoostsCategory.empty()) return DropCategory::UnlBoosts;
    if (!data.wardrobeSkinsCategory.empty()) return DropCategory::WardrobeSkins;
    if (!data.decorCategory.empty()) return DropCategory::Decor;
    if (!data.infLivesCategory.empty()) return DropCategory::InfLives;
    throw Base::Error("unknow DropCategory");
}

} // namespace Quillmont::Game

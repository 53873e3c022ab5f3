/*
 * Reads boosts from JSON and maps currencies and boosts to the names of their sprites. Currency
 * sprites come from a fixed table in code, while boost sprites are built from the id.
 */
#include "game/player/library/EconomyLibraries.h"

namespace Quillmont::Game {

CurrencyLibrary::CurrencyLibrary() : BaseItemListLibrary("currency", false) {}
BoostLibrary::BoostLibrary() : BaseItemListLibrary("boost", false) {}

std::string_view CurrencyLibrary::Picture(int currencyId) {
    switch (currencyId) {
    case SOFT_ID:
        return "meta_money";
    case HARD_ID:
        return "hard_money_01";
    case BP_TOKEN_ID:
        return "bp_token";
    case HUB_ID:
        return "hub_money";
    case GACHA:
        return "gacha_money";
    default:
        return {};
    }
}

void BoostLibItem::Properties::Fields(Base::JsonFields& f) { f("value", value)("field", field); }

void BoostLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("title", title)("description", description)("properties", properties);
}

// Takes the value of the first property whose field is exactly "turns"; without one the boost
// gives 0.
int BoostLibItem::GetTurns() const {
    const auto found = std::ranges::find(properties, "turns", &Properties::field);
    return found == properties.end() ? 0 : found->value;
}

// The "0" is a fixed part of the name, not padding: id 7 gives "boost_07.png" and id 10 gives
// "boost_010.png".
std::string BoostLibItem::ImagePath(int boostId) { return "boost_0" + std::to_string(boostId) + ".png"; }
std::string BoostLibItem::WhiteImagePath() const { return "boost_0" + std::to_string(id) + "_white.png"; }

} // namespace Quillmont::Game

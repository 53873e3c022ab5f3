/*
 * Turns the short forms of a record into the lists that the game reads. The public WriteOut goes
 * down through the record; the key above a value chooses the form, and the value is replaced in
 * place before the walk goes on into it. Names of currencies, boosts and skins are still names
 * afterwards, under keys such as "currencyID". A reward or a step that no form knows throws
 * Base::Error.
 */
#include "baker/library/Shorthand.h"
#include "base/Error.h"
#include "base/Text.h"
#include "game/player/economy/DropKinds.h"
#include <algorithm>

namespace Quillmont::Bake {

using Base::Json;

namespace {

using Game::DropItem;

Json Object(std::initializer_list<Json::Member> members) {
    Json object = Json::Object();
    for (const auto& [key, value] : members) object.Set(key, value);
    return object;
}

Json List(Json item) {
    Json list = Json::Array();
    list.Add(std::move(item));
    return list;
}

Json Numbered(int id, std::string_view key, Json value) {
    return Object({{"id", id}, {"data", Object({{std::string(key), std::move(value)}})}});
}

// A list even for a single thing: "currencyID", "soft" and 40 give [{"currencyID": "soft",
// "count": 40}].
Json Count(std::string_view idKey, const std::string& name, const Json& count) {
    return List(Object({{std::string(idKey), name}, {"count", count}}));
}

Json Skins(std::string_view key, const Json& names) {
    Json skins = Json::Array();
    for (const Json& name : names.Items()) skins.Add(Object({{std::string(key), name}}));
    return skins;
}

/// An entry of a reward or a price, as the game reads it.
Json Entry(int type, Json value) {
    // The key below "data" comes from the game's own table of kinds and is not repeated here. A
    // kind without a row has no key to be written under, hence the error.
    const Game::DropKind* kind = Game::DropKind::Find(type);
    if (!kind) throw Base::Error(Base::Format("DropKinds.cpp has no row for rewards of the kind {0}", type));
    return Numbered(type, kind->part, std::move(value));
}

// Most members become one entry each, but "endless" and "moreTokens" give one for each member
// inside them. Currencies and boosts are asked first, so one that was named "lives" would hide the
// word of that name below.
Json Drops(const Json& written, const ShorthandNames& names) {
    Json drops = Json::Array();
    for (const auto& [name, value] : written.Members()) {
        if (names.currencies.contains(name))
            drops.Add(Entry(DropItem::CURRENCY_DROP, Count("currencyID", name, value)));
        else if (names.boosts.contains(name)) drops.Add(Entry(DropItem::BOOST_DROP, Count("boostID", name, value)));
        else if (name == "lives") drops.Add(Entry(DropItem::LIVES_DROP, value));
        else if (name == "endlessLives") drops.Add(Entry(DropItem::INFINITE_LIVES_DROP, value));
        else if (name == "decor") drops.Add(Entry(DropItem::DECOR_SKIN, Skins("decor", value)));
        else if (name == "clothes") drops.Add(Entry(DropItem::WARDROBE_SKIN, Skins("wardrobe", value)));
        else if (name == "endless")
            for (const auto& [boost, minutes] : value.Members())
                drops.Add(Entry(DropItem::UNLIMITED_BOOST_DROP, Count("boostID", boost, minutes)));
        else if (name == "moreTokens")
            for (const auto& [times, minutes] : value.Members())
                drops.Add(Entry(DropItem::BP_TOKEN_MULTIPLIER,
                                Object({{"multiplier", Base::ParseInt(times).value_or(0)}, {"count", minutes}})));
        else throw Base::Error("nobody knows what is won with " + name);
    }
    return drops;
}

// Every name but "lives" is taken for a currency and is not looked up here, which is why this
// needs no ShorthandNames.
Json Prices(const Json& written) {
    Json prices = Json::Array();
    for (const auto& [name, value] : written.Members())
        prices.Add(name == "lives" ? Entry(DropItem::LIVES_DROP, value)
                                   : Entry(DropItem::CURRENCY_DROP, Count("currencyID", name, value)));
    return prices;
}

Json Step(const std::string& written) {
    if (written == "go") return Object({{"type", "goToCurrentRangeScreen"}});
    if (written == "scene") return Object({{"type", "cutscene"}});
    if (!written.starts_with("talk ")) throw Base::Error("a step is go, scene or talk NAME, not " + written);
    // The first five characters are "talk " with its space, so "talk c1-dust" leaves the name
    // "c1-dust".
    return Object({{"type", "dialog"}, {"stepDialog", Object({{"dialog", written.substr(5)}, {"closeDialog", true}})}});
}

/// {"c1-lamp": ["c1-dust"]}: each quest with those that come first.
Json Quests(const Json& written) {
    Json quests = Json::Array();
    for (const auto& [quest, others] : written.Members())
        quests.Add(Object({{"questId", quest}, {"requirements", others}}));
    return quests;
}

bool IsOneOf(std::string_view key, std::initializer_list<std::string_view> keys) {
    return std::ranges::find(keys, key) != keys.end();
}

bool IsTargeting(std::string_view key) {
    return key == "targeting" || key.ends_with("Targeting") ||
           IsOneOf(key, {"hideOnLevels", "postboxLvl", "enableRunnerMetagame"});
}

void WriteOut(const std::string& key, Json& value, const ShorthandNames& names) {
    // Only an object is shorthand for these keys. A list below the same key is taken as written
    // out already and is left as it is.
    if (value.IsObject()) {
        if (IsOneOf(key, {"drop", "drops", "dayDrop", "dailyDrop", "initialDrops", "fbReward", "reward", "free", "paid",
                           "promo"}))
            value = Drops(value, names);
        else if (key == "price") value = Prices(value);
        else if (key == "quests") value = Quests(value);
        else if (IsTargeting(key)) value = List(Object({{"data", value}}));
    }
    // Only steps written as text are replaced; one that is an object already stays and is searched
    // by the loops below like anything else.
    if (IsOneOf(key, {"before", "after"}))
        for (Json& step : value.Items())
            if (step.IsText()) step = Step(step.AsText());
    // Items get an empty key, which fits no form, so the key of a list is not applied to its items
    // as well. The walk also enters what was just written out and finds short forms inside it.
    for (Json& item : value.Items()) WriteOut("", item, names);
    for (auto& [inner, member] : value.Members()) WriteOut(inner, member, names);
}

} // namespace

// Starts with the members, since the record itself has no key that could choose a form.
void WriteOut(Json& record, const ShorthandNames& names) {
    for (auto& [key, value] : record.Members()) WriteOut(key, value, names);
}

} // namespace Quillmont::Bake

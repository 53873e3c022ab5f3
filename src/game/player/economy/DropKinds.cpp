/*
 * Holds the table of reward kinds and the small functions that make their labels and pictures.
 * Code elsewhere asks the table by type, or walks it with ForEachDrop, instead of switching on the
 * kind. An entry names either a list or a single sum of `Drops` through a pointer to member, and
 * code that finds no `sum` uses `items` unchecked, so each entry must have one of the two.
 */
#include "game/player/economy/DropKinds.h"
#include "core/util/TimeUtil.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

std::string Times(int count) { return "x" + std::to_string(count); }

std::string Minutes(const DropItem& item) {
    return std::to_string(item.value) + LocaleLibrary::Text("shared.time.minutes");
}

std::string LivesLabel(const DropItem& item) { return Times(item.value); }

std::string MoneyLabel(const DropItem& item) {
    // An amount of 5 reads "x5" for this token and "5" for other currencies.
    return item.id == CurrencyLibrary::BP_TOKEN_ID ? Times(item.value) : std::to_string(item.value);
}

/// Extra moves are counted in moves.
std::string BoostLabel(const DropItem& item) {
    // Other boosts skip the library and show their amount. The amount is also the way out when the
    // library lacks the extra moves.
    const BoostLibItem* boost =
        item.id == BoostLibrary::ID_EXTRA_MOVES ? BoostLibrary::Get().GetItem(item.id) : nullptr;
    return Times(boost ? boost->GetTurns() : item.value);
}

// Shows how long the multiplier lasts, not how much it multiplies: the minutes are in `value`, the
// multiplier itself in `id`. So 90 goes in as 5400 seconds.
std::string MultiplierLabel(const DropItem& item) {
    const Core::TimeUtil::Time words{LocaleLibrary::Text("shared.time.seconds"),
                                     LocaleLibrary::Text("shared.time.minutes"),
                                     LocaleLibrary::Text("shared.time.hours"), LocaleLibrary::Text("shared.time.days")};
    return Core::TimeUtil::GetShortTimeInHoursAndMin(words, item.value * Core::TimeUtil::SECONDS_PER_MINUTE, false, 2);
}

std::string MoneyPicture(const DropItem& item) { return std::string(CurrencyLibrary::Picture(item.id)); }
std::string BoostPicture(const DropItem& item) { return BoostLibItem::ImagePath(item.id); }

using EMore = DropKind::EMore;
using EPlace = EDropPlace;

/// Their order is that of stored rewards.
constexpr DropKind KINDS[] = {
    {.type = DropItem::BOOST_DROP,
     .part = "boost",
     .items = &Drops::boosts,
     .weight = 2,
     .picture = BoostPicture,
     .label = BoostLabel},
    {.type = DropItem::UNLIMITED_BOOST_DROP,
     .part = "unlBoost",
     .items = &Drops::unlimitedBoosts,
     .weight = 3,
     .picture = BoostPicture,
     .label = Minutes},
    {.type = DropItem::CURRENCY_DROP,
     .part = "currency",
     .items = &Drops::money,
     .more = EMore::Apart,
     .place = EPlace::Money,
     .fliesInParts = true,
     .weight = 1,
     .picture = MoneyPicture,
     .label = MoneyLabel},
    {.type = DropItem::LIVES_DROP,
     .part = "lives",
     .sum = &Drops::lives,
     .place = EPlace::Lives,
     .fliesInParts = true,
     .weight = 4,
     .picture = [](const DropItem&) -> std::string { return "meta_heart_01"; },
     .label = LivesLabel},
    {.type = DropItem::INFINITE_LIVES_DROP,
     .part = "unlLives",
     .sum = &Drops::infiniteLives,
     .place = EPlace::Lives,
     .weight = 5,
     .picture = [](const DropItem&) -> std::string { return "ico_infLives"; },
     .label = Minutes},
    {.type = DropItem::DECOR_SKIN,
     .part = "decorSkin",
     .items = &Drops::decorSkins,
     .more = EMore::Once,
     .place = EPlace::House,
     .weight = 6},
    {.type = DropItem::WARDROBE_SKIN,
     .part = "wardrobeSkin",
     .items = &Drops::wardrobeSkins,
     .more = EMore::Once,
     .place = EPlace::Wardrobe,
     .weight = 6},
    {.type = DropItem::BP_TOKEN_MULTIPLIER,
     .part = "bpTokenMultiplier",
     .items = &Drops::bpTokenMultiplier,
     .more = EMore::Apart,
     .weight = 7,
     .picture = [](const DropItem&) -> std::string { return "bp_token"; },
     .label = MultiplierLabel},
};

} // namespace

// The order of the table is the order in which ForEachDrop visits, and so that of GetAllDropItems
// and GetAllDropDatas. The span stays valid while the program runs, as the table is static.
std::span<const DropKind> DropKind::All() { return KINDS; }

// Null for a type outside the table, among them the categories that a reward is drawn from. A new
// kind needs cases in DropItem::ConvertToDropData and Drops::AddToDrops too, as both switch on the
// type and throw for one they don't know.
const DropKind* DropKind::Find(int type) {
    const auto found = std::ranges::find(KINDS, type, &DropKind::type);
    return found == std::end(KINDS) ? nullptr : found;
}

EDropPlace DropKind::PlaceOf(const DropItem& item) {
    const DropKind* kind = Find(item.type);
    // Play is also what an entry gets when it names no place, as with the boosts and the token
    // multiplier.
    return kind ? kind->place : EDropPlace::Play;
}

} // namespace Quillmont::Game

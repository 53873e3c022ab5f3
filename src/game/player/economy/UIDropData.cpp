#include "game/player/economy/UIDropData.h"
#include "core/util/TimeUtil.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"

namespace Quillmont::Game {
namespace {

std::string Minutes(const DropItem& item) {
    return std::to_string(item.value) + LocaleLibrary::Text("shared.time.minutes");
}

std::string Times(int count) { return "x" + std::to_string(count); }

std::string MoneyLabel(const DropItem& item) {
    return item.id == CurrencyLibrary::BP_TOKEN_ID ? Times(item.value) : std::to_string(item.value);
}

/// Extra moves are counted in moves.
std::string BoostLabel(const DropItem& item) {
    const BoostLibItem* boost =
        item.id == BoostLibrary::ID_EXTRA_MOVES ? BoostLibrary::Get().GetItem(item.id) : nullptr;
    return Times(boost ? boost->GetTurns() : item.value);
}

std::string MultiplierLabel(const DropItem& item) {
    const Core::TimeUtil::Time words{LocaleLibrary::Text("shared.time.seconds"),
                                     LocaleLibrary::Text("shared.time.minutes"),
                                     LocaleLibrary::Text("shared.time.hours"), LocaleLibrary::Text("shared.time.days")};
    return Core::TimeUtil::GetShortTimeInHoursAndMin(words, item.value * Core::TimeUtil::SECONDS_PER_MINUTE, false, 2);
}

} // namespace

std::vector<UIDropData> ToUIDrops(const Drops& drops) {
    std::vector<UIDropData> shown;
    for (const DropItem& item : drops.unlimitedBoosts) shown.push_back({item, Minutes(item), true, 3});
    if (drops.lives.value != 0) shown.push_back({drops.lives, Times(drops.lives.value), false, 4});
    if (drops.infiniteLives.value != 0) shown.push_back({drops.infiniteLives, Minutes(drops.infiniteLives), false, 5});
    for (const DropItem& item : drops.money)
        if (item.value != 0) shown.push_back({item, MoneyLabel(item), false, 1});
    for (const DropItem& item : drops.bpTokenMultiplier) shown.push_back({item, MultiplierLabel(item), false, 7});
    for (const DropItem& item : drops.boosts) shown.push_back({item, BoostLabel(item), false, 2});
    for (const DropItem& item : drops.wardrobeSkins) shown.push_back({item, {}, false, 6});
    for (const DropItem& item : drops.decorSkins) shown.push_back({item, {}, false, 6});
    return shown;
}

} // namespace Quillmont::Game

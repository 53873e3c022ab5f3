/*
 * Binds the JSON keys of made-up rivals and their names, and picks rivals out of the loaded list.
 * A bot's binding adds the shared item keys and then its own, and its nested groups bind their
 * keys in turn. Selection compares loaded text, so the strings in the data decide which rivals are
 * found.
 */
#include "game/player/library/BotLibraries.h"

namespace Quillmont::Game {

void BotsLibItem::PlayerPositionModifier::Fields(Base::JsonFields& f) { f("place", place)("modifier", modifier); }
void BotsLibItem::StartingPoints::Fields(Base::JsonFields& f) { f("randomMultiplier", randomMultiplier); }
void BotsLibItem::MultiplierByDay::Fields(Base::JsonFields& f) { f("day", day)("multiplier", multiplier); }

BotsLibrary::BotsLibrary() : BaseItemListLibrary("bots", false) {}
BotNamesLibrary::BotNamesLibrary() : BaseItemListLibrary("botNames", false) {}

void BotsLibItem::GlassesSetOnline::Fields(Base::JsonFields& f) {
    f("time", time)("numberPoints", numberPoints)("playerPositionModifier", playerPositionModifier);
    f("randomMultiplierOnline", randomMultiplierOnline);
}

void BotsLibItem::GlassesSetOffline::Fields(Base::JsonFields& f) {
    f("maximumTime", maximumTime)("scoreInHour", scoreInHour)("playerPositionModifier", playerPositionModifier);
    f("randomMultiplierOffline", randomMultiplierOffline);
}

void BotsLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("type", type)("typeCompetition", typeCompetition)("startingPoints", startingPoints);
    f("multiplierByDay", multiplierByDay)("glassesSetOnline", glassesSetOnline)("glassesSetOffline", glassesSetOffline);
}

void BotNamesLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("name", name);
}

// Both strings must match exactly, case included, and a miss gives an empty vector. The pointers
// lead to the library's own items, so callers must not delete them.
std::vector<BotsLibItem*> BotsLibrary::GetItemsByType(std::string_view type, std::string_view competition) {
    std::vector<BotsLibItem*> items;
    for (BotsLibItem& item : EnumerateItems())
        if (item.type == type && item.typeCompetition == competition) items.push_back(&item);
    return items;
}

} // namespace Quillmont::Game

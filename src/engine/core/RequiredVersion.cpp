/*
 * Finds the lowest format that suffices for a block by looking at which of its fields are really
 * used. Goals, TVs and one format of water have conditions of their own and are decided first.
 * Other blocks go through a table searched from top to bottom, and a block that no row matches
 * needs its own version.
 */
#include "engine/core/RequiredVersion.h"
#include "engine/rules/MechId.h"
#include <algorithm>

namespace Quillmont::Match3 {
namespace {

using namespace MechId;
using Base::Json;

/// Of the rules for a format the first counts whose key says something; the last one has no key. A format without
/// rules needs itself.
struct Rule {
    int mechId, version;
    std::string_view key;
    int needed;
};

constexpr Rule RULES[] = {
    {START_BONUS, 32, "poses", 32},
    {START_BONUS, 32, "", 0},
    {START_BONUS, 40, "prohibitedCells", 40},
    {START_BONUS, 40, "allowanceMarks", 40},
    {START_BONUS, 40, "", 0},
    {PAINTER, 20, "marks", 20},
    {PAINTER, 20, "", 0},
    {PAINTER, 31, "colorGroupMarks", 31},
    {PAINTER, 31, "", 0},
    {SIMPLE_TILE, 20, "tiles", 20},
    {SIMPLE_TILE, 20, "noTiles", 20},
    {SIMPLE_TILE, 20, "goals", 20},
    {SIMPLE_TILE, 20, "", 0},
    {SIMPLE_TILE, 44, "goals", 44},
    {SIMPLE_TILE, 44, "tiles", 20},
    {SIMPLE_TILE, 44, "noTiles", 20},
    {SIMPLE_TILE, 44, "", 0},
    {SIMPLE_TILE, 55, "tiles", 55},
    {SIMPLE_TILE, 55, "noTiles", 55},
    {SIMPLE_TILE, 55, "", 0},
    {LINE, 20, "tiles", 20}, // and the other boost tiles
    {LINE, 20, "", 0},
    {LINE, 50, "gen", 50},
    {LINE, 50, "tiles", 20},
    {LINE, 50, "", 0},
    {KEY, 44, "goal", 44},
    {KEY, 44, "", 36},
    {ICE, 30, "goalId", 30},
    {ICE, 30, "", 20},
    {ICE, 44, "goal", 44},
    {ICE, 44, "", 31},
    {ICE, 73, "altMode", 73},
    {ICE, 73, "", 55},
    {WATER, 44, "goal", 44},
    {WATER, 44, "tiles", 21},
    {WATER, 44, "", 20},
    {WATER, 52, "goal", 52},
    {WATER, 52, "tiles", 52},
    {WATER, 52, "", 20},
    {DUCK, 44, "goal", 44},
    {DUCK, 44, "", 36},
    {COOKIE, 28, "isGoalAll", 28},
    {COOKIE, 28, "", 20},
    {COOKIE, 44, "goal", 44},
    {COOKIE, 44, "isGoalAll", 28},
    {COOKIE, 44, "", 20},
    {BOX, 30, "goalId", 30},
    {BOX, 30, "", 20},
    {BOX, 44, "goal", 44},
    {BOX, 44, "", 20},
    {DONUT_BOX, 44, "goal", 44},
    {DONUT_BOX, 44, "", 20},
    {BUBBLE, 44, "goal", 44},
    {BUBBLE, 44, "", 20},
    {PARQUET, 44, "goal", 44},
    {PARQUET, 44, "", 27},
    {GIFT, 44, "goal", 44},
    {GIFT, 44, "", 42},
    {ROBOT, 44, "goal", 44},
    {ROBOT, 44, "", 34},
    {LOLLIPOP, 44, "goal", 44},
    {LOLLIPOP, 44, "", 35},
    {FLOWER_POT, 44, "goal", 44},
    {FLOWER_POT, 44, "", 42},
    {ENVELOPE, 44, "goal", 44},
    {ENVELOPE, 44, "", 39},
    {ENVELOPE, 73, "altMode", 73},
    {ENVELOPE, 73, "", 55},
    {BUSH, 43, "", 41},
    {BUSH, 44, "goal", 44},
    {BUSH, 44, "", 41},
    {RULER, 44, "goal", 44},
    {RULER, 44, "", 42},
    {FOLIAGE, 44, "goal", 44},
    {FOLIAGE, 44, "", 43},
    {CHAIN, 47, "goal", 47},
    {CHAIN, 47, "", 45},
    {FILM_REEL, 73, "altMode", 73},
    {FILM_REEL, 73, "", 55},
};

// An empty array and the number 0 count as unused; what is neither array nor number is judged by
// AsBool.
bool SaysSomething(const Json& value) {
    return value.IsArray() ? !value.Items().empty() : value.IsNumber() ? value.AsDouble() != 0 : value.AsBool();
}

/// A goal of the mode that collects, and a fourth goal, came later.
int GoalVersion(int version, const Json& data) {
    constexpr int COLLECT = 2;
    constexpr std::size_t MOST_ONCE = 3;
    const std::vector<Json>& goals = data["goals"].Items();
    // The count is tested before the mode, so four goals in version 81 give 81 whatever they are.
    // Three goals with a collecting one give 76, and without one 55.
    if (version == 81 && goals.size() > MOST_ONCE) return 81;
    const bool collects = std::ranges::any_of(goals, [](const Json& goal) { return goal["a"].AsInt() == COLLECT; });
    return collects && version >= 76 ? 76 : 55;
}

int TvVersion(const Json& data) {
    const auto hasTargets = [](const Json& tv) { return SaysSomething(tv["pcl"]) || SaysSomething(tv["hpcl"]); };
    // One TV with either list of targets filled is enough to need 48.
    return std::ranges::any_of(data["tvs"].Items(), hasTargets) ? 48 : 46;
}

} // namespace

int GetMinRequiredVersion(int mechId, int version, const Json& data) {
    if (mechId == GOAL) return GoalVersion(version, data);
    if (mechId == TV && version == 48) return TvVersion(data);
    // Stands apart from the table because a row tests a single key, while here a goal counts only
    // with both an id above 0 and a direction other than 0.
    if (mechId == WATER && version == 21)
        return SaysSomething(data["tiles"]) || (data["goalId"].AsInt() > 0 && data["goalDir"].AsInt() != 0) ? 21 : 20;
    // These boost tiles share the rows of LINE, so a change to those rows changes all four.
    const int ruled = mechId == BOMB || mechId == JET || mechId == COLOR_BOMB ? LINE : mechId;
    for (const Rule& rule : RULES)
        if (rule.mechId == ruled && rule.version == version && (rule.key.empty() || SaysSomething(data[rule.key])))
            return rule.needed;
    // LINE in version 47 has no row, for example, and gives 47.
    return version;
}

} // namespace Quillmont::Match3

#include "m3/RandomLevel.h"
#include "base/Json.h"

namespace Quillmont::M3Tool {

using Base::Json;

RandomLevelOptions ChooseOptions(Base::Random& random) {
    RandomLevelOptions options;
    options.rowCount = random.Range(5, 12);
    options.colCount = random.Range(5, 10);
    options.colorCount = random.Range(3, 6);
    options.holePercent = random.Range(0, 3) * 8;
    options.boostPercent = std::max(0, random.Range(-2, 3)) * 15;
    return options;
}

namespace {

Json Object(std::initializer_list<std::pair<const char*, Json>> members) {
    Json made = Json::Object();
    for (const auto& [key, value] : members) made.Set(key, value);
    return made;
}

Json List(std::initializer_list<Json> items) {
    Json made = Json::Array();
    for (const Json& item : items) made.Add(item);
    return made;
}

} // namespace

std::string MakeRandomLevel(const RandomLevelOptions& options, Base::Random& random) {
    Json cells = Json::Array(), generators = Json::Array(), colors = Json::Array(), tiles = Json::Array(),
         weights = Json::Array();
    for (int i = 0; i < options.rowCount * options.colCount; ++i) {
        const bool isTop = i < options.colCount;
        if (isTop || random.Range(0, 100) >= options.holePercent) cells.Add(i);
        if (isTop) generators.Add(Object({{"p", i}, {"d", 2}}));
    }
    const auto addTile = [&](int mechId, int subId, double weight) {
        tiles.Add(Object({{"m", mechId}, {"t", subId}}));
        weights.Add(weight);
    };
    for (int color = 1; color <= options.colorCount; ++color) {
        colors.Add(color);
        addTile(40, color, (100.0 - options.boostPercent) / options.colorCount);
    }
    constexpr std::pair<int, int> BOOSTS[] = {{41, 1}, {41, 2}, {42, 1}, {43, 1}, {44, 1}};
    if (options.boostPercent > 0)
        for (const auto& [mechId, subId] : BOOSTS)
            addTile(mechId, subId, options.boostPercent / static_cast<double>(std::size(BOOSTS)));
    Json blocks = Json::Array();
    const auto add = [&blocks](const char* id, int version, const Json& data) {
        blocks.Add(Object({{"id", id}, {"reqVer", version}, {"data", data.Write()}}));
    };
    add("board", 3, Object({{"rowCount", options.rowCount}, {"colCount", options.colCount}, {"cells", cells}}));
    add("progression", 31, Object({{"pages", List({Object({{"row", 0}, {"col", 0}})})}, {"single", 1}}));
    add("turn", 20, Object({{"count", options.turnCount}}));
    add("generator", 50,
        Object({{"colors", colors},
                {"tiles", tiles},
                {"usuals", Object({{"layouts", generators}, {"props", Object({{"w", weights}})}})}}));
    add("goal", 81,
        Object({{"goals",
                 List({Object({{"dmi", 20}, {"smi", 40}, {"c", 4 * options.turnCount}, {"si", 1}, {"a", 0}})})}}));
    return Object({{"project", "maple-grove"},
                   {"buildVer", 84},
                   {"buildMinorVer", 10},
                   {"buildCoreVer", 3},
                   {"blocks", blocks}})
        .Write();
}

} // namespace Quillmont::M3Tool

/*
 * Draws what a random level is made of, and builds the draft from it. ChooseOptions settles size,
 * colours, holes, boosts and elements; DraftRandomLevel then lets each element add itself to one
 * shared draft, and fills in a tile goal at the end. Both draw from the generator they are given,
 * so the order of the draws decides what a seed yields.
 */
#include "m3/RandomLevel.h"
#include "engine/rules/MechId.h"
#include "m3/LevelParts.h"

namespace Quillmont::M3Tool {

using namespace Match3;

RandomLevelOptions ChooseOptions(Base::Random& random) {
    RandomLevelOptions options;
    // One board in four has 12 to 29 rows, the others 5 to 11.
    options.rowCount = random.Range(0, 4) == 0 ? random.Range(12, 30) : random.Range(5, 12);
    options.colCount = random.Range(5, 10);
    options.colorCount = random.Range(3, 6);
    options.holePercent = random.Range(0, 3) * 8;
    // The draw runs from -2 to 2, so three in five levels get no boosts, and the others 15 or 30
    // percent.
    options.boostPercent = std::max(0, random.Range(-2, 3)) * 15;
    options.tileGoalCount = random.Range(10, 70);
    const std::span<const LevelPart> parts = LevelParts();
    // A part that clashes with an earlier one is dropped without another draw, so three draws may
    // leave fewer elements.
    for (int i = random.Range(0, 4); i > 0; --i) {
        const LevelPart& part = parts[static_cast<std::size_t>(random.Next() % parts.size())];
        if (std::ranges::all_of(options.mechIds, [&](int id) { return GetAlong(part, *FindLevelPart(id)); }))
            options.mechIds.push_back(part.mechId);
    }
    return options;
}

namespace {

/// Simple tiles weigh 1 each.
void AddBoostTiles(LevelDraft& draft, const RandomLevelOptions& options) {
    constexpr std::pair<int, int> KINDS[] = {
        {MechId::LINE, 1}, {MechId::LINE, 2}, {MechId::BOMB, 1}, {MechId::JET, 1}, {MechId::COLOR_BOMB, 1}};
    const auto percent = static_cast<float>(options.boostPercent), colorCount = static_cast<float>(options.colorCount);
    // With 4 colours and 15 percent, each of the 5 kinds weighs 4 * 15 / 85 / 5, about 0.14.
    // Together that is 0.71 beside the 4 of the simple tiles, which is 15 percent of 4.71. The
    // percentage must stay below 100.
    const float weight = colorCount * percent / (100 - percent) / static_cast<float>(std::size(KINDS));
    if (weight > 0)
        for (const auto& [mechId, subId] : KINDS) draft.AddGeneratedTile(mechId, subId, weight);
}

} // namespace

LevelDraft DraftRandomLevel(const RandomLevelOptions& options, Base::Random& random) {
    LevelDraft draft(options.rowCount, options.colCount, options.colorCount, options.holePercent, random);
    draft.turnCount = options.turnCount;
    AddBoostTiles(draft, options);
    bool hasTileGoal = true;
    for (const int mechId : options.mechIds) {
        const LevelPart& part = *FindLevelPart(mechId);
        part.add(draft);
        hasTileGoal = hasTileGoal && !part.isOnlyGoal;
    }
    // Comes after the elements, so that their goals have the first claim on the four places.
    if (hasTileGoal && draft.HasRoomForGoal()) draft.AddGoal(MechId::SIMPLE_TILE, options.tileGoalCount, 1);
    return draft;
}

} // namespace Quillmont::M3Tool

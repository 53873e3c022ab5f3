/*
 * Fills the list of goals from a level, by one of two ways. Levels with a goal block go through
 * the versioned readers, which differ in the modes they know. For older ones ImportLegacyGoals
 * collects the goals from the blocks of the mechs that count them, and FixGoalCount derives
 * amounts from the board where needed.
 */
#include "engine/mechs/flow/GoalLevelMech.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(GoalLevelMech& mech, const LevelBlock& block, EGoalMode lastMode) {
    for (const Base::Json& goal : block.List("goals")) {
        const int mode = LevelBlock::ToInt(goal["a"]);
        // The last known mode depends on the reader: a mode of 2 becomes Collect from version 76
        // on, but falls back to Count in a block of version 55.
        const bool isKnown = mode >= 0 && mode <= static_cast<int>(lastMode);
        mech.goals.push_back({LevelBlock::ToInt(goal["dmi"]), LevelBlock::ToInt(goal["dsi"]),
                              LevelBlock::ToInt(goal["smi"]), LevelBlock::ToInt(goal["c"]),
                              LevelBlock::ToInt(goal["si"]),
                              isKnown ? static_cast<EGoalMode>(mode) : EGoalMode::Count});
    }
}

void ReadV55(GoalLevelMech& mech, const LevelBlock& block) { Read(mech, block, EGoalMode::All); }
void ReadV76(GoalLevelMech& mech, const LevelBlock& block) { Read(mech, block, EGoalMode::Collect); }

constexpr BlockReader READERS[] = {{55, ReadBlock<ReadV55>}, {76, ReadBlock<ReadV76>}, {81, ReadBlock<ReadV76>}};

/// Some old formats left it to the board to say how much there is to do.
int FixGoalCount(const JsonLevelImporter& importer, const JsonLevelImporter::Block& source, int count, int subId) {
    const std::vector<GridCell>& cells = importer.Board().enabledCells;
    // The goal is every enabled cell without parquet: 60 enabled cells and 12 listed ones give 48.
    if (source.mech->id == MechId::PARQUET)
        return static_cast<int>(cells.size() - source.block.List("parquetCells").size());
    // An empty board has no top or bottom row, and minmax must not be given an empty range.
    if (source.mech->id != MechId::WATER || cells.empty()) return count;
    const int startDrownedRow = source.block.Int("row");
    const auto [top, bottom] = std::ranges::minmax(cells, {}, &GridCell::row);
    // The start row itself counts only downwards. With rows 0 to 8 and a start at 6, up gives 6 -
    // 0 = 6 and down gives 8 - 6 + 1 = 3.
    if (subId == GridDir::UP) return startDrownedRow - top.row;
    if (subId == GridDir::DOWN) return bottom.row - startDrownedRow + 1;
    return count;
}

} // namespace

extern const LevelDataKind GOAL_DATA{MakeLevelMech<GoalLevelMech>, READERS};

void GoalLevelMech::ImportLegacyGoals(const JsonLevelImporter& importer) {
    std::vector<const JsonLevelImporter::Block*> providers;
    for (const JsonLevelImporter::Block& block : importer.Blocks())
        if (block.reader->readGoals) providers.push_back(&block);
    // Orders the goals by mech id; the stable sort keeps blocks with equal ids in the order of the
    // importer.
    std::ranges::stable_sort(providers, {}, [](const auto* block) { return block->mech->id; });
    for (const JsonLevelImporter::Block* provider : providers) {
        LegacyGoals legacyGoals;
        provider->reader->readGoals(legacyGoals, provider->block);
        // All of these become round goals, as their destination is the goal mech.
        for (const auto& [count, subId, isAllMode] : legacyGoals.Items())
            goals.push_back({MechId::GOAL, 0, provider->mech->id, FixGoalCount(importer, *provider, count, subId),
                             subId, isAllMode ? EGoalMode::All : EGoalMode::Count});
    }
}

} // namespace Quillmont::Match3

/*
 * Builds a round from each level file and prints one line on whether the level holds up. CheckFile
 * makes a PlayedLevel and runs two more tests on it; these report by throwing a LevelFault, so the
 * first fault found is the one printed. Run goes through the files whatever the result of each and
 * turns the results into the exit code, 0 or 1.
 */
#include "base/Text.h"
#include "engine/mechs/tiles/GeneratorLevelMech.h"
#include "engine/mechs/tiles/WaterMech.h"
#include "engine/rules/RoundDigest.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include <iostream>

namespace Quillmont::M3Tool {

using namespace Match3;

namespace {

/// Of the generators of a cell the first one works. Only water changes which that is, and only between down and up.
void RefuseIdleGenerators(PlayedLevel& played) {
    std::vector<GeneratorLayout> seen;
    const bool hasWater = played.round.FindMech<WaterMech>();
    for (const auto& generator : played.level.GetMech<GeneratorLevelMech>().EnumerateAllGenerators()) {
        const GeneratorLayout& layout = generator.layout;
        // Each generator is compared with those before it. Without water, sharing a cell is enough
        // to be refused; with water, the direction must be the same too, so one down and one up
        // pass but two down do not.
        if (std::ranges::any_of(seen, [&](const GeneratorLayout& other) {
                return other.pos == layout.pos && (!hasWater || other.dir == layout.dir);
            }))
            throw LevelFault(0, "two generators in cell " + layout.pos.Text());
        seen.push_back(layout);
    }
}

/// Of two things that both stand in place of a tile, each keeps hits from the other, and from a tile that lies there.
void RefuseCrowdedCells(PlayedLevel& played) {
    const MechApi& api = played.round.Api();
    for (const BoardCell& cell : api.BoardCells()) {
        if (HasBuriedTile(api, cell))
            throw LevelFault(0, Base::Format("a tile under an element in cell {0}: {1}", cell.Text(),
                                             Base::Join(cell.ElementNames(), ", ")));
        // Counts the mechs that claim the cell, so one is the normal case and two are a fault.
        if (std::ranges::count_if(api.GetMechsOfType<ICellTileSlotOccupyMech>(),
                                  [&](auto* mech) { return mech->OccupiesCellTileSlot(cell); }) > 1)
            throw LevelFault(
                0, Base::Format("two elements in cell {0}: {1}", cell.Text(), Base::Join(cell.ElementNames(), ", ")));
    }
}

bool CheckFile(const std::string& file) {
    // Only a LevelFault counts as a finding about the file. Another kind of exception passes
    // through and ends the whole run.
    try {
        PlayedLevel played(file);
        RefuseIdleGenerators(played);
        RefuseCrowdedCells(played);
        std::vector<std::string> goals;
        for (const Match3Core::LevelGoalData& goal : played.level.Goals()) goals.push_back(GoalText(goal));
        std::cout << file << ": OK " << Base::Join(goals, ", ") << "\n";
        return true;
    } catch (const LevelFault& fault) {
        std::cout << file << ": " << fault.Message() << "\n";
        return false;
    }
}

int Run(Arguments& arguments) {
    const std::vector<std::string> files = arguments.TakeLevelFiles();
    if (files.empty()) throw UsageError("PATH is missing");
    bool areAllFine = true;
    // The &= has no short circuit, so CheckFile still runs after a failure; with && the files
    // behind the first bad one would be skipped.
    for (const std::string& file : files) areAllFine &= CheckFile(file);
    return areAllFine ? 0 : 1;
}

} // namespace

extern const Command CHECK{"check", "PATH...",
                           "    Loads every level file, and every one in a folder, into a round. Prints for each\n"
                           "    FILE: OK and its goals, or FILE: CODE TEXT with what is wrong.",
                           Run};

} // namespace Quillmont::M3Tool

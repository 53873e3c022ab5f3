#include "base/Text.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include <iostream>

namespace Quillmont::M3Tool {
namespace {

bool CheckFile(const std::string& file) {
    try {
        const PlayedLevel played(file);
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
    for (const std::string& file : files) areAllFine &= CheckFile(file);
    return areAllFine ? 0 : 1;
}

} // namespace

extern const Command CHECK{"check", "PATH...",
                           "    Loads every level file, and every one in a folder, into a round. Prints for each\n"
                           "    FILE: OK and its goals, or FILE: CODE TEXT with what is wrong.",
                           Run};

} // namespace Quillmont::M3Tool

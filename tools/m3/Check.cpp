#include "base/Text.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include <filesystem>
#include <iostream>

namespace Quillmont::M3Tool {
namespace {

namespace fs = std::filesystem;

/// A folder gives all its levels, by name.
std::vector<std::string> FindFiles(const std::string& path) {
    if (!fs::is_directory(path)) return {path};
    std::vector<std::string> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(path))
        if (entry.is_regular_file() && entry.path().extension() == ".json") files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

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
    std::vector<std::string> files;
    do {
        for (std::string& file : FindFiles(arguments.TakeWord("PATH"))) files.push_back(std::move(file));
    } while (arguments.HasWords());
    bool areAllFine = !files.empty();
    for (const std::string& file : files) areAllFine &= CheckFile(file);
    return areAllFine ? 0 : 1;
}

} // namespace

extern const Command CHECK{"check", "PATH...",
                           "    Loads every level file, and every one in a folder, into a round. Prints for each\n"
                           "    FILE: OK and its goals, or FILE: CODE TEXT with what is wrong.",
                           Run};

} // namespace Quillmont::M3Tool

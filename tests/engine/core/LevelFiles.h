/*
 * Gives tests the text of a level file and the sorted stems of a folder, both looked up under
 * tests/levels of the source tree. A file that cannot be opened reads as empty text.
 */
#pragma once
#include "engine/core/M3Exception.h"
#include <filesystem>
#include <fstream>
#include <sstream>

/// The hand-made level files that the tests of the engine read.
inline std::string ReadLevelFile(const std::filesystem::path& path) {
    std::ifstream file(std::filesystem::path(MAPLE_SOURCE_DIR) / "tests/levels" / path);
    std::ostringstream text;
    text << file.rdbuf();
    return text.str();
}

inline std::vector<std::string> LevelFileNames(const std::string& folder) {
    std::vector<std::string> names;
    for (const auto& entry :
         std::filesystem::directory_iterator(std::string(MAPLE_SOURCE_DIR "/tests/levels/") + folder))
        names.push_back(entry.path().stem());
    // The directory iterator promises no order.
    std::ranges::sort(names);
    return names;
}

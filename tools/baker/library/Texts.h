#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace Quillmont::Bake {

/// One text as its writer wrote it: "key: text", with more texts below it on lines that begin with a bar.
struct TextLine {
    std::string key;
    std::vector<std::string> texts;
    std::string place; ///< "ru/windows.txt:12"
};

/// What stands below one heading: "# windows.lives".
struct TextSection {
    std::string path, place;
    std::vector<TextLine> lines;
};

/// All texts of one language, file by file.
std::vector<TextSection> ReadTexts(const std::filesystem::path& folder);

} // namespace Quillmont::Bake

#pragma once
#include <filesystem>

namespace Quillmont::Bake {

/// Unpacks the files of each font and writes them beside a list of what stands in for what: FONT.json.
void WriteFonts(const std::filesystem::path& recipes, const std::filesystem::path& packages,
                const std::filesystem::path& bundles);

} // namespace Quillmont::Bake

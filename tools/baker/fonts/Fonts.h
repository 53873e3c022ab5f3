#pragma once
#include <filesystem>

namespace Quillmont::Bake {

/// Each font becomes one file with all that its letters come from.
void WriteFonts(const std::filesystem::path& recipes, const std::filesystem::path& packages,
                const std::filesystem::path& bundles);

} // namespace Quillmont::Bake

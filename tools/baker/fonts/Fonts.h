#pragma once
#include "baker/Tray.h"

namespace Quillmont::Bake {

/// Each font becomes one file with all that its letters come from.
void PutFonts(Tray& tray, const std::filesystem::path& recipes, const std::filesystem::path& packages);

} // namespace Quillmont::Bake

#pragma once
#include "baker/pictures/Painter.h"
#include "baker/pictures/RecipeBook.h"
#include <filesystem>

namespace Quillmont::Bake {

/// Contact sheets for people: each picture with its name in its real size, large, and in greys.
void WriteSheets(const std::filesystem::path& folder, const RecipeBook& book, Painter& painter,
                 const std::string& only);

} // namespace Quillmont::Bake

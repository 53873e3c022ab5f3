#pragma once
#include "baker/pictures/Painter.h"
#include "baker/pictures/RecipeBook.h"
#include <filesystem>

namespace Quillmont::Bake {

void WritePicture(const std::filesystem::path& path, const Picture& picture);

/// Writes pictures with their names below, on as many pages as needed: PATH-1.png, PATH-2.png, ...
void WriteSheet(const std::filesystem::path& path, std::vector<std::pair<Picture, std::string>> items);

/// Contact sheets for people: each picture with its name in its real size, large, and in greys.
void WriteSheets(const std::filesystem::path& folder, const RecipeBook& book, Painter& painter,
                 const std::string& only);

} // namespace Quillmont::Bake

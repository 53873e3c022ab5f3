#pragma once
#include "baker/pictures/Picture.h"
#include "baker/pictures/RecipeBook.h"
#include <filesystem>

namespace Quillmont::Bake {

struct DrawnPicture {
    const PictureRecipe* recipe = nullptr;
    Picture picture;
};

/// Packs a bundle's pictures into pages and writes these with their index. The one place that knows the format.
void WriteAtlases(const std::filesystem::path& folder, const std::string& bundle,
                  const std::vector<DrawnPicture>& pictures);

} // namespace Quillmont::Bake

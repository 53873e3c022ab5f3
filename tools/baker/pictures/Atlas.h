#pragma once
#include "baker/Tray.h"
#include "baker/pictures/Picture.h"
#include "baker/pictures/RecipeBook.h"

namespace Quillmont::Bake {

struct DrawnPicture {
    const PictureRecipe* recipe = nullptr;
    Picture picture;
};

/// Packs a bundle's pictures into pages and puts these with their index on the tray.
void PutAtlas(Tray& tray, const std::string& bundle, const std::vector<DrawnPicture>& pictures);

} // namespace Quillmont::Bake

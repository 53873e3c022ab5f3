#pragma once
#include "baker/pictures/Picture.h"
#include <string>
#include <vector>

namespace Quillmont::Bake {

/// A phone's screen with a board of every shape of edge over the background, filled with tiles and, here and there,
/// with the pictures named. Drawn by the game's own engine from the open bundles.
Picture PhotographLevel(const std::string& background, const std::vector<std::string>& pictures);

/// A picture with borders, stretched as frames are.
Picture PhotographFrame(const std::string& picture);

} // namespace Quillmont::Bake

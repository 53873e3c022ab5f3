#pragma once
#include "baker/pictures/Picture.h"
#include <string>
#include <vector>

namespace Quillmont::Bake {

/// A sample of each font in each look, as the game sets it.
Picture PhotographLetters(const std::vector<std::string>& fonts, const std::vector<std::string>& looks);

} // namespace Quillmont::Bake

#pragma once
#include "baker/pictures/Picture.h"
#include <string>
#include <vector>

namespace Quillmont::Bake {

/// Plays templates from the open bundles in the game's own engine and takes pictures while they move: a strip for each
/// state of an animator, one for an effect.
std::vector<std::pair<Picture, std::string>> FilmTemplates(const std::vector<std::string>& names);

} // namespace Quillmont::Bake

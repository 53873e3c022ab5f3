#pragma once
#include "platform/draw/Texture.h"
#include <string_view>

namespace Quillmont::Platform {

/// A PNG that the game did not bring along, such as the face of another player: a few bytes can unpack to gigabytes.
/// Throws when it is none, or larger than `mostSide` in width or height.
Pixels ReadOutsidePicture(std::string_view png, int mostSide);

} // namespace Quillmont::Platform

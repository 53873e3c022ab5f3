#pragma once
#include "platform/draw/Texture.h"

/// Pictures as bundles keep them: the bytes themselves, then width and height, so that loading one is reading it.
namespace Quillmont::Platform::PixelBytes {

std::vector<std::uint8_t> Pack(const Pixels& pixels);
Pixels Unpack(std::vector<std::uint8_t> bytes); ///< throws when they do not fit together

} // namespace Quillmont::Platform::PixelBytes

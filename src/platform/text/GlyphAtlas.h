#pragma once
#include "platform/draw/Texture.h"
#include "platform/text/FontFace.h"
#include <unordered_map>

namespace Quillmont::Platform {

/// The letters of all fonts as distance fields in one texture, drawn when first needed. When it is full it starts
/// anew; whoever keeps places in it compares `Version`.
class GlyphAtlas {
public:
    static constexpr int SIDE = 2048;
    static constexpr int LETTER = 48; ///< font size in the texture, in pixels; they are drawn twice as large
    static constexpr int SPREAD = 8;  ///< how far from its edge a letter's distances reach, in pixels

    struct Glyph {
        Rect place; ///< from the pen, as parts of the font size, the spread included; empty for a space
        Rect uv;
    };
    static const Glyph& Find(const Font::Face& face, std::uint32_t index);
    static std::uint32_t Version();
    static const std::shared_ptr<Texture>& GetTexture();
};

} // namespace Quillmont::Platform

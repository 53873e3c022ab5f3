#pragma once
#include "platform/text/FontFace.h"
#include "platform/text/TextLayout.h"

namespace Quillmont::Platform {

struct ShapedGlyph {
    const Font::Face* face = nullptr;
    std::uint32_t index = 0;
    float advance = 0; ///< this and all other lengths as parts of the font size
    Vec2 offset;
    char32_t letter = 0; ///< the first one it stands for
    std::optional<Color> color;
    bool endsWord = false; ///< a line may end after it
};

/// Turns letters into glyphs: tags taken out, fonts chosen from the fallbacks, ligatures and kerning applied.
class TextShaper {
public:
    void Shape(std::string_view text, const TextStyle& style, std::vector<ShapedGlyph>& glyphs);

private:
    struct Letter {
        char32_t letter;
        std::optional<Color> color;
        const Font::Face* face;
    };
    void ReadLetters(std::string_view text, bool tags);
    void ChooseFaces(const Font& font);
    void ShapeRun(std::size_t from, std::size_t to, float letterSpacing, std::vector<ShapedGlyph>& glyphs);

    std::vector<Letter> _letters;
    std::vector<std::uint32_t> _codePoints;
};

} // namespace Quillmont::Platform

/*
 * Turns a text into a row of glyphs with HarfBuzz. Shape reads the text into letters without the
 * tags, gives each letter a font face, then cuts the letters into runs of one face and one script
 * and shapes run after run. Letters and code points are members so that the next text uses their
 * memory again. The HarfBuzz buffer is one for the whole program, so only one thread may shape at
 * a time.
 */
#include "platform/text/TextShaper.h"
#include "base/Text.h"
#include <hb.h>

namespace Quillmont::Platform {
namespace {

// Fallbacks may have fallbacks of their own; the limit also ends the search when fonts name each
// other in a ring.
constexpr int DEEPEST_FALLBACK = 4;

struct BufferEnd {
    void operator()(hb_buffer_t* buffer) const { hb_buffer_destroy(buffer); }
};

hb_buffer_t* Buffer() {
    static const std::unique_ptr<hb_buffer_t, BufferEnd> buffer(hb_buffer_create());
    return buffer.get();
}

/// Scripts without spaces between words.
bool IsIdeograph(char32_t letter) {
    return (letter >= 0x2e80 && letter < 0xa4d0) || (letter >= 0xf900 && letter < 0xfb00) ||
           (letter >= 0xff00 && letter < 0xfff0) || (letter >= 0x20000 && letter < 0x30000);
}

bool EndsWord(char32_t letter, char32_t next) {
    if (letter == ' ' || letter == '\t' || letter == 0x3000 || letter == 0x200b) return true;
    // Before a space the dash leaves the break to the space, which then stays on the upper line.
    if (letter == '-' || letter == 0x2013 || letter == 0x2014) return next != ' ';
    constexpr std::u32string_view CLOSING = U"、。，．！？）」』】：；!?,.:;)]}%\u00a0";
    // An ideograph on either side is enough for a break, unless the next letter is a closing sign,
    // which must not begin a line.
    const bool mayEnd = IsIdeograph(letter) || IsIdeograph(next);
    return mayEnd && next != ' ' && CLOSING.find(next) == std::u32string_view::npos;
}

/// Marks belong to the letter before them, whatever its font.
bool JoinsAnyFont(char32_t letter) {
    return letter == 0x200d || (letter >= 0xfe00 && letter <= 0xfe0f) || (letter >= 0x300 && letter < 0x370);
}

// Goes depth first: the first fallback and what lies below it are asked before the second one.
const Font::Face* FindFace(const Font& font, char32_t letter, int depth) {
    if (const Font::Face* own = font.FaceFor(letter)) return own;
    if (depth == DEEPEST_FALLBACK) return nullptr;
    for (const auto& fallback : font.Fallbacks())
        if (const Font::Face* found = fallback ? FindFace(*fallback, letter, depth + 1) : nullptr) return found;
    return nullptr;
}

hb_script_t ScriptOf(char32_t letter) {
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), letter);
    // Marks that inherit their script count as common, so that they do not cut a run.
    return script == HB_SCRIPT_INHERITED ? HB_SCRIPT_COMMON : script;
}

} // namespace

void TextShaper::ReadLetters(std::string_view text, bool tags) {
    constexpr std::string_view OPEN = "<color=", CLOSE = "</color>";
    _letters.clear();
    // Depth 0 stands for no colour, so seven tags can nest. An opening tag beyond that, or one
    // without its end, is kept as plain letters.
    std::array<std::optional<Color>, 8> colors;
    std::size_t depth = 0;
    while (!text.empty()) {
        if (tags && text[0] == '<') {
            if (text.starts_with(CLOSE)) {
                text.remove_prefix(CLOSE.size());
                if (depth > 0) --depth;
                continue;
            }
            const std::size_t end = text.find('>');
            if (text.starts_with(OPEN) && end != std::string_view::npos && depth + 1 < colors.size()) {
                colors[++depth] = ParseHtmlColor(text.substr(OPEN.size(), end - OPEN.size()));
                text.remove_prefix(end + 1);
                continue;
            }
        }
        std::size_t length = 0;
        const char32_t letter = Base::NextCodePoint(text, length);
        text.remove_prefix(length);
        if (letter != '\r') _letters.push_back({letter, depth > 0 ? colors[depth] : std::nullopt, nullptr});
    }
}

void TextShaper::ChooseFaces(const Font& font) {
    // Marks at the very start, and letters that no font has, go to the main face.
    const Font::Face* last = &font.MainFace();
    for (Letter& letter : _letters) {
        if (!JoinsAnyFont(letter.letter) && letter.letter != '\n') {
            const Font::Face* found = FindFace(font, letter.letter, 0);
            last = found ? found : &font.MainFace();
        }
        letter.face = last;
    }
}

void TextShaper::Shape(std::string_view text, const TextStyle& style, std::vector<ShapedGlyph>& glyphs) {
    glyphs.clear();
    if (!style.font || style.font->IsUnloaded()) return;
    ReadLetters(text, style.tags);
    ChooseFaces(*style.font);
    std::size_t from = 0;
    while (from < _letters.size()) {
        if (_letters[from].letter == '\n') {
            // A line end has neither a face nor a width.
            ShapedGlyph lineEnd;
            lineEnd.letter = '\n';
            glyphs.push_back(lineEnd);
            ++from;
            continue;
        }
        // Common letters such as spaces and digits join the run they stand in: "abc 123 где" is
        // cut before the first Cyrillic letter, at 8. The first letter cannot break the loop, so a
        // run is never empty.
        hb_script_t script = HB_SCRIPT_COMMON;
        std::size_t to = from;
        for (; to < _letters.size() && _letters[to].letter != '\n' && _letters[to].face == _letters[from].face; ++to) {
            const hb_script_t next = ScriptOf(_letters[to].letter);
            if (next == HB_SCRIPT_COMMON) continue;
            if (script != HB_SCRIPT_COMMON && next != script) break;
            script = next;
        }
        ShapeRun(from, to, style.letterSpacing, glyphs);
        from = to;
    }
}

void TextShaper::ShapeRun(std::size_t from, std::size_t to, float letterSpacing, std::vector<ShapedGlyph>& glyphs) {
    const Font::Face& face = *_letters[from].face;
    _codePoints.clear();
    for (std::size_t i = from; i < to; ++i) _codePoints.push_back(_letters[i].letter);
    hb_buffer_t* buffer = Buffer();
    hb_buffer_reset(buffer);
    // Clusters are numbered by the place in this array, so cluster 2 is the letter at from + 2.
    hb_buffer_add_codepoints(buffer, _codePoints.data(), static_cast<int>(_codePoints.size()), 0,
                             static_cast<int>(_codePoints.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(face.shaper, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    const auto length = [&face](hb_position_t value) { return static_cast<float>(value) * face.unit; };
    for (unsigned i = 0; i < count; ++i) {
        const std::size_t at = from + infos[i].cluster;
        // A ligature has the cluster of its first letter and takes the colour from there.
        const Letter& letter = _letters[at];
        ShapedGlyph glyph;
        glyph.face = &face;
        glyph.index = infos[i].codepoint;
        glyph.advance = length(positions[i].x_advance) + letterSpacing;
        glyph.offset = {length(positions[i].x_offset), length(positions[i].y_offset)};
        glyph.letter = letter.letter;
        glyph.color = letter.color;
        // A cluster ends where the next one begins.
        const bool endsCluster = i + 1 == count || infos[i + 1].cluster != infos[i].cluster;
        // With a ligature in "fi n", the first glyph has cluster 0 and its next letter is the
        // space at 2. After the last glyph it is the letter behind the run, so a break between two
        // fonts is found too.
        const std::size_t next = i + 1 < count ? from + infos[i + 1].cluster : to;
        glyph.endsWord = endsCluster && EndsWord(letter.letter, next < _letters.size() ? _letters[next].letter : 0);
        glyphs.push_back(glyph);
    }
}

} // namespace Quillmont::Platform

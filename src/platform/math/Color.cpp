/*
 * Turns colour texts into four floats from 0 to 1. ParseHtmlColor tries the names first, then
 * widens short forms and leaves the rest to ParseHexColor, whose empty result it replaces with
 * transparent black.
 */
#include "platform/math/Color.h"
#include "base/Text.h"
#include <charconv>
#include <cstdint>

namespace Quillmont::Platform {

std::optional<Color> ParseHexColor(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    std::uint32_t value = 0;
    const char* end = text.data() + text.size();
    // Parsing stops at the first character that is no hex digit, so "#12g456" is refused because
    // `stop` falls short of the end.
    if (const auto [stop, fault] = std::from_chars(text.data() + 1, end, value, 16);
        fault != std::errc() || stop != end)
        return std::nullopt;
    // Six digits get full alpha: ff8000 becomes ff8000ff, and the same shifts serve both lengths.
    if (text.size() == 7) value = value << 8 | 0xff;
    const auto part = [value](int shift) { return static_cast<float>(value >> shift & 0xff) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

Color ParseHtmlColor(std::string_view text) {
    struct Named {
        const char* name;
        const char* color;
    };
    constexpr Named NAMES[] = {
        {"white", "#ffffff"},  {"silver", "#c0c0c0"}, {"gray", "#808080"},     {"grey", "#808080"},
        {"black", "#000000"},  {"red", "#ff0000"},    {"maroon", "#800000"},   {"orange", "#ffa500"},
        {"yellow", "#ffff00"}, {"olive", "#808000"},  {"lime", "#00ff00"},     {"green", "#008000"},
        {"aqua", "#00ffff"},   {"cyan", "#00ffff"},   {"teal", "#008080"},     {"lightblue", "#add8e6"},
        {"blue", "#0000ff"},   {"navy", "#000080"},   {"darkblue", "#0000a0"}, {"fuchsia", "#ff00ff"},
        {"purple", "#800080"}, {"brown", "#a52a2a"},  {"magenta", "#ff00ff"},
    };
    // The names are matched whatever their case. Each colour in the table has the full seven
    // characters, so the result can be used unchecked.
    for (const Named& named : NAMES)
        if (Base::EqualsIgnoreCase(text, named.name)) return *ParseHexColor(named.color);
    std::string full(text);
    if (text.starts_with('#') && (text.size() == 4 || text.size() == 5)) {
        full = "#";
        // Each digit is doubled: "#f80" becomes "#ff8800", and "#f808" becomes "#ff880088".
        for (const char digit : text.substr(1)) full.append(2, digit);
    }
    return ParseHexColor(full).value_or(Color{0, 0, 0, 0});
}

} // namespace Quillmont::Platform

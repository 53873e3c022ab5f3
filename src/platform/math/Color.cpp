#include "platform/math/Color.h"
#include <charconv>
#include <cstdint>

namespace Quillmont::Platform {

std::optional<Color> ParseHexColor(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    std::uint32_t value = 0;
    const char* end = text.data() + text.size();
    if (const auto [stop, fault] = std::from_chars(text.data() + 1, end, value, 16);
        fault != std::errc() || stop != end)
        return std::nullopt;
    if (text.size() == 7) value = value << 8 | 0xff;
    const auto part = [value](int shift) { return static_cast<float>(value >> shift & 0xff) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

} // namespace Quillmont::Platform

/*
 * Writes a colour as hex text and reads such text back. Reading takes one digit a channel in the
 * short forms and two in the long ones, and an alpha that the text leaves out becomes 255.
 */
#include "game/debug/hud/ColorQM.h"
#include "base/Text.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Game {
namespace {

/// -1 for what is no digit.
int DigitOf(char letter) {
    if (letter >= '0' && letter <= '9') return letter - '0';
    // Bit 0x20 turns 'A' to 'F' into 'a' to 'f', so one range serves both cases.
    const char lower = static_cast<char>(letter | 0x20);
    return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : -1;
}

/// Halves go to the even neighbour.
int ByteOf(float part) { return static_cast<int>(std::nearbyint(std::clamp(part, 0.0f, 1.0f) * 255)); }

} // namespace

std::string ColorQM::ToHex(const Platform::Color& color) {
    return Base::Format("#{0:X2}{1:X2}{2:X2}", ByteOf(color.r), ByteOf(color.g), ByteOf(color.b));
}

bool ColorQM::HexToColor(std::string_view text, Color32& color) {
    color = {};
    if (text.starts_with('#')) text.remove_prefix(1);
    const std::size_t length = text.size();
    if (length < 3 || length == 5 || length > 8 || std::ranges::any_of(text, [](char c) { return DigitOf(c) < 0; }))
        return false;
    const bool isLong = length == 6 || length == 8;
    const auto part = [&](std::size_t index) {
        // In the short form a digit stands for both halves: "#F80" gives 16 * 15 + 15 = 255, then
        // 136 and 0, the same as "#FF8800".
        const int high = DigitOf(text[isLong ? 2 * index : index]), low = isLong ? DigitOf(text[2 * index + 1]) : high;
        return static_cast<std::uint8_t>(16 * high + low);
    };
    const bool hasAlpha = length == 4 || length == 8;
    color = {part(0), part(1), part(2), hasAlpha ? part(3) : std::uint8_t{255}};
    return true;
}

} // namespace Quillmont::Game

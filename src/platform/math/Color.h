#pragma once
#include <optional>
#include <string_view>

namespace Quillmont::Platform {

/// Straight alpha, 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    constexpr Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr Color operator-(Color o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    constexpr bool operator==(const Color&) const = default;
};

/// "#rrggbb" or "#rrggbbaa".
std::optional<Color> ParseHexColor(std::string_view text);

/// As web pages write them: "#rgb", "#rrggbb", "#rrggbbaa", or one of the basic names. All else is (0, 0, 0, 0).
Color ParseHtmlColor(std::string_view text);

} // namespace Quillmont::Platform

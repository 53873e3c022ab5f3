#pragma once
#include "platform/math/Color.h"
#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace Quillmont::Game {

/// Colours as testers' texts name them.
class ColorQM {
public:
    using Color32 = std::array<std::uint8_t, 4>; ///< red, green, blue, alpha

    /// "#RRGGBB", without the alpha.
    static std::string ToHex(const Platform::Color& color);
    /// Three to eight digits, with or without "#"; all zero and false for anything else.
    static bool HexToColor(std::string_view text, Color32& color);
};

/// Lists that keep their length while everything in them moves on by a place.
class ListExtQM {
public:
    template<class T>
    static void ShiftLeft(std::vector<T>& list) {
        if (list.empty()) return;
        list.erase(list.begin());
        list.emplace_back();
    }
    template<class T>
    static void ShiftRight(std::vector<T>& list) {
        if (list.empty()) return;
        list.pop_back();
        list.emplace(list.begin());
    }
};

} // namespace Quillmont::Game

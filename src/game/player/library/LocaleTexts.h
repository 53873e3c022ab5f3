#pragma once
#include <span>
#include <string_view>

namespace Quillmont::Game {

/// Every text that the game can ask for, as "windows.lives: title playButton": a place, then the texts there.
std::span<const std::string_view> LocaleTexts();

} // namespace Quillmont::Game

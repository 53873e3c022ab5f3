#pragma once
#include <cstdint>
#include <string>

namespace Quillmont::Game {

/// Its two largest parts, in the player's language: "2d 14h", "23m 41s", "9s".
std::string SecondsToTimeString(std::int64_t seconds);

} // namespace Quillmont::Game

#pragma once
#include <cstdint>
#include <string>

namespace Quillmont::Game {

/// "Level 12", in the player's language; "Level ?" for one that is only tried out.
std::string LevelName(std::int64_t order);

} // namespace Quillmont::Game

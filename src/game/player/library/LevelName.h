#pragma once
#include <cstdint>
#include <string>

namespace Quillmont::Game {

/// "Level 12", in the player's language.
std::string LevelName(std::int64_t order);

} // namespace Quillmont::Game

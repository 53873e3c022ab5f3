#pragma once
#include "base/Random.h"
#include "game/player/library/LibrariesData.h"
#include <memory>

namespace Quillmont::Game {

/// A library in which nothing but events matters. Each kind has either seasons with dates, or one event without, and
/// returns or not.
std::shared_ptr<LibrariesData> MakeRandomSeasons(Base::Random& random, std::int64_t now);

} // namespace Quillmont::Game

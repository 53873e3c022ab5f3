#pragma once
#include "base/Random.h"
#include "game/player/library/LibrariesData.h"
#include <memory>

namespace Quillmont::Game {

/// A library in which nothing but special offers matters: some packs of each kind, with any times, limits and groups.
std::shared_ptr<LibrariesData> MakeRandomShop(Base::Random& random);

} // namespace Quillmont::Game

#pragma once
#include "game/ui/rewards/UIDrop.h"

/// What a level brings besides money: tickets of the passes, then what events add.
namespace Quillmont::Game::LevelExtras {

using Extras = std::vector<UIDrop::Data>;
/// A level that is worth `multiplier` times as much, if it is won.
Extras Promised(int multiplier);
/// The level that was just won has brought these tickets; what events add is shown at home.
Extras Won();

} // namespace Quillmont::Game::LevelExtras

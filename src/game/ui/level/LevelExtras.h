#pragma once
#include "game/ui/rewards/UIDrop.h"

/// What a level brings besides money: tickets of the passes, then what events add.
namespace Quillmont::Game::LevelExtras {

using Extras = std::vector<UIDrop::Data>;
/// A level that is worth `multiplier` times as much, if it is won.
Extras Promised(int multiplier);
/// The level that was just won.
Extras Won(int multiplier);

} // namespace Quillmont::Game::LevelExtras

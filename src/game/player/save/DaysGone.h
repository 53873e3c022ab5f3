#pragma once
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game::Save {

/// A session begins, in milliseconds: the days since the last one are counted.
void CountDaysGone(PlayerData& data, std::int64_t now);

} // namespace Quillmont::Game::Save

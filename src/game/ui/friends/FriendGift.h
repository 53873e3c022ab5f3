#pragma once
#include "game/player/economy/Drops.h"
#include "platform/math/Vector.h"

namespace Quillmont::Game {

struct PlatformActionLibItem;

/// What the player gets for doing something for a friend.
Drops GiftOf(const PlatformActionLibItem& action);

/// The player has it, and it flies to the counters. `place` is for the report.
void GiveFriendGift(const PlatformActionLibItem& action, Platform::Vec3 from, std::string_view place);

} // namespace Quillmont::Game

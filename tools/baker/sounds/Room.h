#pragma once
#include "baker/sounds/Wave.h"

namespace Quillmont::Bake {

/// Adds the echo of a soft room: `amount` of it, fading in about `seconds`.
void AddRoom(Wave& wave, double amount, double seconds);

} // namespace Quillmont::Bake

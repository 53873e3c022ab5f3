#pragma once
#include "game/player/events/IHomeEvents.h"

namespace Quillmont::Game {

/// The kinds of events. Of each one runs at most.
using EventType = EHomeEvent;

} // namespace Quillmont::Game

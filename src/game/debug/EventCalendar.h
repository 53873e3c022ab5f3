#pragma once

namespace Quillmont::Game {

/// To be called before the game starts. Lets every kind of live event run for a month from now on, whatever the
/// calendar has: for who wants to see them.
void HoldAllEvents();

} // namespace Quillmont::Game

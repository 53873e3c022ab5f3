#pragma once

namespace Quillmont::Game {

/// What the windows, panels and buttons of events are made of.
void RegisterEventComponents();

} // namespace Quillmont::Game

#pragma once

namespace Quillmont::Game {

/// What the windows, panels and buttons of battle passes are made of.
void RegisterPassComponents();

} // namespace Quillmont::Game

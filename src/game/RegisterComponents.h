#pragma once

namespace Quillmont::Game {

/// Names every component class of this floor to the templates.
void RegisterComponents();

} // namespace Quillmont::Game

#pragma once

namespace Quillmont::Game {

/// Until an update brings more. What only levels fill is of no use then.
bool AreAllLevelsWon();

} // namespace Quillmont::Game

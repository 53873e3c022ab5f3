#pragma once

/// The tools of those who build the game. They come as soon as somebody is there who may use them; for everybody else
/// there is nothing that could open.
namespace Quillmont::Game::DebugTools {

void Begin(); ///< with the game
void End();

} // namespace Quillmont::Game::DebugTools

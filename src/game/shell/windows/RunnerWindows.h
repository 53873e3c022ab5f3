#pragma once
#include "game/shell/WindowEntry.h"

namespace Quillmont::Game {

inline constexpr WindowEntry<std::string> OpenRunnerStartWindow{"StartRunnerWindow"};
/// Asks whoever wants to leave a run: the coins found so far, what follows when he stays, and when he leaves.
inline constexpr WindowEntry<int, Base::Action<>, Base::Action<>> OpenRunnerCloseWindow{"RunnerCloseWindow"};

} // namespace Quillmont::Game

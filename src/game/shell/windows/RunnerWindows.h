#pragma once
#include "game/shell/WindowEntry.h"

namespace Quillmont::Game {

inline constexpr WindowEntry<std::string> OpenRunnerStartWindow{"StartRunnerWindow"};
/// To be confirmed is that the run goes on.
Ui::Window* OpenRunnerCloseWindow(Base::Action<> onConfirmed, Base::Action<> onCanceled, bool useQueue);

} // namespace Quillmont::Game

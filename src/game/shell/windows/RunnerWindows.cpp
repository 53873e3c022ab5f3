#include "game/shell/windows/RunnerWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/shell/windows/WindowText.h"

namespace Quillmont::Game {

Ui::Window* OpenRunnerCloseWindow(Base::Action<> onConfirmed, Base::Action<> onCanceled, bool useQueue) {
    return OpenConfirmWindow({WindowText("runnerClose.title"), WindowText("runnerClose.description"),
                              WindowText("runnerClose.playBtn"), WindowText("runnerClose.exitBtn"),
                              std::move(onConfirmed), std::move(onCanceled), false},
                             useQueue);
}

} // namespace Quillmont::Game

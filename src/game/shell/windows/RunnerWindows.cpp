/*
 * Asks whether to leave a run, through the general confirm window and with texts from the
 * `runnerClose` entries.
 */
#include "game/shell/windows/RunnerWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/shell/windows/WindowText.h"

namespace Quillmont::Game {

Ui::Window* OpenRunnerCloseWindow(Base::Action<> onConfirmed, Base::Action<> onCanceled, bool useQueue) {
    // The roles are crossed: the cancel button says play and runs `onConfirmed`, the confirm
    // button says exit and runs `onCanceled`. So `onConfirmed` means staying.
    return OpenConfirmWindow({.title = WindowText("runnerClose.title"),
                              .description = WindowText("runnerClose.description"),
                              .cancelLabel = WindowText("runnerClose.playBtn"),
                              .confirmLabel = WindowText("runnerClose.exitBtn"),
                              .cancelClick = std::move(onConfirmed),
                              .confirmClick = std::move(onCanceled),
                              .closedByHiderClick = false,
                              .isSwapButtonColors = true},
                             useQueue);
}

} // namespace Quillmont::Game

/*
 * Lists the two runner rows; the close window gets 34 as its first argument.
 */
#include "game/debug/windows/WindowRows.h"
#include "game/shell/windows/RunnerWindows.h"

namespace Quillmont::Game {

std::vector<WindowRow> RunnerWindowRows() {
    return {
        WINDOW_ROW(OpenRunnerStartWindow),
        WINDOW_ROW(OpenRunnerCloseWindow, 34),
    };
}

} // namespace Quillmont::Game

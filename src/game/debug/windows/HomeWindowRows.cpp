/*
 * Lists the debug rows of the home windows, none with a sample, so their arguments are
 * value-initialised except a trailing bool, which receives useQueue.
 */
#include "game/debug/windows/WindowRows.h"
#include "game/shell/windows/HomeWindows.h"

namespace Quillmont::Game {

std::vector<WindowRow> HomeWindowRows() {
    return {
        WINDOW_ROW(OpenQuestWindow),       WINDOW_ROW(OpenSkipQuestWindow),  WINDOW_ROW(OpenQuitWindow),
        WINDOW_ROW(OpenMailWindow),        WINDOW_ROW(OpenNavigationWindow), WINDOW_ROW(OpenBundlesDownloadWindow),
        WINDOW_ROW(OpenAdminRewardWindow),
    };
}

} // namespace Quillmont::Game

/*
 * Lists the debug rows of the rating windows, all without samples, so any trailing bool takes
 * useQueue and other arguments are value-initialised.
 */
#include "game/debug/windows/WindowRows.h"
#include "game/shell/windows/RatingWindows.h"

namespace Quillmont::Game {

std::vector<WindowRow> RatingWindowRows() {
    return {
        WINDOW_ROW(OpenRateUsWindow1),      WINDOW_ROW(OpenRateUsWindow2),   WINDOW_ROW(OpenRateUsWindow3),
        WINDOW_ROW(OpenRateUsWindow4),      WINDOW_ROW(OpenRateUsWindow5),   WINDOW_ROW(OpenRateUsWindow6),
        WINDOW_ROW(OpenRateUsRewardWindow), WINDOW_ROW(OpenRateUsWindowTHX), WINDOW_ROW(OpenRateUsWindowInGameReview),
    };
}

} // namespace Quillmont::Game

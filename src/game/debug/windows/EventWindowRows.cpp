/*
 * Lists the debug rows of the event windows; each row pairs the opener's name with a captureless
 * function that calls it.
 */
#include "game/debug/windows/WindowRows.h"
#include "game/shell/windows/EventWindows.h"

namespace Quillmont::Game {

std::vector<WindowRow> EventWindowRows() {
    // Apart from the mystery case start, which gets its state as a sample, these openers run on
    // value-initialised arguments.
    return {
        WINDOW_ROW(OpenMegaBoostWindow),         WINDOW_ROW(OpenMysteryCaseWindow, EMysteryCaseState::StartWindow),
        WINDOW_ROW(OpenMysteryCaseBadBoxWindow), WINDOW_ROW(OpenMysteryCaseQuitWindow),
        WINDOW_ROW(OpenGachaEventWindow),        WINDOW_ROW(OpenGachaTimeEndWindow),
        WINDOW_ROW(OpenGachaBuyCurrencyWindow),  WINDOW_ROW(OpenGachaProbabilitiestWindow),
        WINDOW_ROW(OpenBattlePassDecorWindow),   WINDOW_ROW(OpenBattlePassDecorMultiplierBuyWindow),
        WINDOW_ROW(OpenCollectionWindow),        WINDOW_ROW(OpenStickerAlbumWindow),
        WINDOW_ROW(OpenDailyBonusWindow),
    };
}

} // namespace Quillmont::Game

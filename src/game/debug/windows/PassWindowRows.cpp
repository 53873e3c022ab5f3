#include "game/debug/windows/WindowRows.h"
#include "game/shell/windows/PassWindows.h"

namespace Quillmont::Game {

std::vector<WindowRow> PassWindowRows() {
    return {
        WINDOW_ROW(OpenPendingBattlePassDropsWindow),
        WINDOW_ROW(OpenBattlePassWindow),
        WINDOW_ROW(OpenBattlePassBuyWindow),
        WINDOW_ROW(OpenBattlePassCharacterCardWindow),
    };
}

} // namespace Quillmont::Game

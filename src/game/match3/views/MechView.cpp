/*
 * Clears a view: its own PerformClear first, then the kept subscriptions.
 */
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

void MechView::Dispose() {
    PerformClear();
    _subscriptions.clear();
}

} // namespace Quillmont::Game::M3

/*
 * Lists the debug rows of the battle pass windows, giving three of them a pass the player has.
 */
#include "game/debug/windows/WindowRows.h"
#include "game/player/Player.h"
#include "game/player/passes/BattlePassController.h"
#include "game/shell/windows/PassWindows.h"

namespace Quillmont::Game {
namespace {

BattlePass::PassRef AnyPass() {
    // The regular pass comes first and the short one stands in for it; without either, the result
    // is empty.
    const BattlePassController& passes = *Player::Get().BattlePasses;
    return passes.Regular ? passes.Regular : passes.Short;
}

} // namespace

std::vector<WindowRow> PassWindowRows() {
    return {
        WINDOW_ROW(OpenPendingBattlePassDropsWindow),
        WINDOW_ROW(OpenBattlePassWindow, AnyPass()),
        WINDOW_ROW(OpenBattlePassBuyWindow, AnyPass()),
        WINDOW_ROW(OpenBattlePassCharacterCardWindow, AnyPass()),
    };
}

} // namespace Quillmont::Game

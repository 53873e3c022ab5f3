/*
 * Runs what follows a finished level as a chain of callbacks on ILevelGame. A win ends with
 * std::nullopt, while a loss passes on the answer of the restart window.
 */
#include "game/match3/screen/AfterLevelShow.h"
#include "game/match3/screen/ILevelGame.h"

namespace Quillmont::Game::M3::AfterLevelShow {

void ShowLevelWin(const Match3ScreenParamsForLoad& params, OnDone onDone) {
    ILevelGame& game = ILevelGame::Get();
    if (!params.debugMode) game.OnLevelWon(params);
    game.CountLevelForPiggyBank();
    // Built from its end, since each step captures the next: money box, win overlay, sticker,
    // onDone.
    const Action<> showSticker = [&game, onDone] { game.ShowSticker([onDone] { onDone(std::nullopt); }); };
    const Action<> showWin = [&game, showSticker] { game.ShowLevelWinOverlay(showSticker); };
    if (params.debugMode) showWin();
    else game.ShowMoneyBox(showWin);
}

void ShowLevelLose(const Match3ScreenParamsForLoad& params, OnDone onDone) {
    ILevelGame::Get().OpenRestartLevelWindow(params, std::move(onDone));
}

} // namespace Quillmont::Game::M3::AfterLevelShow

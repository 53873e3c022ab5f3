#include "game/match3/screen/AfterLevelShow.h"
#include "core/process/SerialProcess.h"
#include "game/match3/screen/ILevelGame.h"

namespace Quillmont::Game::M3::AfterLevelShow {

void ShowLevelWin(const Match3ScreenParamsForLoad& params, OnDone onDone) {
    ILevelGame& game = ILevelGame::Get();
    if (!params.debugMode) game.OnLevelWon(params);
    game.CountLevelForPiggyBank();
    const auto show = std::make_shared<Core::SerialProcess>();
    const auto add = [&](void (ILevelGame::*step)(Action<>)) {
        show->AddAsyncAction([&game, step](Action<> onStepDone) { (game.*step)(std::move(onStepDone)); });
    };
    if (!params.debugMode) add(&ILevelGame::ShowMoneyBox);
    add(&ILevelGame::ShowLevelWinOverlay);
    add(&ILevelGame::ShowSticker);
    show->Execute([onDone] { onDone(std::nullopt); });
}

void ShowLevelLose(const Match3ScreenParamsForLoad& params, OnDone onDone) {
    if (!params.debugMode) ILevelGame::Get().OnLevelLost(params);
    ILevelGame::Get().OpenRestartLevelWindow(params, std::move(onDone));
}

} // namespace Quillmont::Game::M3::AfterLevelShow

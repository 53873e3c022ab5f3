#pragma once
#include "game/match3/screen/LevelToPlay.h"

/// What comes after a level: the books, then windows. The answer is the level to play next, or none to leave.
namespace Quillmont::Game::M3::AfterLevelShow {

using OnDone = Action<std::optional<Match3ScreenParamsForLoad>>;

void ShowLevelWin(const Match3ScreenParamsForLoad& params, OnDone onDone);
void ShowLevelLose(const Match3ScreenParamsForLoad& params, OnDone onDone);

} // namespace Quillmont::Game::M3::AfterLevelShow

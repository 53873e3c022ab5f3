#pragma once
#include "game/player/sync/SyncGame.h"
#include <memory>

/// What the rest of the game asks of the session, whichever there is at that moment.
namespace Quillmont::Game::ServerAnswers {

void Give();
void TakeBack();
std::shared_ptr<ISyncGame> MakeSyncGame();

} // namespace Quillmont::Game::ServerAnswers

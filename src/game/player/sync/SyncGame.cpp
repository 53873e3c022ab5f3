/*
 * Maps the server's answer to members, with the save nested as `syncData` inside `game`.
 */
#include "game/player/sync/SyncGame.h"

namespace Quillmont::Game {

void ResponseGame::Fields(Base::JsonFields& f) {
    f("lastSyncDevice", lastSyncDevice)("lastSyncStamp", lastSyncStamp)("syncData", syncData)("_id", _id);
}

void SyncGetDataResponse::Fields(Base::JsonFields& f) { f("game", game)("sessionId", sessionId); }

} // namespace Quillmont::Game

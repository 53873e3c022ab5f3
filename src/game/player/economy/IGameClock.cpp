/*
 * Shifts the device's time by the save's timeHack, or by nothing while there is no player, and
 * prefers the server's time once it is not 0.
 */
#include "game/player/economy/IGameClock.h"
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {

std::int64_t IGameClock::Now() const {
    Player* player = Player::TryGet();
    return Core::TimeUtil::GetTimestamp() + (player ? player->GetData().timeHack : 0);
}

std::int64_t IGameClock::ServerOrDeviceNow() const {
    const std::int64_t server = ServerNow();
    return server ? server : Now();
}

} // namespace Quillmont::Game

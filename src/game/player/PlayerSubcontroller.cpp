/*
 * Raises the controller's own event first, then notes the change for the server if a player
 * exists.
 */
#include "game/player/PlayerSubcontroller.h"
#include "game/player/Player.h"

namespace Quillmont::Game {

void PlayerSubcontroller::DispatchInternalDataChanged() {
    OnInternalDataChanged.Raise();
    if (Player* player = Player::TryGet()) player->MarkUnsent();
}

} // namespace Quillmont::Game

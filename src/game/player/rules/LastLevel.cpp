/*
 * Compares the current level with the last one that the control library names; without such a
 * level the answer is no.
 */
#include "game/player/rules/LastLevel.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {

bool AreAllLevelsWon() {
    const ControlClient* control = ControlLibrary::Client();
    const auto level = Player::Get().GetData().levels.currentLevelOrder;
    // With a last level of 50, level 50 is still to be won and 51 gives true.
    return control && control->lastLevel > 0 && std::cmp_greater(level, control->lastLevel);
}

} // namespace Quillmont::Game

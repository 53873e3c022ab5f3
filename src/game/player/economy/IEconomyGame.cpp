/*
 * Lets a present reach only the shown counts and answers before the call returns.
 */
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/Drops.h"

namespace Quillmont::Game {

void IEconomyGame::ShowPresent(const Drops& drops, Base::Action<> onDone) const {
    drops.ApplyFakeDrops();
    onDone();
}

} // namespace Quillmont::Game

/*
 * Stands in for the story's screen: applies the fake drops and answers at once.
 */
#include "game/player/quests/IQuestGame.h"
#include "game/player/economy/Drops.h"

namespace Quillmont::Game {

void IQuestGame::ShowReward(const Drops& drops, const std::string&, Base::Action<> onDone) const {
    drops.ApplyFakeDrops();
    onDone();
}

} // namespace Quillmont::Game

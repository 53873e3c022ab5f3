/*
 * Tells whether a person still stands at the offset point, which holds until the given quest is
 * complete; without a player or its quests the answer is no.
 */
#include "game/meta/home/WaitingPlace.h"
#include "game/player/Player.h"
#include "game/player/quests/QuestController.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(WaitingPlace, Component) {
    type.Field("untilQuest", &WaitingPlace::_untilQuest).Field("at", &WaitingPlace::_at);
}

bool WaitingPlace::IsTaken() const {
    const Player* player = Player::TryGet();
    return player && player->Quests && !player->Quests->IsQuestComplete(_untilQuest);
}

} // namespace Quillmont::Game

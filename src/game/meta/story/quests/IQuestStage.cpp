/*
 * Settles a quest's choices directly in the player's data, with no picture and no question to the
 * player.
 */
#include "game/meta/story/quests/IQuestStage.h"
#include "game/player/Player.h"
#include "game/player/economy/NpcController.h"
#include "game/player/library/QuestLibraries.h"
#include "game/player/quests/QuestController.h"

namespace Quillmont::Game {

void IQuestStage::PrepareJump(int questId) { Player::Get().Quests->SetQuest(questId); }

void IQuestStage::ChooseDecor(const QuestLibItem& quest, ISceneDecor*, Base::Action<std::string> onSelectDone, Done) {
    // The first default skin wins; without one the answer is an empty string. The abort callback
    // is not used.
    const auto free = DecorSkinLibrary::Get().EnumerateDefaultSkinsForDecor(quest.decor);
    onSelectDone(free.empty() ? std::string() : free.front()->systemId);
}

void IQuestStage::ShowQuestItems(const QuestLibItem& quest, Done onDone) {
    // Gives and puts on the first skin that exists and is not paid: of a paid 4 and free 5 and 6,
    // it takes 5.
    for (const int id : quest.makeup) {
        const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(id);
        if (!skin || skin->IsPaid()) continue;
        const int npc = NpcController::OwnerOf(*skin);
        Player::Get().Npc->AddSkin(npc, id);
        Player::Get().Npc->SetSkin(npc, id);
        break;
    }
    onDone();
}

} // namespace Quillmont::Game

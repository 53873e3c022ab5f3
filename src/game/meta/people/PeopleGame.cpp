/*
 * Answers questions about people from the player's record and loads their bundles. Without a
 * player, reads give 0 or false and a selection is dropped.
 */
#include "game/meta/people/PeopleGame.h"
#include "game/meta/home/PlaceBundles.h"
#include "game/player/Player.h"
#include "game/player/economy/NpcController.h"
#include "game/player/quests/QuestController.h"

namespace Quillmont::Game {

void PeopleGame::LoadBundle(const Core::BundleLibItem& item, OnBundle done) {
    PlaceBundles::Get().Open(item, [done](const PlaceBundles::BundleRef& bundle) {
        // A failed bundle is passed on as null. Otherwise the caller hears of it only after all
        // its templates are loaded, and the callback holds the bundle until then.
        if (!bundle) return done(nullptr);
        // Only what is seen goes to the graphics card: at home half of a person is enough.
        bundle->LoadAll(Platform::EAssetKind::Template)->WhenDone([bundle, done] { done(bundle); });
    });
}

int PeopleGame::SelectedSkin(int npc, int bodyPart) const {
    const Player* player = Player::TryGet();
    return player && player->Npc ? player->Npc->GetSkinByPart(npc, bodyPart) : 0;
}

void PeopleGame::SelectSkin(int npc, const NpcSkinLibItem& skin) {
    const Player* player = Player::TryGet();
    if (!player || !player->Npc) return;
    // A default skin is not stored but clears the choice for its body part, in line with
    // SkinsPanel, which takes 0 as the default.
    if (skin.defaultSkin) player->Npc->UnselectSkinByPart(npc, skin.npcBodyPart);
    else player->Npc->SetSkin(npc, skin.id);
}

bool PeopleGame::IsQuestCompleted(int quest) const {
    const Player* player = Player::TryGet();
    return player && player->Quests && player->Quests->IsQuestComplete(quest);
}

} // namespace Quillmont::Game

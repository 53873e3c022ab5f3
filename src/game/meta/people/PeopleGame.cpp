#include "game/meta/people/PeopleGame.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/NpcController.h"
#include "game/player/quests/QuestController.h"
#include "platform/files/Files.h"

namespace Quillmont::Game {

using namespace Platform;

void PeopleGame::LoadBundle(const Core::BundleLibItem& item, OnBundle done) {
    if (auto open = _open[item.title].lock()) return done(open);
    const auto file = Files::Inside(Files::ShippedFolder() + "/bundles", item.title + ".bundle");
    if (!file || !Files::Exists(*file)) {
        Core::Debug::LogErrorFormat("the bundle \"{0}\" did not come with the game", item.title);
        return done(nullptr);
    }
    const auto opening = Bundle::OpenAsync(*file);
    opening->WhenDone([this, life = LifeToken(), opening, title = item.title, done] {
        const std::shared_ptr<Bundle> bundle = opening->result;
        if (!bundle) return done(nullptr);
        if (!life.expired()) _open[title] = bundle;
        const auto loading = bundle->LoadAll();
        loading->WhenDone([bundle, done] { done(bundle); });
    });
}

int PeopleGame::SelectedSkin(int npc, int bodyPart) const {
    const Player* player = Player::TryGet();
    return player && player->Npc ? player->Npc->GetSkinByPart(npc, bodyPart) : 0;
}

void PeopleGame::SelectSkin(int npc, const NpcSkinLibItem& skin) {
    const Player* player = Player::TryGet();
    if (!player || !player->Npc) return;
    if (skin.defaultSkin) player->Npc->UnselectSkinByPart(npc, skin.npcBodyPart);
    else player->Npc->SetSkin(npc, skin.id);
}

bool PeopleGame::IsQuestCompleted(int quest) const {
    const Player* player = Player::TryGet();
    return player && player->Quests && player->Quests->IsQuestComplete(quest);
}

} // namespace Quillmont::Game

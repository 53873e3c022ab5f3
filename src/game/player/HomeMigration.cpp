#include "game/player/HomeMigration.h"
#include "base/Text.h"
#include "game/player/IPlayerGame.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/library/QuestLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

using Save::QuestData;

/// Null for a quest without one.
DecorLibItem* DecorOf(const QuestLibItem* quest) {
    return quest && quest->decor ? DecorLibrary::Get().GetItem(quest->decor) : nullptr;
}

void AddDefaultSkins(DecorController& decors, const QuestData& quests) {
    for (const QuestData::QuestItem& item : quests.completedQuests) {
        const DecorLibItem* decor = DecorOf(QuestLibrary::Get().GetItem(item.id));
        if (!decor) continue;
        for (const DecorSkinLibItem* skin : DecorSkinLibrary::Get().EnumerateDefaultSkinsForDecor(decor->id))
            decors.AddSkin(decor->scenePath, skin->systemId);
    }
}

/// As if it had been played, with the first look of its decor.
void CompleteQuest(DecorController& decors, QuestData& quests, const QuestLibItem& quest) {
    const DecorLibItem* decor = DecorOf(&quest);
    if (!decor) {
        if (quest.IsDecorTrashRemoval()) IPlayerGame::Get().FixTrashQuest(quest);
        return;
    }
    auto skins = DecorSkinLibrary::Get().EnumerateDefaultSkinsForDecor(decor->id);
    if (!IPlayerGame::Get().CanEverShowAdsForDecor())
        std::ranges::copy_if(DecorSkinLibrary::Get().EnumerateItemsForDecor(decor->id), std::back_inserter(skins),
                             [](const DecorSkinLibItem* skin) { return skin->IsAvailableAds(); });
    if (!skins.empty()) decors.SetState(decor->scenePath, skins[0]->systemId);
    for (const DecorSkinLibItem* skin : skins) decors.AddSkin(decor->scenePath, skin->systemId);
    quests.completedQuests.push_back({quest.id, QuestData::QuestState::After, {}});
}

/// Chapters that are over may have got new quests. The last one stays the current one, and they can be played. False
/// when one is not in the library any more.
bool CompleteChapters(DecorController& decors, QuestData& quests) {
    for (const int id : quests.completedChapters) {
        const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetItem(id);
        if (!chapter) return false;
        if (id == quests.currentChapterId) continue;
        for (const QuestLibItem* quest : chapter->GetQuests())
            if (std::ranges::find(quests.completedQuests, quest->id, &QuestData::QuestItem::id) ==
                quests.completedQuests.end())
                CompleteQuest(decors, quests, *quest);
    }
    return true;
}

/// Places of the first house that still showed the bubble in which their decor was chosen.
void RemoveBubbles(Player& player) {
    constexpr int FIRST_LOCATION = 1;
    const auto shown = player.Decor->GetDecorsByRoom("House_1");
    const auto hasBubble = [](const Save::DecorItem* item) {
        return Base::ToLower(item->state).find("bubble") != std::string::npos;
    };
    if (std::ranges::none_of(shown, hasBubble)) return;
    for (const QuestChapterLibItem& chapter : QuestChapterLibrary::Get().EnumerateItems()) {
        if (chapter.location != FIRST_LOCATION) continue;
        for (const QuestLibItem* quest : chapter.GetQuests())
            if (quest->IsDecorTrashRemoval() && player.Quests->IsQuestComplete(quest->id))
                IPlayerGame::Get().FixTrashQuest(*quest);
    }
    for (Save::DecorItem& item : player.GetData().decorData.decorItems)
        if (Base::ToLower(item.state) == "bubble") item.state.clear();
}

/// What only a scene showed was once kept as the look of a thing. The place finds out what it should be.
void RemoveScenery(Save::DecorData& decors) {
    for (Save::DecorItem& item : decors.decorItems)
        if (!item.state.empty() && !DecorController::IsLook(item.state)) item.state.clear();
}

} // namespace

void MigrateHome(Player& player) {
    const Save::PlayerData before = player.GetData();
    QuestData& quests = player.GetData().quests;
    AddDefaultSkins(*player.Decor, quests);
    const bool isAllKnown = CompleteChapters(*player.Decor, quests);
    const ControlClient* control = ControlLibrary::Client();
    if (!control || control->hubEnabled || isAllKnown) RemoveBubbles(player);
    RemoveScenery(player.GetData().decorData);
    if (player.GetData() != before) player.SaveData();
}

} // namespace Quillmont::Game

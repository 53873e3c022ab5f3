#include "game/player/save/SaveMigration.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/QuestLibraries.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game::Save {
namespace {

constexpr int HUB_CURRENCY = 6;

template<class T>
bool Contains(const std::vector<T>& list, const T& item) {
    return std::ranges::find(list, item) != list.end();
}

bool AddOnce(std::vector<int>& list, int id) {
    if (Contains(list, id)) return false;
    list.push_back(id);
    return true;
}

/// Some skins of the heroine came to be sold.
void MoveSoldSkins(NpcData& data) {
    const auto heroine = std::ranges::find(data.npcs, 1, &NpcStateItem::id);
    if (heroine == data.npcs.end()) return;
    for (int skin = 150; skin <= 155; ++skin)
        if (std::erase(heroine->availableSkins, skin)) AddOnce(heroine->paidSkins, skin);
}

/// Passes that ended before their lists were kept.
void NoteFinishedPasses(BattlePassSaveData& data) {
    const auto isFinished = [](const auto& pass) { return pass && pass->state == BattlePassState::Complete; };
    if (isFinished(data.regularBattlePass) && AddOnce(data.finishedRegularBattlePasses, data.regularBattlePass->id))
        ++data.currentBaseBattlePassOrder;
    if (isFinished(data.shortBattlePass)) AddOnce(data.finishedShortBattlePasses, data.shortBattlePass->id);
}

/// The money of the hub, as much of it as new players begin with.
void GiveHubMoney(MoneyData& data, const ControlClient& control) {
    auto& counts = data.currencyCounts;
    const auto found = std::ranges::find(counts, HUB_CURRENCY, &CurrencyCounts::currencyId);
    CurrencyCounts money{HUB_CURRENCY, 0};
    if (found != counts.end()) {
        if (found->count != 0) return;
        counts.erase(found);
    }
    money.count = Drops::Known(control.initialDrops).GetMoneyDropByCurrencyId(HUB_CURRENCY).value;
    counts.push_back(money);
}

/// Moves the quests of the hub's chapters, in their order.
void MoveHubQuests(std::vector<QuestData::QuestItem>& from, std::vector<QuestData::QuestItem>& to) {
    const auto isHub = [](const QuestData::QuestItem& quest) {
        const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest.id);
        return chapter && chapter->IsHub();
    };
    std::ranges::copy_if(from, std::back_inserter(to), isHub);
    std::erase_if(from, isHub);
}

/// The hub was part of the main story before it had one of its own.
void SplitOffHub(PlayerData& data, const ControlClient& control) {
    QuestData &main = data.quests, &hub = data.hubQuests;
    if (main.currentChapterOrder == -1 || hub.currentChapterOrder != -1) return;
    GiveHubMoney(data.moneyData, control);
    MoveHubQuests(main.completedQuests, hub.completedQuests);
    for (const QuestChapterLibItem& chapter : QuestChapterLibrary::Get().EnumerateItems()) {
        const auto isComplete = [&](const QuestLibItem* quest) {
            return std::ranges::find(hub.completedQuests, quest->id, &QuestData::QuestItem::id) !=
                   hub.completedQuests.end();
        };
        if (chapter.IsHub() && std::ranges::all_of(chapter.GetQuests(), isComplete))
            AddOnce(hub.completedChapters, chapter.id);
    }
    hub.currentChapterOrder = static_cast<int>(hub.completedChapters.size());
    MoveHubQuests(main.currentQuests, hub.currentQuests);
}

/// Payments were once counted by their prices alone.
void FillTargetingSums(BillingData& data) {
    if (data.paidV2 <= 0 && data.paid > 0) data.paidV2 = data.paid;
    if (data.maxV2 <= 0 && data.max > 0) data.maxV2 = data.max;
}

/// This game has no hub: its quests are the main story's again.
void MergeHub(PlayerData& data) {
    const auto& completed = data.hubQuests.completedQuests;
    data.quests.completedQuests.insert(data.quests.completedQuests.end(), completed.begin(), completed.end());
    data.hubQuests = {};
}

} // namespace

void MigrateData(PlayerData& data) {
    MoveSoldSkins(data.npcData);
    if (data.cheater == 3) data.cheater = 0;
    NoteFinishedPasses(data.battlePass);
    FillTargetingSums(data.billing);
    const ControlClient* control = ControlLibrary::Client();
    if (!control) return;
    if (control->hubEnabled) SplitOffHub(data, *control);
    else MergeHub(data);
}

} // namespace Quillmont::Game::Save

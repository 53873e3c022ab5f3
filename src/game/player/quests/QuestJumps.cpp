/*
 * Moves the story to a given quest as if all before it had been played. GetPrecedingQuestIds is
 * the base: it lists the quests of earlier chapters, then those of earlier ranges in the same
 * chapter, then what the quest itself waits for. SetQuest derives the current chapter, the current
 * quests and the counters from it, while FillCompletedQuestList wipes both saved stories and
 * writes the list into _questData as completed. The target quest is not in that list, so it stays
 * to be played.
 */
#include "game/player/Player.h"
#include "game/player/quests/IQuestGame.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

bool Contains(const QuestController::Ids& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

void Append(QuestController::Ids& ids, const QuestRangeLibItem& range) {
    for (const auto& quest : range.quests) ids.push_back(quest.questId);
}

void ClearStory(Save::QuestData& quests) {
    // Read before the reset, because it is the one value that outlives it.
    const bool hasQuestsToRemind = quests.hasQuestsToRemind;
    quests = {};
    quests.currentChapterOrder = 0;
    quests.hasQuestsToRemind = hasQuestsToRemind;
}

} // namespace

/// All that a quest waits for, the nearest first.
QuestController::Ids QuestController::Requirements(const QuestRangeLibItem& range, int questId) const {
    // The list is also the queue of a breadth-first walk, hence the loop by index while it grows.
    // The quest itself goes in first, so a circle of requirements cannot add it again, and is
    // taken out at the end. If 3 needs 2 and 2 needs 1, it grows to 3, 2, 1 and returns 2, 1.
    Ids found{questId};
    for (std::size_t next = 0; next < found.size(); ++next) {
        const int order = range.GetQuestOrderById(found[next]);
        // An id from outside this range stays in the result, but its own requirements are not
        // followed.
        if (order == -1) continue;
        for (const int id : range.quests[static_cast<std::size_t>(order)].requirements)
            if (!Contains(found, id)) found.push_back(id);
    }
    found.erase(found.begin());
    return found;
}

QuestController::Ids QuestController::GetPrecedingQuestIds(int questId) const {
    const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(questId);
    if (!chapter) return {};
    Ids ids;
    for (int order = 0; order < GetChapterOrder(*chapter); ++order)
        for (const QuestLibItem* quest : GetChapterByOrder(order)->GetQuests()) ids.push_back(quest->id);
    int rangeOrder = 0;
    const QuestRangeLibItem& range = *chapter->GetRangeByQuestId(questId, &rangeOrder);
    for (int i = 0; i < rangeOrder; ++i)
        if (const auto* before = QuestRangeLibrary::Get().GetItem(chapter->Ranges()[static_cast<std::size_t>(i)]))
            Append(ids, *before);
    const Ids required = Requirements(range, questId);
    // Turned round so that the farthest requirement comes first: 2, 1 goes in as 1, 2.
    ids.insert(ids.end(), required.rbegin(), required.rend());
    return ids;
}

void QuestController::SetQuest(int questId) {
    _currentChapter = QuestChapterLibrary::Get().GetByQuest(questId);
    if (!_currentChapter)
        throw Base::Error("QuestController -> SetQuest: no chapter has quest " + std::to_string(questId));
    _currentChapterOrder = GetChapterOrder(*_currentChapter);
    _questData->currentChapterOrder = _currentChapterOrder;
    _questData->currentChapterId = _currentChapter->id;
    _questData->gotPresentForCurrentChapter = false;

    _questData->currentQuests.clear();
    _currentRange = _currentChapter->GetRangeByQuestId(questId);
    const Ids required = Requirements(*_currentRange, questId);
    // What the quest needs and what waits for it are left out; the quest itself passes both tests.
    // If 2 and 3 need 1, and 4 needs 2, a jump to 2 adds 2 and 3.
    for (const auto& quest : _currentRange->quests)
        if (!Contains(required, quest.questId) && !Contains(Requirements(*_currentRange, quest.questId), questId))
            AddCurrentQuest(quest.questId, false);

    const Ids preceding = GetPrecedingQuestIds(questId);
    _currentChapterTotalQuestCount = _currentChapter->QuestCount();
    _currentChapterCompletedQuestCount = static_cast<int>(std::ranges::count_if(
        preceding, [this](int id) { return QuestChapterLibrary::Get().GetByQuest(id) == _currentChapter; }));
    IQuestGame::Get().CheckAssetsForUpdate();
}

void QuestController::FillCompletedQuestList(const QuestLibItem& quest) {
    Save::PlayerData& data = Player::Get().GetData();
    ClearStory(data.quests);
    ClearStory(data.hubQuests);
    data.decorData.decorItems.clear();

    for (const int id : GetPrecedingQuestIds(quest.id)) {
        _questData->completedQuests.push_back({id, QuestState::After, {}});
        const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(id);
        const auto quests = chapter->GetQuests();
        // Asked after each added quest, so a chapter enters once, together with the last of its
        // quests.
        if (!Contains(CompletedChapters(), chapter->id) &&
            std::ranges::all_of(quests, [this](const auto* each) { return IsQuestComplete(each->id); }))
            _questData->completedChapters.push_back(chapter->id);
    }
    if (const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest.id)) {
        _questData->currentChapterId = chapter->id;
        _questData->currentChapterOrder = GetChapterOrder(*chapter);
    }
    DispatchInternalDataChanged();
}

} // namespace Quillmont::Game

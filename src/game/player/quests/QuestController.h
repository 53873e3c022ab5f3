#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/library/QuestLibraries.h"
#include "game/player/quests/PriorityOrderingAlgorithm.h"
#include "game/player/save/ProgressData.h"

namespace Quillmont::Game {

/// Where the player is in the story: which chapter, which range of it, which quests are open and how far each is. When
/// a quest is completed it opens the next ones, gives the prizes of ranges and chapters and goes on to the next
/// chapter.
///
/// A chapter's order is its place among the chapters of the same story, the main one or that of the hub.
class QuestController final : public PlayerSubcontroller {
public:
    using QuestState = Save::QuestData::QuestState;
    using QuestItem = Save::QuestData::QuestItem;
    using Quests = std::vector<QuestItem>;
    using Ids = std::vector<int>;

    explicit QuestController(bool isHub = false) : _isHub(isHub) {}

    /// In this order when a quest ends: the quest, the prize of its range, the chapter, the way to the next place, what
    /// is new, the range.
    Base::Event<int, QuestState> OnQuestStateChanged;
    Base::Event<const QuestLibItem&> OnQuestComplete;
    Base::Event<const QuestRangeLibItem&, const QuestRangeLibItem*> OnRangeComplete; ///< and the one that follows
    Base::Event<const QuestChapterLibItem&> OnChapterComplete, OnChapterCompleteAfterSwithToScreen;

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override;
    void Init() override;
    void Dispose() override { Clear(); }

    // Chapters.

    const std::vector<QuestChapterLibItem*>& Chapters() const { return _orderedChapters; }
    QuestChapterLibItem* GetChapterByOrder(int order) const;       ///< null when there is none
    int GetChapterOrder(const QuestChapterLibItem& chapter) const; ///< -1 when it is not of this story
    int MaxChapterOrder() const;                                   ///< chapters from here on are not out yet
    QuestChapterLibItem* CurrentChapter() const { return _currentChapter; }
    QuestRangeLibItem* CurrentRange() const { return _currentRange; }
    int CurrentChapterOrder() const { return _questData->currentChapterOrder; }
    int CurrentChapterCompletedQuestCount() const { return _currentChapterCompletedQuestCount; }
    int CurrentChapterTotalQuestCount() const { return _currentChapterTotalQuestCount; }
    const Ids& CompletedChapters() const { return _questData->completedChapters; }
    bool HasStartedQuestRanges() const { return CurrentChapterOrder() != -1; }
    bool IsChapterComplete() const;
    bool IsLastChapter() const { return !GetChapterByOrder(CurrentChapterOrder() + 1); }
    bool HasActiveQuestChapter() const; ///< something is left to play
    QuestChapterLibItem* FindNextChapter() const;
    /// For the map: those behind the player, the present one, those to come.
    std::vector<QuestChapterLibItem*> GetOrderedChapters() const;

    // Quests.

    const Quests& CurrentQuests() const { return _questData->currentQuests; }
    const Quests& CompletedQuests() const { return _questData->completedQuests; }
    int CompletedQuestsCount() const { return static_cast<int>(CompletedQuests().size()); }
    int LastCompletedQuestId() const { return _questData->lastCompletedQuestId; }
    const QuestItem* FindQuest(int questId) const; ///< among the current ones; null when it is not
    const QuestItem* FindCompletedQuest(int questId) const;
    bool IsQuestComplete(int questId) const { return FindCompletedQuest(questId); }
    bool HasCurrentCutscenes() const;
    bool HasCompletedRange(const QuestRangeLibItem& range) const; ///< by its last quest
    bool NeedPayForQuest(const QuestLibItem& quest) const;
    bool IsQuestGonnaCompleteChapter(const QuestLibItem& quest) const;
    Ids GetActiveQuestsInRange(const QuestRangeLibItem& range, const Ids& extraCompleted = {}) const;
    /// What opens when these are completed; without any, the current ones.
    Ids GetNextQuests(Ids questIds = {}) const;

    bool HasQuestsToRemind() const { return _questData->hasQuestsToRemind; }
    void SetHasQuestsToRemind(bool has) { _questData->hasQuestsToRemind = has; }
    Ids NewQuestsForReminder; ///< opened by completed quests since the game started
    const QuestLibItem* TryGetQuestToRemind() { return std::exchange(_questToRemind, nullptr); }

    // The way of a quest. These fail for one that is not current.

    void SetQuestState(const QuestLibItem& quest, QuestState newState, const Base::Action<>& onDone = nullptr);
    /// The quest is paid. `softLeft` is what the player should own then.
    void StartQuestCompletion(const QuestLibItem& quest, int softLeft);
    void SetQuestSelectedVariant(const QuestLibItem& quest, const std::string& variant);
    void ResumeQuest(const QuestLibItem& quest);
    void AddCompletedQuest(const QuestLibItem& quest);

    /// Opens what should be open.
    void CheckQuests();
    /// The chapter's present, when one quest is left: the player has it, the answer shows it. Else nothing.
    Base::Action<Base::Action<>> TryGiveChapterRewards();

    bool GotPresentForCurrentChapter() const { return _questData->gotPresentForCurrentChapter; }

    // Jumps, for developers.

    /// Everything that comes before a quest, in an order in which it can be played.
    Ids GetPrecedingQuestIds(int questId) const;
    void SetQuest(int questId);
    /// As if all before it had been played. Only the next Init opens quests.
    void FillCompletedQuestList(const QuestLibItem& quest);

private:
    using Events = std::vector<Base::Action<>>;

    QuestItem& GetCurrent(int questId, const char* operation);
    void RepairOldRecord();
    void FindCurrentChapter();
    void CompleteWithoutRest();
    void GetNextChapter();
    std::optional<int> ChapterIdAt(int order) const;
    QuestRangeLibItem* FindNextRangeInCurrentChapter(int rangeId) const;

    void ProcessCurrentChapter(bool onInit, Events* events);
    void DropForeignQuests();
    void CountQuestsAndFindRange(std::vector<QuestRangeLibItem*>& unfinished);
    void OpenQuests(bool onInit, Events* events);
    void AddCurrentQuest(int questId, bool duringGameplay);
    Base::Action<> NewQuestEvent(int questId);
    void FixNpcSkins();

    void AddCompletedRange(const QuestRangeLibItem& processed, Events& events, QuestChapterLibItem*& completedChapter);
    void AddCompletedChapter(Events& events);
    void ShowCompletion(const Drops* prize, QuestChapterLibItem* chapter, Events events,
                        const QuestRangeLibItem* range);
    Ids CompletedIds() const;
    bool AreAllComplete(const QuestRangeLibItem& range) const;
    Ids Requirements(const QuestRangeLibItem& range, int questId) const;

    bool _isHub;
    Save::QuestData* _questData = nullptr;
    std::vector<QuestChapterLibItem*> _orderedChapters;
    PriorityOrderingAlgorithm _priorities;
    QuestChapterLibItem* _currentChapter = nullptr;
    QuestRangeLibItem* _currentRange = nullptr;
    int _currentChapterOrder = -1; ///< one ahead of the save's after the last chapter
    int _currentChapterCompletedQuestCount = 0, _currentChapterTotalQuestCount = 0;
    const QuestLibItem* _questToRemind = nullptr;
    int _softLeft = 0;
};

} // namespace Quillmont::Game

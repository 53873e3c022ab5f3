/*
 * Leads the player through one story: it points into the save at the main or the hub record and
 * works out from it the present chapter, the range and the open quests. ReloadData must come
 * before Init, and Init before the rest. A paid quest passes through StartQuestCompletion to
 * AddCompletedQuest, which moves it to the completed list and opens the next quests, range or
 * chapter. The data changes at once, while the prize, the chapter's events and the news of opened
 * quests wait in a queue that ShowCompletion plays in turn.
 */
#include "game/player/quests/QuestController.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/SerialProcess.h"
#include "game/player/Player.h"
#include "game/player/economy/NpcController.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/quests/IQuestGame.h"
#include "game/player/save/CrashValues.h"
#include "game/player/save/PlayerData.h"
#include "platform/loop/Loop.h"
#include <algorithm>
#include <map>

namespace Quillmont::Game {
namespace {

constexpr int QUEST_TEST = 4; ///< how a save is marked that paid more than it had

bool Contains(const QuestController::Ids& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

// The pointer goes into the vector, so it holds only until a quest is added or removed.
const QuestController::QuestItem* Find(const QuestController::Quests& quests, int questId) {
    const auto found = std::ranges::find(quests, questId, &QuestController::QuestItem::id);
    return found == quests.end() ? nullptr : &*found;
}

/// Whoever listens can't hold up the story.
template<class... Args>
void Tell(const Base::Event<Args...>& event, std::type_identity_t<Args>... args) {
    Platform::Loop::Guard("QuestController", [&] { event.Raise(args...); });
}

void SetCrashValue(int questId) { CrashValues::Set("lastCompletedQuestId", std::to_string(questId)); }

QuestLibItem* QuestById(int questId) { return QuestLibrary::Get().GetItem(questId); }

} // namespace

// Sets the pointer alone. Init has to follow, because _priorities still refers to the completed
// chapters of the record it was built with.
void QuestController::ReloadData(Save::PlayerData& data) { _questData = _isHub ? &data.hubQuests : &data.quests; }

// With _questData null, the getters that read it must not be called until ReloadData has run
// again.
void QuestController::Clear() {
    DropCallbacks();
    _questData = nullptr;
    _currentChapter = nullptr;
    _currentRange = nullptr;
    _currentChapterCompletedQuestCount = _currentChapterTotalQuestCount = 0;
}

void QuestController::Init() {
    _orderedChapters.clear();
    // The library ends the list with null, and a chapter's index here is what the rest of the
    // class calls its order.
    for (int order = 0; auto* chapter = QuestChapterLibrary::Get().GetByOrder(order, _isHub); ++order)
        _orderedChapters.push_back(chapter);
    std::vector<PriorityOrderingAlgorithm::Item> items;
    for (const QuestChapterLibItem* chapter : _orderedChapters) items.emplace_back(chapter->id, chapter->priority);
    // _priorities keeps the address of the save's own list, so a chapter added to
    // completedChapters counts at the next question without a rebuild.
    _priorities = {std::move(items), _questData->completedChapters};
    _currentChapter = nullptr;
    _currentRange = nullptr;

    RepairOldRecord();
    FindCurrentChapter();
    // Without an event list the opened quests are told at once, and onInit keeps them from being
    // marked for a reminder.
    ProcessCurrentChapter(true, nullptr);
    // The saved chapter may have nothing left to play, as when the player had finished the last
    // one and the library has since got another. The story then moves on here, since no quest is
    // left whose completion would do it.
    if (CurrentQuests().empty() && _currentChapterCompletedQuestCount == _currentChapterTotalQuestCount) {
        CompleteWithoutRest();
        GetNextChapter();
        ProcessCurrentChapter(false, nullptr);
    }
}

// Chapters.

/// Records of early versions knew a chapter by its place alone.
void QuestController::RepairOldRecord() {
    if (_questData->completedChapters.empty() && CurrentChapterOrder() > 0) {
        // With order 2 and no completed chapters noted, the chapters at 0 and 1 are added without
        // a look at their quests, and the one at 2 only if its quests are all complete.
        for (int order = 0; order <= CurrentChapterOrder(); ++order) {
            const QuestChapterLibItem* chapter = GetChapterByOrder(order);
            if (!chapter) break;
            const auto quests = chapter->GetQuests();
            const auto isComplete = [this](const QuestLibItem* quest) { return IsQuestComplete(quest->id); };
            if (order < CurrentChapterOrder() || std::ranges::all_of(quests, isComplete))
                _questData->completedChapters.push_back(chapter->id);
        }
    }
    // The value -1 means that no id was noted. The chapter of an open quest is preferred to the
    // one at the saved place, since places shift when the library gets a chapter in between.
    if (_questData->currentChapterId != -1) return;
    const QuestChapterLibItem* chapter = CurrentQuests().empty()
                                             ? GetChapterByOrder(CurrentChapterOrder())
                                             : QuestChapterLibrary::Get().GetByQuest(CurrentQuests()[0].id);
    if (chapter) _questData->currentChapterId = chapter->id;
}

/// The save may come from a game that knows more chapters. Its own stays noted there, and that game goes on with it,
/// unless there is something left to play here.
void QuestController::FindCurrentChapter() {
    // The order -1 means that the story has not begun, and _currentChapter then stays null.
    // Otherwise the chapter is looked for by id first, because its place may have changed.
    _currentChapterOrder = CurrentChapterOrder();
    if (_currentChapterOrder == -1 || _orderedChapters.empty()) return;
    const auto known = std::ranges::find(_orderedChapters, _questData->currentChapterId, &QuestChapterLibItem::id);
    if (known != _orderedChapters.end()) {
        _currentChapter = *known;
        return;
    }
    // If the save names an unknown chapter at order 5 and the library has four, the one at 3 is
    // taken. The save gets its id only if that chapter is still open; _currentChapterOrder stays 5
    // either way.
    _currentChapter = GetChapterByOrder(_currentChapterOrder);
    if (!_currentChapter) _currentChapter = _orderedChapters.back();
    if (!Contains(CompletedChapters(), _currentChapter->id)) _questData->currentChapterId = _currentChapter->id;
}

QuestChapterLibItem* QuestController::GetChapterByOrder(int order) const {
    return order >= 0 && std::cmp_less(order, _orderedChapters.size())
               ? _orderedChapters[static_cast<std::size_t>(order)]
               : nullptr;
}

// Compares addresses, so the chapter must be the library's own object and not a copy.
int QuestController::GetChapterOrder(const QuestChapterLibItem& chapter) const {
    const auto found = std::ranges::find(_orderedChapters, &chapter);
    return found == _orderedChapters.end() ? -1 : static_cast<int>(found - _orderedChapters.begin());
}

// The result is a count, one past the last order that is out: with lastChapter 3 the chapters at
// 0, 1 and 2 can be played. The hub has no such limit, nor has the main story while there is no
// control.
int QuestController::MaxChapterOrder() const {
    const ControlClient* control = ControlLibrary::Client();
    return _isHub || !control ? static_cast<int>(_orderedChapters.size()) : control->lastChapter;
}

// Having no open quests also counts as complete, so after a range ends this must be asked only
// once the quests of the next range have been added.
bool QuestController::IsChapterComplete() const {
    return !_currentRange || CurrentQuests().empty() ||
           _currentChapterCompletedQuestCount == _currentChapterTotalQuestCount;
}

// The limit is held between 0 and the number of chapters: a lastChapter of 10 with six chapters
// looks at six, a negative one at none. Earlier chapters count too, so one put in before the
// present chapter is found.
bool QuestController::HasActiveQuestChapter() const {
    const auto out = std::min<std::ptrdiff_t>(MaxChapterOrder(), std::ssize(_orderedChapters));
    return _currentChapter &&
           std::any_of(_orderedChapters.begin(), _orderedChapters.begin() + std::max<std::ptrdiff_t>(out, 0),
                       [this](const auto* chapter) { return !Contains(CompletedChapters(), chapter->id); });
}

// Say the player completed B at place 1 of A, B, C, and the library now has A, X, B, C. Place 2
// holds B, which is completed, so the answer is X, the first open one before it. Place 3 then
// gives C.
std::optional<int> QuestController::ChapterIdAt(int order) const {
    return _priorities.GetByOrder(order, _currentChapter ? std::optional(_currentChapter->id) : std::nullopt);
}

/// All that was left of the current chapter was in an earlier library only.
void QuestController::CompleteWithoutRest() {
    // The total is tested first because it is 0 after Clear when no chapter was found, and
    // _currentChapter is then null.
    if (_currentChapterTotalQuestCount == 0 || Contains(CompletedChapters(), _currentChapter->id)) return;
    // TryGiveChapterRewards may have given the present while one quest was still left, so the flag
    // decides whether it is due here.
    const Drops* present = GotPresentForCurrentChapter() ? nullptr : _currentChapter->Drops();
    if (present) present->ApplyDrops(true);
    _questData->completedChapters.push_back(_currentChapter->id);
    DispatchInternalDataChanged();
}

// The limit on chapters works through this first test: once those that are out are completed,
// nothing moves.
void QuestController::GetNextChapter() {
    if (!HasActiveQuestChapter()) return;
    ++_currentChapterOrder;
    if (const auto id = ChapterIdAt(_currentChapterOrder)) {
        _currentChapter = QuestChapterLibrary::Get().GetItem(*id);
        // The flag speaks of the present chapter alone. Left set, it would keep the new chapter's
        // present from the player.
        _questData->gotPresentForCurrentChapter = false;
        _questData->currentChapterOrder = _currentChapterOrder;
        _questData->currentChapterId = *id;
        DispatchInternalDataChanged();
    } else {
        // Past the end only the counter has gone ahead. The save keeps its place, from which the
        // next Init starts again.
        _currentChapter = GetChapterByOrder(_currentChapterOrder - 1);
    }
}

// Looks ahead without moving and without regard to MaxChapterOrder, which GetNextQuests checks
// before it asks.
QuestChapterLibItem* QuestController::FindNextChapter() const {
    const auto id = ChapterIdAt(_currentChapterOrder + 1);
    return id ? QuestChapterLibrary::Get().GetItem(*id) : nullptr;
}

std::vector<QuestChapterLibItem*> QuestController::GetOrderedChapters() const {
    // These come in the order in which they were completed, which need not be that of their
    // priorities.
    Ids ids = CompletedChapters();
    if (_currentChapter) ids.push_back(_currentChapter->id);
    for (int order = _currentChapterOrder + 1; const auto id = ChapterIdAt(order); ++order) ids.push_back(*id);
    std::vector<QuestChapterLibItem*> chapters;
    // The save may hold ids that this library doesn't know; they are left out.
    for (const int id : ids)
        if (QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetItem(id)) chapters.push_back(chapter);
    return chapters;
}

// Ranges before the given one go first. With 5, 6, 7 and 6 just ended, 5 is the answer if it is
// still open, and 7 otherwise. For a range that isn't in the chapter, the first search already
// runs over the whole list.
QuestRangeLibItem* QuestController::FindNextRangeInCurrentChapter(int rangeId) const {
    const Ids& ranges = _currentChapter->Ranges();
    const auto current = std::ranges::find(ranges, rangeId);
    const auto firstOpen = [this](auto from, auto to) -> QuestRangeLibItem* {
        for (; from != to; ++from) {
            QuestRangeLibItem* range = QuestRangeLibrary::Get().GetItem(*from);
            if (!range || !AreAllComplete(*range)) return range;
        }
        return nullptr;
    };
    if (QuestRangeLibItem* leftOut = firstOpen(ranges.begin(), current)) return leftOut;
    return current == ranges.end() ? nullptr : firstOpen(current + 1, ranges.end());
}

// Which quests are open.

void QuestController::ProcessCurrentChapter(bool onInit, Events* events) {
    FixNpcSkins();
    // Must come before the range is chosen, which goes by the first current quest and would
    // otherwise follow one that can't be played.
    DropForeignQuests();
    if (!_currentChapter) return;

    std::vector<QuestRangeLibItem*> unfinished;
    CountQuestsAndFindRange(unfinished);
    const auto isEmpty = [](const auto& quest) {
        const QuestLibItem* item = QuestById(quest.questId);
        return item && item->GetQuestType(true) == EQuestType::Empty;
    };
    // On loading, a range with an Empty quest gives way while the chapter has another unfinished
    // one. The size test makes sure that something is left in the list after the erase.
    if (onInit && _currentRange && unfinished.size() > 1 && std::ranges::any_of(_currentRange->quests, isEmpty)) {
        std::erase(unfinished, _currentRange);
        _currentRange = unfinished[0];
        _questData->currentQuests.clear();
    }
    if (!_currentRange) {
        _questData->currentQuests.clear();
        return;
    }
    // Quests kept from the save stay as they are, with their state and variant. New ones are
    // opened only when none is left.
    if (CurrentQuests().empty()) OpenQuests(onInit, events);
}

/// What no chapter of this story has can't be told: a library may close a side story that has begun.
void QuestController::DropForeignQuests() {
    std::erase_if(_questData->currentQuests, [this](const QuestItem& quest) {
        const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest.id);
        return !QuestById(quest.id) || !chapter || GetChapterOrder(*chapter) < 0;
    });
}

// Counts over the whole chapter, so it can't stop at the range it finds. Without open quests the
// first unfinished range is taken, otherwise the one that holds the first open quest. A range
// already set is not replaced.
void QuestController::CountQuestsAndFindRange(std::vector<QuestRangeLibItem*>& unfinished) {
    _currentChapterCompletedQuestCount = 0;
    _currentChapterTotalQuestCount = _currentChapter->QuestCount();
    for (const int rangeId : _currentChapter->Ranges()) {
        QuestRangeLibItem* range = QuestRangeLibrary::Get().GetItem(rangeId);
        if (!range) continue;
        for (const auto& quest : range->quests) _currentChapterCompletedQuestCount += IsQuestComplete(quest.questId);
        if (AreAllComplete(*range)) continue;
        unfinished.push_back(range);
        if (!_currentRange && (CurrentQuests().empty() || range->CheckContainsQuest(CurrentQuests()[0].id)))
            _currentRange = range;
    }
    // Reached when the first open quest lies in a range that is complete or not of this chapter.
    if (_currentRange || unfinished.empty()) return;
    _questData->currentQuests.clear(); // they belong somewhere else
    _currentRange = unfinished[0];
}

void QuestController::OpenQuests(bool onInit, Events* events) {
    for (const int questId : GetActiveQuestsInRange(*_currentRange)) {
        AddCurrentQuest(questId, !onInit);
        // During a completion the news waits in the list, so that the screen hears it after the
        // prize and the chapter.
        if (events) events->push_back(NewQuestEvent(questId));
        else Tell(OnQuestStateChanged, questId, QuestState::Before);
    }
}

// Doesn't look for a duplicate, and adding may move the list, so a reference from GetCurrent must
// not be used afterwards.
void QuestController::AddCurrentQuest(int questId, bool duringGameplay) {
    _questData->currentQuests.push_back({questId, QuestState::Before, {}});
    if (!duringGameplay) return;
    _questData->hasQuestsToRemind = true;
    // The first quest opened is kept until TryGetQuestToRemind takes it; later ones don't replace
    // it.
    if (!_questToRemind) _questToRemind = QuestById(questId);
}

// Holds the id and not a pointer, since the list of quests may change before the event is raised.
Base::Action<> QuestController::NewQuestEvent(int questId) {
    return Bind(this, [this, questId] { Tell(OnQuestStateChanged, questId, QuestState::Before); });
}

// Adds missing quests of the present range to the list and marks them for a reminder, but raises
// no event.
void QuestController::CheckQuests() {
    if (!_currentRange) return;
    for (const int questId : GetActiveQuestsInRange(*_currentRange))
        if (!FindQuest(questId)) AddCurrentQuest(questId, true);
}

/// What quests have put on people is theirs, and nothing else that was not paid. What was a quest's and is sold by now
/// counts as paid.
void QuestController::FixNpcSkins() {
    NpcController* npcs = Player::Get().Npc;
    if (!npcs) return;
    // Gathers by owner what the completed quests have given. People who got nothing from a quest
    // don't appear here, and their skins are left alone.
    std::map<int, Ids> given;
    for (const QuestItem& quest : CompletedQuests()) {
        const QuestLibItem* item = QuestById(quest.id);
        if (!item) continue;
        for (const int skinId : item->DressingNpcSkinIds()) {
            const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(skinId);
            if (!skin || skin->defaultSkin || skin->trashSkin) continue;
            Ids& ofOwner = given[NpcController::OwnerOf(*skin)];
            if (!Contains(ofOwner, skinId)) ofOwner.push_back(skinId);
        }
    }
    for (const auto& [npcId, skins] : given) {
        if (!NpcLibrary::Get().GetItem(npcId)) continue;
        // The ids in this map were found in the library above, so the skin can be read without
        // another test.
        for (const int skinId : skins)
            if (!NpcSkinLibrary::Get().GetItem(skinId)->paidSettings.isPaid && !npcs->HasSkin(npcId, skinId, false))
                npcs->AddSkin(npcId, skinId);
        // Goes over a copy, because RemoveSkin changes the list itself.
        for (const int skinId : Ids(npcs->GetNpc(npcId).availableSkins)) {
            if (Contains(skins, skinId)) continue;
            npcs->RemoveSkin(npcId, skinId);
            if (const auto* skin = NpcSkinLibrary::Get().GetItem(skinId); skin && skin->paidSettings.isPaid) {
                npcs->AddPaidSkin(npcId, skinId);
                continue;
            }
            // Read after the removal, so that an emptied list is noticed and the person isn't
            // given a skin that is no longer there.
            const Ids& left = npcs->GetNpc(npcId).availableSkins;
            if (left.empty()) npcs->UnselectSkin(npcId, skinId);
            else npcs->SetSkin(npcId, left[0]);
        }
    }
}

// Questions about quests.

const QuestController::QuestItem* QuestController::FindQuest(int questId) const {
    return Find(CurrentQuests(), questId);
}

const QuestController::QuestItem* QuestController::FindCompletedQuest(int questId) const {
    return Find(CompletedQuests(), questId);
}

QuestController::Ids QuestController::CompletedIds() const {
    Ids ids;
    for (const QuestItem& quest : CompletedQuests()) ids.push_back(quest.id);
    return ids;
}

// A range without quests counts as complete, so it is passed over when the next one is looked for.
bool QuestController::AreAllComplete(const QuestRangeLibItem& range) const {
    return std::ranges::all_of(range.quests, [this](const auto& quest) { return IsQuestComplete(quest.questId); });
}

// During is the state in which a quest waits to be paid; the other states count as cutscenes here.
bool QuestController::HasCurrentCutscenes() const {
    return std::ranges::any_of(CurrentQuests(), [](const auto& quest) { return quest.state != QuestState::During; });
}

// Looks at the last quest alone, unlike AreAllComplete, and takes an empty range as completed.
bool QuestController::HasCompletedRange(const QuestRangeLibItem& range) const {
    return range.quests.empty() || IsQuestComplete(range.quests.back().questId);
}

bool QuestController::IsQuestGonnaCompleteChapter(const QuestLibItem& quest) const {
    const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest.id);
    // The two sides must differ for each quest: the others have to be complete, and this one must
    // not be. If it is complete already, both sides are true and the answer is no.
    return chapter && std::ranges::all_of(chapter->GetQuests(), [&](const QuestLibItem* each) {
               return IsQuestComplete(each->id) != (each->id == quest.id);
           });
}

// The extra ids are treated as completed without touching the save, which lets GetNextQuests ask
// what would open later.
QuestController::Ids QuestController::GetActiveQuestsInRange(const QuestRangeLibItem& range,
                                                             const Ids& extraCompleted) const {
    Ids completed = CompletedIds();
    completed.insert(completed.end(), extraCompleted.begin(), extraCompleted.end());
    return range.GetActiveQuests(completed);
}

// Looks in three places in turn: the same range, the next range of the current chapter, the first
// range of the next chapter. The first id alone decides chapter and range, so the ids should
// belong to one range.
QuestController::Ids QuestController::GetNextQuests(Ids questIds) const {
    if (questIds.empty())
        for (const QuestItem& quest : CurrentQuests()) questIds.push_back(quest.id);
    const QuestChapterLibItem* chapter =
        questIds.empty() ? nullptr : QuestChapterLibrary::Get().GetByQuest(questIds[0]);
    if (!chapter) return {};
    const QuestRangeLibItem& range = *chapter->GetRangeByQuestId(questIds[0]);
    if (Ids next = GetActiveQuestsInRange(range, questIds); !next.empty()) return next;
    if (const auto* nextRange = _currentChapter ? FindNextRangeInCurrentChapter(range.id) : nullptr)
        return GetActiveQuestsInRange(*nextRange);
    // With the chapter at order 2 and a limit of 3, the next one would be at 3 and is not out, so
    // nothing follows.
    if (GetChapterOrder(*chapter) + 1 >= MaxChapterOrder()) return {};
    const QuestChapterLibItem* nextChapter = FindNextChapter();
    const QuestRangeLibItem* first = nextChapter && !nextChapter->Ranges().empty()
                                         ? QuestRangeLibrary::Get().GetItem(nextChapter->Ranges()[0])
                                         : nullptr;
    return first ? GetActiveQuestsInRange(*first) : Ids();
}

// The way of a quest.

QuestController::QuestItem& QuestController::GetCurrent(int questId, const char* operation) {
    // The reference points into the list and holds until a quest is added or removed. The inner
    // Format below puts the id into the caller's text, the outer one sets the class name before
    // it.
    const auto found = std::ranges::find(_questData->currentQuests, questId, &QuestItem::id);
    if (found == _questData->currentQuests.end())
        throw Base::Error(Base::Format("QuestController -> {0}", Base::Format(operation, questId)));
    return *found;
}

// StartQuestCompletion takes a quest out of During, so after that it no longer asks for payment.
bool QuestController::NeedPayForQuest(const QuestLibItem& quest) const {
    const QuestItem* current = FindQuest(quest.id);
    if (!current)
        throw Base::Error(
            Base::Format("QuestController -> NeedPayForQuest: quest id:{0} not found in current!", quest.id));
    return current->state == QuestState::During;
}

void QuestController::SetQuestState(const QuestLibItem& quest, QuestState newState, const Base::Action<>& onDone) {
    QuestItem& current = GetCurrent(quest.id, "SetQuestState: quest id:{0} not found in current!");
    if (newState < current.state)
        Core::Debug::LogErrorFormat("QuestController -> SetQuestState: can't decrease quest state! Quest id: {0} "
                                    "prev state: {1} new state: {2}",
                                    quest.id, static_cast<int>(current.state), static_cast<int>(newState));
    current.state = newState;
    // Runs when the new state is already in the data but before the listeners hear of it. The
    // reference above isn't used from here on, as the callback may change the list.
    onDone();
    DispatchInternalDataChanged();
    OnQuestStateChanged.Raise(quest.id, newState);
}

// The amount is only noted here and judged in AddCompletedQuest. Quests with a choice of looks
// stop at SelectVariant first, the others go straight to After.
void QuestController::StartQuestCompletion(const QuestLibItem& quest, int softLeft) {
    _softLeft = softLeft;
    const EQuestType type = quest.GetQuestType(true);
    const bool hasVariants =
        type == EQuestType::Decorating || type == EQuestType::Wardrobe || type == EQuestType::Makeup;
    SetQuestState(quest, hasVariants ? QuestState::SelectVariant : QuestState::After);
}

void QuestController::SetQuestSelectedVariant(const QuestLibItem& quest, const std::string& variant) {
    GetCurrent(quest.id, "SetQuestState: quest id:{0} not found in current!").selectedVariantName = variant;
    DispatchInternalDataChanged();
}

// The state doesn't change; raising it again lets the listeners take the quest up where it stood.
void QuestController::ResumeQuest(const QuestLibItem& quest) {
    const QuestState state = GetCurrent(quest.id, "ResumeQuest:  quest id:{0} not found in current quests!").state;
    OnQuestStateChanged.Raise(quest.id, state);
}

void QuestController::AddCompletedQuest(const QuestLibItem& quest) {
    // Exchanged for 0, so that the amount is judged once. With -20 noted the save is marked, and
    // the next quest starts from 0 again.
    if (std::exchange(_softLeft, 0) < 0) Player::Get().TrySetCheaterFlag(QUEST_TEST);
    // A copy, since the entry is erased below. For a quest that isn't current this throws before
    // either list is changed.
    const QuestItem completed = GetCurrent(quest.id, "AddCompletedQuest:  quest id:{0} not found in current quests!");
    // Refers to the range itself, so it still means the one just played after AddCompletedRange
    // has moved _currentRange on.
    const QuestRangeLibItem& processed = *_currentRange;
    _questData->completedQuests.push_back(completed);
    std::erase_if(_questData->currentQuests, [&quest](const QuestItem& each) { return each.id == quest.id; });
    ++_currentChapterCompletedQuestCount;

    Events events;
    QuestChapterLibItem* completedChapter = nullptr;
    // Asked after the quest has joined the completed list, so it includes what this quest has
    // unlocked. An empty answer means the range has nothing more to play.
    const Ids active = GetActiveQuestsInRange(processed);
    if (active.empty()) AddCompletedRange(processed, events, completedChapter);
    for (const int questId : active) {
        if (!FindQuest(questId)) {
            NewQuestsForReminder.push_back(questId);
            AddCurrentQuest(questId, true);
        }
        events.push_back(NewQuestEvent(questId));
    }

    // Listeners already find the next quests, range and chapter in place, while
    // LastCompletedQuestId still gives the earlier quest.
    Tell(OnQuestComplete, quest);
    _questData->lastCompletedQuestId = quest.id;
    DispatchInternalDataChanged();
    SetCrashValue(quest.id);

    const QuestRangeLibItem* completedRange = active.empty() ? QuestRangeLibrary::Get().GetByQuest(quest) : nullptr;
    const Drops* prize = completedRange ? completedRange->Drops() : nullptr;
    // The prize is given here, before the queue starts, so the player has it even if the showing
    // is cut short.
    if (prize) prize->ApplyRealDrops(true);
    ShowCompletion(prize, completedChapter, std::move(events), completedRange);
}

void QuestController::AddCompletedRange(const QuestRangeLibItem& processed, Events& events,
                                        QuestChapterLibItem*& completedChapter) {
    // Becomes null when no range is left, and IsChapterComplete takes that as the end of the
    // chapter.
    _currentRange = FindNextRangeInCurrentChapter(processed.id);
    if (_currentRange) {
        for (const int questId : GetActiveQuestsInRange(*_currentRange)) {
            AddCurrentQuest(questId, true);
            IQuestGame::Get().PreloadAssets(*QuestById(questId), nullptr);
            events.push_back(NewQuestEvent(questId));
        }
    }
    if (!IsChapterComplete()) return;
    // Noted before AddCompletedChapter, which moves _currentChapter on, as the events must name
    // the chapter that ended.
    completedChapter = _currentChapter;
    AddCompletedChapter(events);
}

void QuestController::AddCompletedChapter(Events& events) {
    // Must come first: HasActiveQuestChapter and _priorities read this list, and would still take
    // the ended chapter for an open one.
    _questData->completedChapters.push_back(_currentChapter->id);
    GetNextChapter();
    ProcessCurrentChapter(false, &events);
    // The current quests are open by now, so this prepares what follows them, one step ahead of
    // the player.
    for (const int questId : GetNextQuests()) IQuestGame::Get().PreloadAssets(*QuestById(questId), nullptr);
    if (!_isHub) Player::Get().CurrentLocationId = _currentChapter ? _currentChapter->location : 0;
}

/// The player has everything already; this is how the screen learns of it, one thing after another.
void QuestController::ShowCompletion(const Drops* prize, QuestChapterLibItem* chapter, Events events,
                                     const QuestRangeLibItem* range) {
    using Done = Base::Action<>;
    auto process = std::make_shared<Core::SerialProcess>();
    if (prize) process->AddAsyncAction([prize](Done done) { IQuestGame::Get().ShowReward(*prize, {}, done); });
    if (chapter) {
        process->AddSyncAction(Bind(this, [this, chapter] { Tell(OnChapterComplete, *chapter); }));
        if (!_isHub) process->AddAsyncAction([](Done done) { IQuestGame::Get().GoToCurrentLocation(done); });
        process->AddSyncAction(Bind(this, [this, chapter] { Tell(OnChapterCompleteAfterSwithToScreen, *chapter); }));
    }
    for (Base::Action<>& event : events) process->AddSyncAction(std::move(event));
    // The next range is read when this event runs, not when it is queued.
    if (range) process->AddSyncAction(Bind(this, [this, range] { Tell(OnRangeComplete, *range, _currentRange); }));
    process->Execute();
}

Base::Action<Base::Action<>> QuestController::TryGiveChapterRewards() {
    if (GotPresentForCurrentChapter() || !_currentChapter) return nullptr;
    const auto quests = _currentChapter->GetQuests();
    // Exactly one open quest is asked for: with 7 of 8 complete the present is given, with 6 or 8
    // it is not.
    if (std::ranges::count_if(quests, [this](const auto* quest) { return !IsQuestComplete(quest->id); }) != 1)
        return nullptr;
    const Drops* present = _currentChapter->Drops();
    if (present) present->ApplyRealDrops(true);
    // Set even when the chapter has no present, so that the question is settled until
    // GetNextChapter clears it.
    _questData->gotPresentForCurrentChapter = true;
    DispatchInternalDataChanged();
    // The title is taken now because _currentChapter may be another by the time the action is
    // called. The action only shows the present, which the player keeps even if nobody calls it.
    return [present, title = _currentChapter->title](const Base::Action<>& onDone) {
        if (present) IQuestGame::Get().ShowReward(*present, title, onDone);
        else onDone();
    };
}

} // namespace Quillmont::Game

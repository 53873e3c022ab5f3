/*
 * Resolves the links of the story: chapters list ranges, ranges list quests, and all of them name
 * their targets by id. Each link is looked up in the library of its kind when asked for, and null
 * stands for a target that is not there. The way up from a quest to its chapter is a search
 * through the chapters in the order that OnLoaded has set, so it finds nothing before loading or
 * after clearing. Prices and prizes are built on first use and then kept in the item.
 */
#include "game/player/library/QuestLibraries.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/library/DialogLibrary.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/quests/QuestController.h"
#include <algorithm>
#include <set>

namespace Quillmont::Game {
namespace {

// The pointer leads to the prize kept inside the library's item, so it must not outlive that item.
const Drops* DropsOf(int questDropId) {
    const QuestDropLibItem* item = QuestDropLibrary::Get().GetItem(questDropId);
    return item ? &item->Drops() : nullptr;
}

bool Contains(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

} // namespace

QuestLibrary::QuestLibrary() : BaseItemListLibrary("quest", false) {}
QuestRangeLibrary::QuestRangeLibrary() : BaseItemListLibrary("questRange", false) {}
QuestChapterLibrary::QuestChapterLibrary() : BaseItemListLibrary("questChapter", false) {}
QuestDropLibrary::QuestDropLibrary() : BaseItemListLibrary("questDrop", true) {}

// Steps and quests.

void QuestStep::StepDialog::Fields(Base::JsonFields& f) { f("dialog", dialog)("closeDialog", closeDialog); }
void QuestStep::Fields(Base::JsonFields& f) { f("type", type)("stepCutscene", stepCutscene)("stepDialog", stepDialog); }

QuestStep QuestStep::CreateCutsceneStep(std::vector<std::string> lines) { return {"cutscene", std::move(lines), {}}; }

QuestStep::QuestStepType QuestStep::GetQuestStepType() const {
    if (type == "dialog") return QuestStepType::dialog;
    if (type == "cutscene") return QuestStepType::cutscene;
    if (type == "goToCurrentRangeScreen") return QuestStepType::goToCurrentRangeScreen;
    throw Base::Error("QuestStep -> GetQuestStepType: unknown step type!");
}

DialogLibItem* QuestStep::Dialogue() const { return DialogLibrary::Get().GetItem(stepDialog.dialog); }

void QuestLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("title", title)("before", before)("after", after)("bundle", bundle)("price", price)("decor", decor);
    f("makeup", makeup);
}

Core::BundleLibItem* QuestLibItem::BundleLibItem() const { return Core::BundleLibrary::Get().GetItem(bundle); }

DecorLibItem* QuestLibItem::DecorItem() const { return DecorLibrary::Get().GetItem(decor); }

const Price& QuestLibItem::Price() const {
    // Built from the price data once; a change to that data after the first call has no effect
    // here.
    if (!_price) _price.emplace(price);
    return *_price;
}

EQuestType QuestLibItem::GetQuestType(bool allowEmpty) const {
    // Steps before and after do not count: a quest with nothing but dialogs is still Empty here.
    if (allowEmpty && decor == 0 && makeup.empty() && bundle == 0) return EQuestType::Empty;
    const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(id);
    // The range needs no check for null, since GetByQuest returns a chapter only when this same
    // search succeeds in it.
    return chapter ? chapter->GetRangeByQuestId(id)->Type() : EQuestType::Unknown;
}

bool QuestLibItem::IsDressingSetup() const {
    const EQuestType type = GetQuestType(true);
    if (makeup.empty() || (type != EQuestType::Wardrobe && type != EQuestType::Makeup)) return false;
    std::set<int> parts;
    for (const int skinId : makeup)
        if (const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(skinId)) parts.insert(skin->npcBodyPart);
    // Two skins for body parts 1 and 2 give two parts, which is true; two skins for part 1 give
    // one part, which is false. An unknown skin adds no part, so it makes a longer list fail,
    // while a single skin passes without a look at its part.
    return makeup.size() == 1 || parts.size() == makeup.size();
}

bool QuestLibItem::IsDecorTrashRemoval() const {
    // The bundle must be found in its library; an id that leads nowhere does not count.
    return GetQuestType(true) == EQuestType::Decorating && BundleLibItem();
}

QuestLibItem* QuestLibrary::GetQuestByDecorPath(std::string_view scenePath) {
    for (QuestLibItem& quest : EnumerateItems())
        if (const DecorLibItem* decor = quest.DecorItem(); decor && decor->scenePath == scenePath) return &quest;
    return nullptr;
}

QuestChapterLibItem* QuestLibrary::GetChapterByDecorPath(std::string_view scenePath) {
    // When no quest sets up this decor, the null quest goes through GetByQuest and comes back as a
    // null chapter.
    return QuestChapterLibrary::Get().GetByQuest(GetQuestByDecorPath(scenePath));
}

bool QuestLibrary::TestItemIsValid(QuestLibItem& quest) {
    // Only a missing id is refused. Whether the bundle exists is not checked, so BundleLibItem()
    // can still be null for a valid quest.
    if (quest.bundle != 0) return true;
    Core::Debug::LogErrorFormat("Квест id: {0} - нет бандла!", quest.id);
    return false;
}

// Ranges.

void QuestRangeLibItem::RangeQuestData::Fields(Base::JsonFields& f) {
    f("questId", questId)("requirements", requirements);
}

void QuestRangeLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("type", type)("drop", drop)("quests", quests);
}

EQuestType QuestRangeLibItem::Type() const {
    if (type == "decorating") return EQuestType::Decorating;
    if (type == "dressingUp") return EQuestType::Wardrobe;
    if (type == "makeup") return EQuestType::Makeup;
    // Unlike an unknown step type, an unknown range type does not throw; GetQuestType passes
    // Unknown on to its callers.
    return EQuestType::Unknown;
}

const Drops* QuestRangeLibItem::Drops() const { return DropsOf(drop); }

int QuestRangeLibItem::GetQuestOrderById(int questId) const {
    const auto found = std::ranges::find(quests, questId, &RangeQuestData::questId);
    return found == quests.end() ? -1 : static_cast<int>(found - quests.begin());
}

std::vector<int> QuestRangeLibItem::GetActiveQuests(const std::vector<int>& completed) const {
    std::vector<int> active;
    for (const RangeQuestData& quest : quests)
        if (!Contains(completed, quest.questId) &&
            std::ranges::all_of(quest.requirements, [&](int id) { return Contains(completed, id); }))
            active.push_back(quest.questId);
    return active;
}

QuestRangeLibItem* QuestRangeLibrary::GetByQuest(const QuestLibItem& quest) {
    for (QuestRangeLibItem& range : EnumerateItems())
        if (range.CheckContainsQuest(quest.id)) return &range;
    return nullptr;
}

// Chapters.

void QuestChapterLibItem::GuestCharacter::Fields(Base::JsonFields& f) {
    f("npc", npc)("removeAfterQuest", removeAfterQuest);
}

bool QuestChapterLibItem::GuestCharacter::ShouldBePresent() const {
    const Player* player = Player::TryGet();
    // Without a player or quest progress there is nothing to say that the guest has left, so the
    // guest is present.
    return !player || !player->Quests || !player->Quests->IsQuestComplete(removeAfterQuest);
}

void QuestChapterLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("title", title)("quest", quest)("drop", drop)("bundle", bundle)("location", location)("priority", priority);
    f("guestCharacters", guestCharacters)("hubChapter", hubChapter);
}

Core::BundleLibItem* QuestChapterLibItem::AssetBundle() const { return Core::BundleLibrary::Get().GetItem(bundle); }

LocationLibItem* QuestChapterLibItem::LocationLib() const { return LocationLibrary::Get().GetItem(location); }

const Drops* QuestChapterLibItem::Drops() const { return DropsOf(drop); }

QuestRangeLibItem* QuestChapterLibItem::GetRangeByQuestId(int questId, int* order) const {
    for (std::size_t i = 0; i < quest.size(); ++i) {
        QuestRangeLibItem* range = QuestRangeLibrary::Get().GetItem(quest[i]);
        if (!range || !range->CheckContainsQuest(questId)) continue;
        // This is the place of the range in the chapter, not of the quest. Ids that the library
        // does not know are counted too: in ranges 10, 99, 20 with 99 unknown, a quest of range 20
        // gives 2.
        if (order) *order = static_cast<int>(i);
        return range;
    }
    if (order) *order = -1;
    return nullptr;
}

int QuestChapterLibItem::GetQuestOrderById(int questId) const {
    int before = 0;
    for (const int rangeId : quest) {
        const QuestRangeLibItem* range = QuestRangeLibrary::Get().GetItem(rangeId);
        if (!range) continue;
        // With ranges of 3 and 4 quests, the second quest of the second range has order 1 there
        // and 3 + 1 = 4 in the chapter. Unknown ranges add nothing, as in QuestCount().
        if (const int order = range->GetQuestOrderById(questId); order != -1) return before + order;
        before += static_cast<int>(range->quests.size());
    }
    return -1;
}

std::vector<QuestLibItem*> QuestChapterLibItem::GetQuests() const {
    std::vector<QuestLibItem*> all;
    for (const int rangeId : quest)
        if (const QuestRangeLibItem* range = QuestRangeLibrary::Get().GetItem(rangeId))
            for (const auto& each : range->quests)
                if (QuestLibItem* item = QuestLibrary::Get().GetItem(each.questId)) all.push_back(item);
    return all;
}

int QuestChapterLibItem::QuestCount() const {
    int count = 0;
    for (const int rangeId : quest)
        if (const QuestRangeLibItem* range = QuestRangeLibrary::Get().GetItem(rangeId))
            count += static_cast<int>(range->quests.size());
    return count;
}

void QuestChapterLibrary::OnLoaded() {
    // These are pointers to the library's items, so they are rebuilt on each load and dropped in
    // OnClear.
    _sortedItems.clear();
    for (QuestChapterLibItem& chapter : EnumerateItems()) _sortedItems.push_back(&chapter);
    // Equal priorities keep the order of the items: priorities 2, 1, 2 give the second, the first,
    // then the third chapter.
    std::ranges::stable_sort(_sortedItems, {}, &QuestChapterLibItem::priority); // saves know chapters by their place
}

QuestChapterLibItem* QuestChapterLibrary::GetByOrder(int order) const {
    return order >= 0 && std::cmp_less(order, _sortedItems.size()) ? _sortedItems[static_cast<std::size_t>(order)]
                                                                   : nullptr;
}

QuestChapterLibItem* QuestChapterLibrary::GetByOrder(int order, bool hub) const {
    for (QuestChapterLibItem* chapter : _sortedItems)
        if (chapter->hubChapter == hub && order-- == 0) return chapter;
    return nullptr;
}

int QuestChapterLibrary::GetItemOrder(const QuestChapterLibItem& chapter) const {
    int order = 0;
    for (const QuestChapterLibItem* each : _sortedItems) {
        // Compared by address, so the chapter must be the library's own item; a copy gives -1.
        if (each == &chapter) return order;
        // Adds 1 for an earlier chapter of the same kind and 0 for the other, which makes this the
        // inverse of GetByOrder with a kind.
        order += each->hubChapter == chapter.hubChapter;
    }
    return -1;
}

QuestChapterLibItem* QuestChapterLibrary::GetByQuest(const QuestLibItem* quest) const {
    return quest ? GetByQuest(quest->id) : nullptr;
}

QuestChapterLibItem* QuestChapterLibrary::GetByQuest(int questId) const {
    for (QuestChapterLibItem* chapter : _sortedItems)
        if (chapter->GetRangeByQuestId(questId)) return chapter;
    return nullptr;
}

// Prizes.

void QuestDropLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("drop", drop);
}

const Drops& QuestDropLibItem::Drops() const {
    // Inside this class the plain name Drops is the method, so the type needs its namespace. The
    // result is kept, and later changes to the drop data are not seen.
    if (!_drops) _drops = Game::Drops::Known(drop);
    return *_drops;
}

} // namespace Quillmont::Game

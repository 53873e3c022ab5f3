/*
 * Works out which bundles a device needs and checks whether a document holds together. The choice
 * runs through a Marker: its constructor resets the isMarked flag of each bundle to inBuild,
 * chapters and saved progress then switch more flags on, and Marked collects the result. The flags
 * live in the document itself, so a new Marker wipes what the one before it set. Both jobs look
 * items up through Index, whose pointers lead into the document's lists, so these must not grow,
 * shrink or move while one is in use.
 */
#include "game/player/library/LibrariesDataUtil.h"
#include "base/Text.h"
#include "game/player/Player.h"
#include "game/player/save/PlayerData.h"
#include <unordered_set>

namespace Quillmont::Game::LibrariesDataUtil {
namespace {

/// The items of one list by a number that they have; later ones come later.
template<class T>
class Index {
public:
    // The key is invoked on each item, so a pointer to a data member such as
    // &RoomLibItem::location will do. A list that is absent gives an empty index.
    template<class Key>
    Index(std::optional<std::vector<T>>& list, Key key) {
        if (list)
            for (T& item : *list) _items[std::invoke(key, item)].push_back(&item);
    }
    // An unknown number gives a shared empty vector, so callers can loop without a check and the
    // returned reference stays valid.
    const std::vector<T*>& All(int number) const {
        static const std::vector<T*> NONE;
        const auto found = _items.find(number);
        return found == _items.end() ? NONE : found->second;
    }
    // Where two items share a number the later one wins; null if there is none.
    T* Last(int number) const { return All(number).empty() ? nullptr : All(number).back(); }

private:
    std::unordered_map<int, std::vector<T*>> _items;
};

/// Marks bundles of one document. What it does not find, it leaves out.
class Marker {
public:
    explicit Marker(LibrariesData& document) : _document(document) {
        // Starting from inBuild clears marks of an earlier run and keeps what ships with the
        // program in each result.
        if (document.bundle)
            for (Core::BundleLibItem& bundle : *document.bundle) bundle.isMarked = bundle.inBuild;
    }

    Bundles Marked() const {
        Bundles marked;
        if (_document.bundle)
            for (Core::BundleLibItem& bundle : *_document.bundle)
                if (bundle.isMarked) marked.push_back(&bundle);
        return marked;
    }

    void MarkChapters(int from, int count, const Save::QuestData* progress);
    void MarkProgress(const Save::PlayerData& save);

private:
    // An id without a bundle is passed over silently; FindBrokenLink is what reports such gaps.
    // The method can be const because it changes the document, not the Marker.
    void Mark(int bundleId) const {
        if (Core::BundleLibItem* bundle = _bundles.Last(bundleId)) bundle->isMarked = true;
    }
    void MarkNpc(int id) const {
        if (const NpcLibItem* npc = _npcs.Last(id)) Mark(npc->bundle);
    }
    void MarkNpcSkins(const std::vector<int>& ids) const {
        for (const int id : ids)
            if (const NpcSkinLibItem* skin = _npcSkins.Last(id)) Mark(skin->bundle);
    }
    void MarkQuest(const QuestLibItem& quest) const;
    void MarkChapter(const QuestChapterLibItem& chapter) const;
    void MarkDecor(const Save::DecorItem& decor) const;

    // Must stay above the indexes: members are initialized in the order of declaration, and each
    // index reads its list through this reference.
    LibrariesData& _document;
    Index<Core::BundleLibItem> _bundles{_document.bundle, &Core::BundleLibItem::id};
    Index<QuestLibItem> _quests{_document.quest, &QuestLibItem::id};
    Index<QuestRangeLibItem> _ranges{_document.questRange, &QuestRangeLibItem::id};
    Index<QuestChapterLibItem> _chapters{_document.questChapter, &QuestChapterLibItem::id};
    Index<LocationLibItem> _locations{_document.location, &LocationLibItem::id};
    Index<RoomLibItem> _roomsByLocation{_document.room, &RoomLibItem::location};
    Index<DecorLibItem> _decors{_document.decor, &DecorLibItem::id};
    Index<DecorSkinLibItem> _skinsByDecor{_document.decorSkins, &DecorSkinLibItem::decorId};
    Index<NpcLibItem> _npcs{_document.npc, &NpcLibItem::id};
    Index<NpcSkinLibItem> _npcSkins{_document.npcSkins, &NpcSkinLibItem::id};
    Index<NpcSkinLibItem> _skinsByNpc{_document.npcSkins, &NpcSkinLibItem::npc};
};

// Besides its own bundle a quest needs the skins that its decor may show: the default ones, and
// paid ones unless they are paid for with ads. Skins are considered only if the decor itself
// exists.
void Marker::MarkQuest(const QuestLibItem& quest) const {
    Mark(quest.bundle);
    if (_decors.Last(quest.decor))
        for (const DecorSkinLibItem* skin : _skinsByDecor.All(quest.decor))
            if (skin->defaultDecor ||
                (skin->paidSettings.isPaid && skin->paidSettings.paidData.paidMethod.type != PaidSettings::Ads))
                Mark(skin->bundleId);
    MarkNpcSkins(quest.makeup);
}

// Follows the links from chapter to ranges to quests, then to guests, location, rooms and the
// location's character. A missing link skips what hangs on it, not the rest of the chapter.
void Marker::MarkChapter(const QuestChapterLibItem& chapter) const {
    Mark(chapter.bundle);
    for (const int rangeId : chapter.quest)
        if (const QuestRangeLibItem* range = _ranges.Last(rangeId))
            for (const auto& entry : range->quests)
                if (const QuestLibItem* quest = _quests.Last(entry.questId)) MarkQuest(*quest);
    for (const auto& guest : chapter.guestCharacters) MarkNpc(guest.npc);

    const LocationLibItem* location = _locations.Last(chapter.location);
    // Nothing below can be found without the location, while the quests and guests above are
    // marked by now.
    if (!location) return;
    Mark(location->bundle);
    for (const RoomLibItem* room : _roomsByLocation.All(location->id)) Mark(room->initialStateBundleId);
    MarkNpc(location->npc);
    // Of the skins of the location's character, the trash skin is added here; others come in
    // through a quest's makeup or the player's save.
    if (_npcs.Last(location->npc))
        for (const NpcSkinLibItem* skin : _skinsByNpc.All(location->npc))
            if (skin->trashSkin) Mark(skin->bundle);
}

// Here from is an index among non-hub chapters sorted by priority, and must not be negative. With
// from 3, count 2 and lastChapter 4, the end is 4, so just index 3 is marked.
void Marker::MarkChapters(int from, int count, const Save::QuestData* progress) {
    // With a count of zero even the hub chapters are left out, which is what GetBundlesForStart
    // relies on.
    if (count <= 0 || !_document.questChapter) return;
    // The order is kept in the document, so the progress passed on the first call settles it for
    // later ones.
    if (_document.chaptersByProgress.empty())
        _document.chaptersByProgress = SortQuestChaptersByPriority(*_document.questChapter, progress);
    const Chapters& sorted = _document.chaptersByProgress;
    Chapters main;
    std::ranges::copy_if(sorted, std::back_inserter(main), [](const auto* chapter) { return !chapter->hubChapter; });
    // Priority decides here; the order by progress from above survives just between chapters of
    // equal priority, since the sort is stable.
    std::ranges::stable_sort(main, {}, &QuestChapterLibItem::priority);

    static const ControlClient NO_CONTROL;
    const ControlClient& control = _document.control ? _document.control->client : NO_CONTROL;
    // lastChapter is an exclusive bound, so a value of 4 lets indexes 0 to 3 through. The loop
    // compares order - from with count, as from + count could overflow for a huge count.
    const int end = std::min(control.lastChapter, static_cast<int>(main.size()));
    for (int order = from; order < end && order - from < count; ++order)
        MarkChapter(*main[static_cast<std::size_t>(order)]);
    // Hub chapters have no place in the count, so all of them are marked whatever from is.
    if (control.hubEnabled)
        for (const QuestChapterLibItem* chapter : sorted)
            if (chapter->hubChapter) MarkChapter(*chapter);
}

// The save names a decor by scene path and its skin by systemId, not by ids, so both are compared
// as text without regard to case.
void Marker::MarkDecor(const Save::DecorItem& item) const {
    // A state with "state" anywhere in it, such as "State_2", is not treated as the name of a
    // skin.
    if (item.state.empty() || Base::ToLower(item.state).find("state") != std::string::npos || !_document.decor) return;
    const auto isHere = [&](const DecorLibItem& decor) {
        return Base::EqualsIgnoreCase(decor.scenePath, item.decorPath);
    };
    const auto decor = std::ranges::find_if(*_document.decor, isHere);
    if (decor == _document.decor->end()) return;
    const auto& skins = _skinsByDecor.All(decor->id);
    const auto skin = std::ranges::find_if(
        skins, [&](const DecorSkinLibItem* one) { return Base::EqualsIgnoreCase(one->systemId, item.state); });
    // Skins that are not default ones are left unmarked here, even if the player has them
    // standing.
    if (skin != skins.end() && (*skin)->defaultDecor) Mark((*skin)->bundleId);
}

// Covers what the player already has, in contrast to MarkChapters, which looks at whole chapters
// from a given one on.
void Marker::MarkProgress(const Save::PlayerData& save) {
    // An order of -1 skips the current and completed chapters; quests, decor and characters below
    // are still marked.
    if (save.quests.currentChapterOrder != -1) {
        if (const QuestChapterLibItem* chapter = _chapters.Last(save.quests.currentChapterId)) Mark(chapter->bundle);
        // A completed chapter needs just its place and the character there, not its quests or its
        // own bundle.
        for (const int id : save.quests.completedChapters) {
            const QuestChapterLibItem* chapter = _chapters.Last(id);
            const LocationLibItem* location = chapter ? _locations.Last(chapter->location) : nullptr;
            if (!location) continue;
            Mark(location->bundle);
            MarkNpc(location->npc);
        }
    }
    for (const auto& current : save.quests.currentQuests)
        if (const QuestLibItem* quest = _quests.Last(current.id)) Mark(quest->bundle);
    for (const Save::DecorItem& decor : save.decorData.decorItems) MarkDecor(decor);
    // Selected, available and paid skins may overlap; marking one twice changes nothing.
    for (const Save::NpcStateItem& npc : save.npcData.npcs)
        for (const auto* skins : {&npc.selectedSkins, &npc.availableSkins, &npc.paidSkins}) MarkNpcSkins(*skins);
}

// Null while no player exists; callers then go without progress.
const Save::PlayerData* PlayerSave() {
    Player* player = Player::TryGet();
    return player ? &player->GetData() : nullptr;
}

bool Contains(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

/// Where the game looks something up by its id, that must be one thing: the library fails otherwise.
class TwinFinder {
public:
    template<class T>
    TwinFinder& operator()(const char* name, const std::optional<std::vector<T>>& list) {
        // A fresh set for each list, so the same id may occur in two different lists.
        std::unordered_set<int> ids;
        if (list)
            for (const T& item : *list)
                if (!ids.insert(item.id).second) found = Base::Format("\"{0}\" has {1} twice.", name, item.id);
        return *this;
    }
    std::string found;
};

std::string FindTwins(const LibrariesData& d) {
    TwinFinder look;
    look("bank", d.bank)("bankType", d.bankType)("boost", d.boost)("bundle", d.bundle)("daily", d.daily);
    look("decor", d.decor)("decorSkins", d.decorSkins)("dialog", d.dialog)("eventLevel", d.eventLevel);
    look("fakeMail", d.fakeMail)("level", d.level)("levelHardness", d.levelHardness)("location", d.location);
    look("market", d.market)("npc", d.npc)("npcBodyPart", d.npcBodyPart)("npcSkins", d.npcSkins);
    look("platformAction", d.platformAction)("quest", d.quest)("questChapter", d.questChapter);
    look("questDrop", d.questDrop)("questRange", d.questRange)("rateWindow", d.rateWindow)("room", d.room);
    look("stickers", d.stickers)("tutorialStep", d.tutorialStep);
    return look.found;
}

/// What the game itself takes for granted: more moves, and more tries at the boxes in the attic.
std::string FindMissingWare(LibrariesData& document) {
    using Market = MarketLibrary;
    // If the market list is absent, the index is empty and the first ware looked for is reported
    // as lacking.
    const Index<MarketLibItem> wares(document.market, &MarketLibItem::id);
    const Index<BoostLibItem> boosts(document.boost, &BoostLibItem::id);
    if (!boosts.Last(BoostLibrary::ID_EXTRA_MOVES)) return "There are no extra moves.";
    // Both ends belong to the range and each number between them is required, so the ids between
    // these constants must be consecutive.
    for (const auto& [first, last] :
         {std::pair{Market::ID_EXTRA_MOVES, Market::ID_MOVES_AND_FIREWORKS_AND_BOMB_AND_SPINNER},
          std::pair{Market::ID_MYSTERY_CASE_ADDITIONAL_TRY_1, Market::ID_MYSTERY_CASE_ADDITIONAL_TRY_5}})
        for (int id = first; id <= last; ++id)
            if (!wares.Last(id)) return Base::Format("\"market\" lacks {0}, which the game sells.", id);
    return {};
}

} // namespace

// Zero chapters makes MarkChapters return at once, which leaves the built-in bundles and those
// from the player's progress.
Bundles GetBundlesForStart(LibrariesData& document) { return GetBundlesForStartPlusNextChapters(document, 0); }

Bundles GetBundlesForStartPlusNextChapters(LibrariesData& document, int chapterCount) {
    Marker marker(document);
    const Save::PlayerData* save = PlayerSave();
    const Save::QuestData* quests = save ? &save->quests : nullptr;
    // The order can be -1, which max turns into 0. With order 4 and a count of 2, chapters 4 and 5
    // are marked if the control data allows them.
    marker.MarkChapters(quests ? std::max(0, quests->currentChapterOrder) : 0, chapterCount, quests);
    if (save) marker.MarkProgress(*save);
    return marker.Marked();
}

Bundles GetBundlesForEmbedding(LibrariesData& document, int chapterCount) {
    Marker marker(document);
    // Null progress on purpose: the result must not depend on a player who happens to be loaded.
    marker.MarkChapters(0, chapterCount, nullptr);
    return marker.Marked();
}

// The pointers lead into first, which must outlive the result. Bundles found only in second are
// not reported, so swapping the arguments gives another answer.
Bundles GetDifferentBundles(LibrariesData& first, LibrariesData& second) {
    Bundles different;
    const Index<Core::BundleLibItem> others(second.bundle, &Core::BundleLibItem::id);
    if (first.bundle)
        for (Core::BundleLibItem& bundle : *first.bundle) {
            const Core::BundleLibItem* other = others.Last(bundle.id);
            // Files are compared by checksum, so a bundle with the same crc counts as unchanged
            // even if its other fields differ.
            if (!other || other->bundleFile().crc != bundle.bundleFile().crc) different.push_back(&bundle);
        }
    return different;
}

std::string FindBrokenLink(LibrariesData& document) {
    const Index<Core::BundleLibItem> bundles(document.bundle, &Core::BundleLibItem::id);
    const Index<LocationLibItem> places(document.location, &LocationLibItem::id);
    const Index<QuestRangeLibItem> ranges(document.questRange, &QuestRangeLibItem::id);
    const Index<QuestLibItem> quests(document.quest, &QuestLibItem::id);
    // all_of is true for an empty list, so this also catches a document with no chapters at all.
    // Returning here keeps the loop below from reading an absent list.
    if (!document.questChapter ||
        std::ranges::all_of(*document.questChapter, [](const auto& chapter) { return chapter.hubChapter; }))
        return "There is no chapter.";

    std::string broken = FindTwins(document);
    if (broken.empty()) broken = FindMissingWare(document);
    // Keeps the first problem and ignores later ones, including when twins or a missing ware were
    // found before. It still returns the item, so the callers can go on to the next link or stop
    // at null.
    const auto find = [&broken](const auto& index, int id, const char* what, const Core::BaseLibItem& whose) {
        const auto* item = index.Last(id);
        if (!item && broken.empty())
            broken = Base::Format("{0} {1}, which {2} needs, is not there.", what, id, whose.id);
        return item;
    };
    for (const QuestChapterLibItem& chapter : *document.questChapter) {
        if (const auto* place = find(places, chapter.location, "place", chapter))
            find(bundles, place->bundle, "bundle", *place);
        find(bundles, chapter.bundle, "bundle", chapter);
        for (const int rangeId : chapter.quest)
            if (const auto* range = find(ranges, rangeId, "range", chapter))
                for (const auto& each : range->quests)
                    if (const auto* quest = find(quests, each.questId, "quest", *range))
                        find(bundles, quest->bundle, "bundle", *quest);
    }
    return broken;
}

// The result points into chapters, so that vector must stay in place while it is used.
Chapters SortQuestChaptersByPriority(const std::vector<QuestChapterLibItem>& chapters,
                                     const Save::QuestData* progress) {
    Chapters sorted;
    for (const QuestChapterLibItem& chapter : chapters) sorted.push_back(&chapter);
    std::ranges::stable_sort(sorted, {}, &QuestChapterLibItem::priority);

    std::vector<int> ids; // as they are played
    std::size_t order = 0;
    if (progress) {
        ids = progress->completedChapters;
        ids.push_back(progress->currentChapterId);
        // The completed chapters and the current one fill the places up to currentChapterOrder, so
        // filling goes on from the next.
        order = static_cast<std::size_t>(std::max(0, progress->currentChapterOrder + 1));
    }
    // Where a chapter was played before its turn, one that was passed over takes its place.
    for (; order < sorted.size(); ++order) {
        // Take chapters 1, 2, 3, 4 by priority, with 1 and 3 completed and 4 current at order 2.
        // ids starts as 1, 3, 4 and filling starts at place 3. Chapter 4 there is already listed,
        // so the search before it finds 2, and the result is 1, 3, 4, 2. If nothing was passed
        // over, the id is added again, which does no harm because the first match counts below.
        const auto end = sorted.begin() + static_cast<std::ptrdiff_t>(order);
        const auto isNew = [&](const QuestChapterLibItem* chapter) { return !Contains(ids, chapter->id); };
        const auto passedOver = isNew(*end) ? end : std::find_if(sorted.begin(), end, isNew);
        ids.push_back((*passedOver)->id);
    }
    // Sorts by position in ids. A chapter that is not in ids gets -1 and so comes first; among
    // several of these the stable sort keeps priority order.
    std::ranges::stable_sort(sorted, {}, [&](const QuestChapterLibItem* chapter) {
        const auto found = std::ranges::find(ids, chapter->id);
        return found == ids.end() ? -1 : found - ids.begin();
    });
    return sorted;
}

} // namespace Quillmont::Game::LibrariesDataUtil

/*
 * Checks a finished document, in which references are numbers already, against what the program
 * needs and can read. A first pass collects the ids of every library, and a second one walks
 * through the fields and drops of each record, looking up references among those ids. After that
 * come rules that span several records: needed ids and settings, the order of quests, chapters,
 * levels, decor and shop packs. Each check adds to a shared list of faults and lets the next one
 * run.
 */
#include "baker/library/LibraryRules.h"
#include "baker/library/References.h"
#include "base/Text.h"
#include "game/player/economy/DropKinds.h"
#include <algorithm>
#include <functional>
#include <map>
#include <set>

namespace Quillmont::Bake {

using Base::Json;

namespace {

/// What the program asks for by its number or cannot do without.
struct Needed {
    std::string_view library;
    // Both ends belong to the range: currency 1 to 3 means the ids 1, 2 and 3.
    int first, last;
};
constexpr Needed NEEDED[] = {{"currency", 1, 3},     {"currency", 6, 7},      {"boost", 1, 7},
                             {"market", 1, 19},      {"market", 21, 21},      {"npc", 1, 1},
                             {"npcBodyPart", 1, 19}, {"npcBodyPart", 21, 24}, {"room", 7, 7}};

/// Switches that mean trouble when they are 0: no heart, no level, a camera that shows nothing.
constexpr std::string_view SETTINGS[] = {"lastLevel",
                                         "lastChapter",
                                         "lives.max",
                                         "lives.autoIncrementTime",
                                         "camera.zoomMin",
                                         "camera.zoomMax",
                                         "clusterZoom",
                                         "decorDetectTime",
                                         "decorActivationTime",
                                         "decorMoveThreshold",
                                         "boostsMinLevel.spinner",
                                         "levelWinAdvReward.first",
                                         "levelWinAdvReward.second",
                                         "levelWinAdvReward.third"};

/// The parts of a drop by its number, as its record names them.
std::map<int, std::string_view> DropParts() {
    std::map<int, std::string_view> parts{{8, "currencyCategory"},  {9, "boostsCategory"},
                                          {10, "infLivesCategory"}, {11, "wardrobeSkinsCategory"},
                                          {12, "decorCategory"},    {13, "unlBoostsCategory"}};
    // An emplace does not replace, so the numbers 8 to 13 keep the parts written above even if the
    // game's list has them too.
    for (const Game::DropKind& kind : Game::DropKind::All()) parts.emplace(kind.type, kind.part);
    return parts;
}

/// Words that the program knows; another one would mean nothing to it.
struct Vocabulary {
    std::string_view field;
    std::vector<std::string_view> words;
};
// An empty word in a list means that the field may be left empty; without it an empty field is
// reported like any unknown word.
const Vocabulary VOCABULARIES[] = {
    {"questRange.type", {"decorating", "dressingUp", "makeup"}},
    {"before.type", {"dialog", "cutscene", "goToCurrentRangeScreen"}},
    {"after.type", {"dialog", "cutscene", "goToCurrentRangeScreen"}},
    {"dialog.type", {"common", "bubble", "sms"}},
    {"decor.animation", {"", "bouncing", "highlighting"}},
    {"paidMethod.type", {"", "ads", "coins", "hub_money"}},
    {"reward.type", {"email", "letterWithBox", "return", "group", "idfa", "idfa_refused", "idfa_accept"}},
    {"rateWindow.windowType", {"stars", "starsAndDrops", "thumbsUp", "starless", "native", "giftBefore"}},
    {"showTrigger.triggerType", {"winLevel", "completeQuest"}},
    {"goodRatingAction", {"native", "store"}},
    {"badRatingAction", {"support", "store"}},
};

// Made for one call of Check, which moves the faults out. It holds only a reference to the
// document, which has to outlive it.
class Rules {
public:
    explicit Rules(const Json& document) : _document(document) {}

    std::vector<LibraryFault> Check() {
        // All ids have to be known before any reference is looked up, since a record may point to
        // a library that comes later in the document. Of records that share an id, each one after
        // the first is reported.
        for (const auto& [library, records] : _document.Members())
            for (const Json& record : records.Items()) {
                const int id = IdOf(record);
                if (!_ids[library].insert(id).second) Add(library, id, "there are two with this id");
            }
        for (const auto& [library, records] : _document.Members()) {
            for (const Json& record : records.Items()) {
                CheckFields(library, IdOf(record), record);
                CheckDrops(library, IdOf(record), record);
            }
            // This library is a single object and not a list of records, so it is checked as a
            // whole under the id 0.
            if (library == "control") CheckFields(library, 0, records);
        }
        CheckNeeds();
        CheckQuests();
        CheckChapters();
        CheckLevels();
        CheckDecor();
        CheckShop();
        return std::move(_faults);
    }

private:
    static int IdOf(const Json& record) { return static_cast<int>(record["id"].AsInt()); }
    const std::vector<Json>& All(std::string_view library) const { return _document[library].Items(); }
    bool Has(std::string_view library, int id) const {
        // The map compares with std::less<>, so a string_view is looked up without making a string
        // of it.
        const auto ids = _ids.find(library);
        return ids != _ids.end() && ids->second.contains(id);
    }
    void Add(std::string_view library, int id, std::string text) {
        _faults.push_back({std::string(library), id, std::move(text)});
    }

    void CheckFields(std::string_view library, int id, const Json& record) {
        // ForEachField hands out values that can be changed, as the records need when they turn
        // names into numbers. The copy keeps the document as it is.
        Json copy = record;
        ForEachField(library, copy, [&](const std::string& path, const Json& value) {
            if (const Reference* reference = FindReference(path)) CheckReference(library, id, path, *reference, value);
            for (const Vocabulary& known : VOCABULARIES)
                if (IsField(path, known.field) && std::ranges::find(known.words, value.AsText()) == known.words.end())
                    Add(library, id, Base::Format("{0}: nobody knows \"{1}\"", path, value.AsText()));
        });
    }

    void CheckReference(std::string_view library, int id, const std::string& path, const Reference& reference,
                        const Json& value) {
        // Here 0 stands for no reference at all, which passes only where the field may be without
        // one.
        const int other = static_cast<int>(value.AsInt());
        // What a bundle holds may still have to be made; the game goes on without it.
        if (reference.library == "bundle" || (other == 0 && reference.mayBeNone)) return;
        if (!Has(reference.library, other))
            Add(library, id, Base::Format("{0}: there is no {1} {2}", path, reference.library, other));
    }

    /// Only the part that a drop's number names is ever read, and what has no weight is never drawn.
    void CheckDrops(std::string_view library, int id, const Json& json) {
        // Goes down through lists and objects alike, since a drop may lie at any depth. Library
        // and id stay those of the outer record, so that a fault names something that can be
        // found.
        for (const Json& item : json.Items()) CheckDrops(library, id, item);
        for (const auto& [key, value] : json.Members()) CheckDrops(library, id, value);
        const Json& data = json["data"];
        // Whatever has a number as its id and an object as its data is taken for a drop;
        // everything else was only a way to reach one.
        if (!json["id"].IsNumber() || !data.IsObject()) return;
        static const std::map<int, std::string_view> PARTS = DropParts();
        for (const auto& [number, part] : PARTS) {
            const std::vector<Json>& entries = data[part].Items();
            // Empty lists and zeros are fine, because the document writes out unused parts too. A
            // drop of kind 8 with entries in boostsCategory is a fault, as that part belongs to
            // kind 9.
            if (number != json["id"].AsInt() && (!entries.empty() || data[part].AsInt() != 0))
                Add(library, id,
                    Base::Format("a drop of kind {0} holds {1}, which nobody reads", json["id"].AsInt(), part));
            // Only the kinds 8 to 13 draw from weighted entries. One with the weight 0 among
            // others with 5 and 10 would have no chance, so it is reported.
            if (number >= 8 && number <= 13 &&
                std::ranges::any_of(entries, [](const Json& entry) { return entry["weight"].AsInt() <= 0; }))
                Add(library, id, Base::Format("{0} has an entry that is never drawn", part));
        }
    }

    void CheckNeeds() {
        for (const Needed& needed : NEEDED)
            for (int id = needed.first; id <= needed.last; ++id)
                if (!Has(needed.library, id)) Add(needed.library, id, "is missing, and the program asks for it");
        for (const std::string_view setting : SETTINGS) {
            const Json* value = &_document["control"]["client"];
            // Goes one level deeper for each part of the name: lives.max is read from control,
            // client, lives and then max.
            for (const std::string& key : Base::Split(setting, '.')) value = &(*value)[key];
            // Negative values are refused as well.
            if (value->AsDouble() <= 0) Add("control", 0, Base::Format("{0} must not be 0", setting));
        }
        // Chapters marked as hubChapter do not count as story, so a document with nothing else is
        // reported.
        if (std::ranges::none_of(All("questChapter"),
                                 [](const Json& chapter) { return !chapter["hubChapter"].AsBool(); }))
            Add("questChapter", 0, "the story has no chapter");
    }

    void CheckQuests() {
        // Both count how often an id is listed: quests in ranges, and ranges in chapters. An id
        // that was not listed gets 0 from the map and is reported like one listed twice.
        std::map<int, int> ranges, chapters;
        for (const Json& range : All("questRange")) {
            for (const Json& quest : range["quests"].Items()) ++ranges[static_cast<int>(quest["questId"].AsInt())];
            CheckOrder(range);
        }
        for (const Json& chapter : All("questChapter"))
            for (const Json& range : chapter["quest"].Items()) ++chapters[static_cast<int>(range.AsInt())];
        for (const Json& quest : All("quest"))
            if (ranges[IdOf(quest)] != 1)
                Add("quest", IdOf(quest), Base::Format("stands in {0} ranges instead of one", ranges[IdOf(quest)]));
        for (const Json& range : All("questRange"))
            if (chapters[IdOf(range)] != 1)
                Add("questRange", IdOf(range),
                    Base::Format("stands in {0} chapters instead of one", chapters[IdOf(range)]));
    }

    /// A range is over when its last quest is done, so that one must need all the others.
    void CheckOrder(const Json& range) {
        std::map<int, std::vector<int>> needs;
        for (const Json& quest : range["quests"].Items())
            for (const Json& other : quest["requirements"].Items())
                needs[static_cast<int>(quest["questId"].AsInt())].push_back(static_cast<int>(other.AsInt()));
        std::set<int> isDone;
        // Plays the range in rounds: a quest is done as soon as all that it requires is done. If
        // quest 2 needs 1 and 3 needs 2, the list 1, 2, 3 takes one round and the list 3, 2, 1
        // takes three.
        for (const std::vector<Json>& quests = range["quests"].Items(); isDone.size() < quests.size();) {
            const std::size_t before = isDone.size();
            for (const Json& quest : quests) {
                const int id = static_cast<int>(quest["questId"].AsInt());
                if (std::ranges::all_of(needs[id], [&](int other) { return isDone.contains(other); }))
                    isDone.insert(id);
            }
            // A round without progress would repeat for ever. That happens with a circle, with a
            // requirement from outside the range, and with a quest listed twice, which the set
            // holds only once.
            if (isDone.size() == before) {
                Add("questRange", IdOf(range), "its quests wait for each other or for one of another range");
                return;
            }
        }
        // Without quests there is no last one to start from.
        if (range["quests"].Items().empty()) return;
        std::set<int> reached;
        // Walks back from a quest through all that it needs, directly or through others. The
        // insert stops the walk at quests it has seen, so a shared requirement is followed once.
        const std::function<void(int)> follow = [&](int id) {
            if (reached.insert(id).second) std::ranges::for_each(needs[id], follow);
        };
        follow(static_cast<int>(range["quests"].Items().back()["questId"].AsInt()));
        // Quests that were not reached could still be open when the last one is done. If 2 and 3
        // both need only 1 and 3 stands last, the walk finds 3 and 1 but not 2, which is a fault.
        if (reached.size() != range["quests"].Items().size())
            Add("questRange", IdOf(range), "its last quest can be done before the others");
    }

    void CheckChapters() {
        std::set<std::int64_t> priorities, locations;
        for (const Json& chapter : All("questChapter")) {
            // The priorities have to differ, and the second chapter with the same one is reported.
            if (!priorities.insert(chapter["priority"].AsInt()).second)
                Add("questChapter", IdOf(chapter), "another one has the same priority");
            locations.insert(chapter["location"].AsInt());
        }
        // Runs after the chapters have been gone through, as any of them may use the location.
        for (const Json& location : All("location"))
            if (!locations.contains(IdOf(location))) Add("location", IdOf(location), "no chapter plays there");
    }

    void CheckLevels() {
        std::set<std::int64_t> orders;
        for (const Json& level : All("level")) {
            if (!orders.insert(level["order"].AsInt()).second)
                Add("level", IdOf(level), Base::Format("another one has the order {0}", level["order"].AsInt()));
            if (level["file"].AsText().empty()) Add("level", IdOf(level), "has no file");
        }
        // The set is sorted and has no repeats, so it counts without a gap exactly when it begins
        // with 1 and its last number equals its size. The orders 1, 2 and 4 fail, since 4 is not
        // 3. Repeats were reported above and do not disturb this.
        if (!orders.empty() && (*orders.begin() != 1 || *orders.rbegin() != static_cast<int>(orders.size())))
            Add("level", IdOf(All("level").front()), "the orders do not count from 1 without a gap");
    }

    void CheckDecor() {
        std::map<std::string, int> paths;
        for (const Json& decor : All("decor")) {
            // Paths that differ only in upper and lower case count as the same place. The first
            // decor keeps the entry, and later ones are reported against it.
            const auto [other, isNew] = paths.emplace(Base::ToLower(decor["scenePath"].AsText()), IdOf(decor));
            // Several decors may go without a path, so an empty one is no clash.
            if (!isNew && !other->first.empty())
                Add("decor", IdOf(decor), Base::Format("stands at the place of decor {0}", other->second));
        }
        for (const Json& skin : All("decorSkins")) {
            const std::string state = skin["systemId"].AsText();
            // Case does not matter here either: Var_Red passes, while Red lacks the beginning and
            // Var_State1 contains the forbidden word.
            if (!Base::ToLower(state).starts_with("var_") || Base::ToLower(state).find("state") != std::string::npos)
                Add("decorSkins", IdOf(skin), "systemId must be Var_ and more, not " + state);
        }
    }

    void CheckShop() {
        for (const Json& pack : All("bank"))
            if (pack["identificator"].AsText().empty()) Add("bank", IdOf(pack), "has no identificator");
    }

    const Json& _document;
    // The ids of each library, filled by the first loop of Check and only read afterwards.
    std::map<std::string, std::set<int>, std::less<>> _ids;
    std::vector<LibraryFault> _faults;
};

} // namespace

std::vector<LibraryFault> FindLibraryFaults(const Json& document) { return Rules(document).Check(); }

} // namespace Quillmont::Bake

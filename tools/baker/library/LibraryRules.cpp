#include "baker/library/LibraryRules.h"
#include "baker/library/References.h"
#include "base/Text.h"
#include <algorithm>
#include <functional>
#include <map>
#include <set>

namespace Quillmont::Bake {

using Base::Json;

namespace {

class Rules {
public:
    explicit Rules(const Json& document) : _document(document) {}

    std::vector<LibraryFault> Check() {
        for (const auto& [library, records] : _document.Members())
            for (const Json& record : records.Items()) {
                const int id = IdOf(record);
                if (!_ids[library].insert(id).second) Add(library, id, "there are two with this id");
            }
        for (const auto& [library, records] : _document.Members()) {
            for (const Json& record : records.Items()) CheckReferences(library, IdOf(record), record);
            if (library == "control") CheckReferences(library, 0, records);
        }
        CheckQuests();
        CheckChapters();
        CheckLevels();
        CheckDecor();
        CheckShop();
        return std::move(_breaches);
    }

private:
    static int IdOf(const Json& record) { return static_cast<int>(record["id"].AsInt()); }
    const std::vector<Json>& All(std::string_view library) const { return _document[library].Items(); }
    bool Has(std::string_view library, int id) const {
        const auto ids = _ids.find(library);
        return ids != _ids.end() && ids->second.contains(id);
    }
    void Add(std::string_view library, int id, std::string text) {
        _breaches.push_back({std::string(library), id, std::move(text)});
    }

    void CheckReferences(std::string_view library, int id, const Json& record) {
        Json copy = record;
        ForEachReference(library, copy, [&](const std::string& path, const Reference& reference, const Json& value) {
            const int other = static_cast<int>(value.AsInt());
            // What a bundle holds may still have to be made; the game goes on without it.
            if (reference.library == "bundle" || (other == 0 && reference.mayBeNone)) return;
            if (!Has(reference.library, other))
                Add(library, id, Base::Format("{0}: there is no {1} {2}", path, reference.library, other));
        });
    }

    void CheckQuests() {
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
        for (const std::vector<Json>& quests = range["quests"].Items(); isDone.size() < quests.size();) {
            const std::size_t before = isDone.size();
            for (const Json& quest : quests) {
                const int id = static_cast<int>(quest["questId"].AsInt());
                if (std::ranges::all_of(needs[id], [&](int other) { return isDone.contains(other); }))
                    isDone.insert(id);
            }
            if (isDone.size() == before) {
                Add("questRange", IdOf(range), "its quests wait for each other or for one of another range");
                return;
            }
        }
        if (range["quests"].Items().empty()) return;
        std::set<int> reached;
        const std::function<void(int)> follow = [&](int id) {
            if (reached.insert(id).second) std::ranges::for_each(needs[id], follow);
        };
        follow(static_cast<int>(range["quests"].Items().back()["questId"].AsInt()));
        if (reached.size() != range["quests"].Items().size())
            Add("questRange", IdOf(range), "its last quest can be done before the others");
    }

    void CheckChapters() {
        std::set<std::int64_t> priorities, locations;
        for (const Json& chapter : All("questChapter")) {
            if (!priorities.insert(chapter["priority"].AsInt()).second)
                Add("questChapter", IdOf(chapter), "another one has the same priority");
            locations.insert(chapter["location"].AsInt());
        }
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
        if (!orders.empty() && (*orders.begin() != 1 || *orders.rbegin() != static_cast<int>(orders.size())))
            Add("level", IdOf(All("level").front()), "the orders do not count from 1 without a gap");
    }

    void CheckDecor() {
        std::map<std::string, int> paths;
        for (const Json& decor : All("decor")) {
            const auto [other, isNew] = paths.emplace(Base::ToLower(decor["scenePath"].AsText()), IdOf(decor));
            if (!isNew && !other->first.empty())
                Add("decor", IdOf(decor), Base::Format("stands at the place of decor {0}", other->second));
        }
        for (const Json& skin : All("decorSkins")) {
            const std::string state = skin["systemId"].AsText();
            if (!Base::ToLower(state).starts_with("var_") || Base::ToLower(state).find("state") != std::string::npos)
                Add("decorSkins", IdOf(skin), "systemId must be Var_ and more, not " + state);
        }
    }

    void CheckShop() {
        for (const Json& pack : All("bank"))
            if (pack["identificator"].AsText().empty()) Add("bank", IdOf(pack), "has no identificator");
    }

    const Json& _document;
    std::map<std::string, std::set<int>, std::less<>> _ids;
    std::vector<LibraryFault> _breaches;
};

} // namespace

std::vector<LibraryFault> FindLibraryFaults(const Json& document) { return Rules(document).Check(); }

} // namespace Quillmont::Bake

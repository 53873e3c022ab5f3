/*
 * Gathers the records of all libraries from the source folder and completes them until they can
 * stand in a document. The constructor runs the steps in a fixed order: read, write out shorthand,
 * add levels, bundles and prices, check the ids, and at last replace names by ids. What is wrong
 * goes into the caller's list of faults, so that one mistake does not hide the next. Document then
 * puts the libraries together.
 */
#include "baker/library/Records.h"
#include "baker/Recipes.h"
#include "baker/library/References.h"
#include "baker/library/Shorthand.h"
#include "base/Text.h"
#include "game/player/library/LibraryList.h"
#include "platform/crypto/Crypto.h"
#include "platform/files/Files.h"
#include <algorithm>
#include <limits>

namespace Quillmont::Bake {

using Base::Json;
namespace fs = std::filesystem;

namespace {

const std::vector<std::string>& Libraries() {
    // Asked of the game once and kept. Its order is also the order of the libraries in the
    // document.
    static const auto NAMES = [] {
        std::vector<std::string> names;
        const Json filter = Json::Parse(Game::LibraryList::Instance().GetFilter());
        for (const auto& [name, nothing] : filter.Members()) names.push_back(name);
        return names;
    }();
    return NAMES;
}

// These two become an object with a member for each record, while other libraries become a list.
bool IsOneRecord(std::string_view library) { return library == "control" || library == "locale"; }

std::vector<fs::path> FilesIn(const fs::path& folder, std::string_view ending) {
    std::vector<fs::path> files;
    // A folder that does not exist counts as empty. The sort below makes the result independent of
    // the order in which the disk lists its files.
    if (!fs::is_directory(folder)) return files;
    for (const auto& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ending) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

/// By their numbers, so that the thousandth comes after the 999th; the rest after them, by their names.
std::vector<fs::path> LevelsIn(const fs::path& folder) {
    std::vector<fs::path> files = FilesIn(folder, ".json");
    // By name alone, 1000 would come before 999. Files without a number all get the largest int,
    // and the stable sort leaves them in the order of their names.
    std::ranges::stable_sort(files, {}, [](const fs::path& file) {
        return Base::ParseInt(file.stem().string()).value_or(std::numeric_limits<int>::max());
    });
    return files;
}

/// Bundles come and go with what is baked, so their numbers follow from their names: the same for ever.
int NumberFor(std::string_view bundle) {
    // The result lies between 10,000 and 1,000,009,999, which fits an int and stays clear of
    // smaller ids. Should two bundles get the same number, Number reports it.
    return static_cast<int>(Platform::Crypto::Crc32(bundle) % 1'000'000'000u) + 10'000;
}

bool HasScenes(const Json& quest) {
    const auto isScene = [](const Json& step) { return step["type"].AsText() == "cutscene"; };
    return std::ranges::any_of(quest["before"].Items(), isScene) ||
           std::ranges::any_of(quest["after"].Items(), isScene);
}

/// What the game has to know about a bundle's file: where it lies, and how to tell whether it is whole and new.
Json FileOf(const fs::path& bundle) {
    const std::string bytes = Platform::Files::Read(bundle);
    const std::uint32_t crc = Platform::Crypto::Crc32(bytes);
    const std::string checksum = Base::Format("{0:X8}", crc);
    Json file = Json::Object();
    // The same checksum stands here as a number and below as text, where it is also part of the
    // binary's name, so a changed bundle gets a new name.
    file.Set("version", crc);
    file.Set("crc", checksum);
    file.Set("binary", bundle.stem().string() + "-" + checksum);
    file.Set("size", bytes.size());
    return file;
}

} // namespace

Records::Records(const fs::path& content, const fs::path& bundles, Faults& faults) : _faults(faults) {
    // The order matters: shorthand has to be written out before later steps look at the fields,
    // levels and bundles must exist before their ids are checked, and names can be resolved only
    // when every record has its id.
    CheckSections(content / "library");
    Read(content / "library");
    WriteOutAll();
    AddLevels(content / "levels");
    AddBundles(bundles);
    AddPrices();
    Number();
    Resolve();
}

const std::vector<Records::Record>& Records::Of(std::string_view library) const {
    static const std::vector<Record> NONE;
    const auto found = _records.find(library);
    return found == _records.end() ? NONE : found->second;
}

const Records::Record* Records::Find(std::string_view library, std::string_view name) const {
    const std::vector<Record>& records = Of(library);
    const auto found = std::ranges::find_if(
        records, [name](const Record& record) { return Base::EqualsIgnoreCase(record.name, name); });
    return found == records.end() ? nullptr : &*found;
}

const Records::Record* Records::Find(std::string_view library, int id) const {
    const std::vector<Record>& records = Of(library);
    const auto found =
        std::ranges::find_if(records, [id](const Record& record) { return record.json["id"].AsInt() == id; });
    return found == records.end() ? nullptr : &*found;
}

Json Records::Document() const {
    Json document = Json::Object();
    for (const std::string& library : Libraries()) {
        // A library without records still gets its empty object or list.
        Json& part = document.Set(library, IsOneRecord(library) ? Json::Object() : Json::Array());
        for (const Record& record : Of(library))
            if (part.IsObject()) part.Set(record.name, record.json);
            else part.Add(record.json);
    }
    return document;
}

/// A section that no library has would be forgotten without a word.
void Records::CheckSections(const fs::path& folder) {
    for (const fs::path& file : FilesIn(folder, ".json")) {
        const Json document = Json::Parse(Platform::Files::Read(file));
        // The three names let through here are sections that belong to no library.
        for (const auto& [section, records] : document.Members())
            if (section != "about" && section != "values" && section != "parts" &&
                std::ranges::find(Libraries(), section) == Libraries().end())
                Fault(file.filename().string(), "there is no library " + section);
    }
}

void Records::Read(const fs::path& folder) {
    const Recipes recipes({folder});
    for (const std::string& library : Libraries())
        recipes.ForEach(library, [&](const std::string& file, const Json&, const std::string& name, Json json) {
            // Notes for the people who write the sources stay out of the document.
            json.Remove("about");
            const std::string place = file + ".json: " + name;
            // The second record is kept all the same, and reading goes on to find further faults.
            if (Find(library, name)) Fault(place, "there are two");
            _records[library].push_back({name, place, std::move(json)});
        });
}

void Records::WriteOutAll() {
    // The names of currencies and boosts have to be complete before the first record is written
    // out, as shorthand in any library may use them.
    ShorthandNames names;
    for (const Record& record : Of("currency")) names.currencies.insert(record.name);
    for (const Record& record : Of("boost")) names.boosts.insert(record.name);
    for (auto& [library, records] : _records)
        for (Record& record : records) {
            try {
                WriteOut(record.json, names);
            } catch (const Base::Error& error) {
                Fault(record.place, error.Message());
            }
        }
}

/// "level/main/*" stands for every level of that folder, in the order of their numbers; a record of a level's own name
/// says what is different there.
void Records::AddLevels(const fs::path& folder) {
    for (const std::string library : {"level", "eventLevel"}) {
        // Built aside, because the records with a star are still being read; the finished list
        // replaces them below.
        std::vector<Record> levels;
        for (const Record& all : Of(library)) {
            if (!all.name.ends_with("/*")) continue;
            const std::string path = all.name.substr(0, all.name.size() - 1);
            int order = 0;
            for (const fs::path& file : LevelsIn(folder / path)) {
                Record& level = levels.emplace_back(file.stem().string(), all.place, all.json);
                // Counts from 1 anew for each record with a star. Since LevelsIn sorts by number,
                // 9.json comes before 10.json.
                level.json.Set("order", ++order);
                level.json.Set("file", path + file.filename().string());
                level.json.Set("size", fs::file_size(file));
                // A file named 12.json gets the id 12. Other names need an id from one of the
                // records.
                if (const auto id = Base::ParseInt(level.name)) level.json.Set("id", *id);
            }
        }
        for (const Record& record : Of(library)) {
            if (record.name.ends_with("/*")) continue;
            const auto level = std::ranges::find(levels, record.name, &Record::name);
            if (level == levels.end()) {
                Fault(record.place, "there is no such level");
                continue;
            }
            level->place = record.place;
            // Each field written for a single level replaces the one from the star record or the
            // file, even order and id; fields not named there stay.
            for (const auto& [key, value] : record.json.Members()) level->json.Set(key, value);
        }
        _records[library] = std::move(levels);
    }
    // Waits for the levels to be spread out, since their number is the last level unless the
    // record names one.
    for (Record& control : _records["control"])
        if (control.name == "client" && !control.json.Has("lastLevel"))
            control.json.Set("lastLevel", Of("level").size());
}

/// Every bundle that has been baked, known to the records or not.
void Records::AddBundles(const fs::path& folder) {
    std::vector<Record>& bundles = _records["bundle"];
    for (const fs::path& file : FilesIn(folder, ".bundle")) {
        const std::string name = file.stem().string();
        auto bundle = std::ranges::find(bundles, name, &Record::name);
        // A bundle that no record speaks of gets one here, with the path of its file as its place.
        if (bundle == bundles.end()) bundle = bundles.insert(bundles.end(), {name, file.string(), Json::Object()});
        // This field marks a bundle as baked; IdOf and the end of Resolve go by it.
        bundle->json.Set("file", FileOf(file));
        bundle->json.Set("inBuild", true);
    }
    for (Record& bundle : bundles) {
        if (!bundle.json.Has("id")) bundle.json.Set("id", NumberFor(bundle.name));
        // The title is the name of the file without its ending, and OfferRules finds the file by
        // it.
        bundle.json.Set("title", bundle.name);
    }
    // Comes after the baked bundles were added, because a quest without scenes gets a bundle only
    // if one of that name is found. A quest with scenes gets it in any case, and the bundle is
    // noted as missing if it is not baked.
    for (Record& quest : _records["quest"]) // scenes of a quest lie in a bundle of its name
        if (!quest.json.Has("bundle") && (HasScenes(quest.json) || Find("bundle", "quest-" + quest.name)))
            quest.json.Set("bundle", "quest-" + quest.name);
}

/// A payment counts for what it costs, unless its pack says otherwise.
void Records::AddPrices() {
    for (Record& pack : _records["bank"])
        if (!pack.json.Has("priceTargeting") && pack.json.Has("price"))
            pack.json.Set("priceTargeting", Json(pack.json["price"]));
}

/// Numbers are written by hand, as saves and servers know them; the next free one is told.
void Records::Number() {
    for (auto& [library, records] : _records) {
        if (IsOneRecord(library)) continue;
        std::map<std::int64_t, std::string> names;
        for (const Record& record : records) {
            const Json& id = record.json["id"];
            if (!id.IsNumber()) continue;
            const auto [other, isNew] = names.emplace(id.AsInt(), record.name);
            if (!isNew) Fault(record.place, Base::Format("{0} has the id {1} already", other->second, id.AsInt()));
        }
        // A second loop, so that the highest id is known. The next free one is the highest plus 1
        // and fills no gaps: after 1, 2 and 7 it is 8. Nothing is assigned here, so several
        // records without an id are all told the same number.
        for (const Record& record : records)
            if (!record.json["id"].IsNumber())
                Fault(record.place, Base::Format("has no id; the next free one of {0} is {1}", library,
                                                 names.empty() ? 1 : names.rbegin()->first + 1));
    }
}

void Records::Resolve() {
    for (auto& [library, records] : _records)
        for (Record& record : records)
            ForEachField(library, record.json, [&](const std::string& path, Json& value) {
                // Only texts are looked up; a reference already written as a number stays as it
                // is.
                const Reference* reference = value.IsText() ? FindReference(path) : nullptr;
                if (reference) value = IdOf(record, path, reference->library, value.AsText());
            });
    // Has to wait until all names are resolved: a bundle that is not baked may have an id of its
    // own in its record, and IdOf would no longer find it.
    std::erase_if(_records["bundle"], [](const Record& bundle) { return !bundle.json.Has("file"); });
}

int Records::IdOf(const Record& from, const std::string& path, std::string_view library, const std::string& name) {
    const Record* found = Find(library, name);
    if (!found && library != "bundle") {
        Fault(from.place, Base::Format("{0}: there is no {1} {2}", path, library, name));
        // Reported already, so the 0 only lets the remaining names be resolved.
        return 0;
    }
    // A bundle that is not baked is no fault. It is noted once, however many records name it.
    if (library == "bundle" && !(found && found->json.Has("file")) &&
        std::ranges::find(_missingBundles, name) == _missingBundles.end())
        _missingBundles.push_back(name);
    // Without a record the number follows from the name, the same that AddBundles gives once the
    // bundle is baked, so the reference will fit then.
    return found ? static_cast<int>(found->json["id"].AsInt()) : NumberFor(name);
}

} // namespace Quillmont::Bake

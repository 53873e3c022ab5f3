#include "baker/library/LibraryBook.h"
#include "baker/Files.h"
#include "baker/library/GameDocument.h"
#include "baker/library/LibraryRules.h"
#include "base/Text.h"
#include "core/library/BundleLibrary.h"
#include "game/player/library/LocaleLibrary.h"
#include <algorithm>
#include <iostream>
#include <map>
#include <zlib.h>

namespace Quillmont::Bake {

using Base::Json;
namespace fs = std::filesystem;

namespace {

/// What players read of a record and can never be empty.
constexpr std::pair<std::string_view, std::string_view> WANTED_TEXTS[] = {
    {"boost", "title"},        {"boost", "description"}, {"decorSkins", "title"}, {"dialog", "phrases"},
    {"location", "gameName"},  {"npc", "title"},         {"npcSkins", "title"},   {"quest", "title"},
    {"questChapter", "title"}, {"room", "title"},        {"reward", "title"},     {"notificationMobile", "text"}};

/// The value at the end of a path like "text.0.title". Objects grow on the way; a list has what it has.
Json* Reach(Json& from, const std::vector<std::string>& path) {
    Json* at = &from;
    for (const std::string& step : path) {
        if (at->IsArray()) {
            const auto index = Base::ParseInt(step);
            if (!index || *index < 0 || *index >= static_cast<int>(at->Items().size())) return nullptr;
            at = &at->Items()[static_cast<std::size_t>(*index)];
        } else {
            if (!at->IsObject() && !at->IsNull()) return nullptr;
            at = at->Has(step) ? const_cast<Json*>(at->Find(step)) : &at->Set(step, nullptr);
        }
    }
    return at;
}

/// Puts the texts of one language into its copy of the document.
class Translator {
public:
    Translator(const Records& records, std::string locale, Faults& faults)
        : _records(records), _faults(faults), _document{std::move(locale), records.Document()} {}

    LibraryDocument Translate(const std::vector<TextSection>& sections) {
        for (const TextSection& section : sections)
            if (section.path.starts_with("dialog.")) PutDialogue(section);
            else
                for (const TextLine& line : section.lines) PutText(section, line);
        return std::move(_document);
    }
    /// Where every text stands, by its path.
    const std::map<std::string, std::string>& Places() const { return _places; }

private:
    void Fault(const std::string& place, const std::string& text) { _faults.push_back(place + ": " + text); }

    /// "quest.*.title" or "windows.lives": a star stands for the line's name, which else comes last.
    void PutText(const TextSection& section, const TextLine& line) {
        const std::string path = section.path.find('*') == std::string::npos
                                     ? section.path + "." + line.key
                                     : Base::Replace(section.path, "*", line.key);
        if (!_places.emplace(path, line.place).second) {
            Fault(line.place, path + " was written before");
            return;
        }
        std::vector<std::string> steps = Base::Split(path, '.');
        Json* target = nullptr;
        if (Json* part = const_cast<Json*>(_document.json.Find(steps[0]))) {
            const std::size_t index = steps.size() > 1 ? IndexOf(steps[0], steps[1]) : std::string::npos;
            if (index == std::string::npos) {
                Fault(line.place, Base::Format("there is no {0} to put {1} into", steps[0], path));
                return;
            }
            target = Reach(part->Items()[index], {steps.begin() + 2, steps.end()});
        } else if (std::ranges::find(Game::LocaleLibData::Places(), path) != Game::LocaleLibData::Places().end()) {
            target = Reach(*const_cast<Json*>(_document.json.Find("locale")), steps);
        }
        if (target && target->IsNull()) *target = line.texts.front();
        else Fault(line.place, "nothing asks for " + path);
    }

    void PutDialogue(const TextSection& section) {
        const std::string name = section.path.substr(std::string_view("dialog.").size());
        const std::size_t index = IndexOf("dialog", name);
        _places.emplace(section.path, section.place);
        if (index == std::string::npos) {
            Fault(section.place, "there is no dialog " + name);
            return;
        }
        Json phrases = Json::Array(), members = Json::Array();
        for (const TextLine& line : section.lines) {
            const std::size_t comma = line.key.find(',');
            const std::string speaker(Base::Trim(line.key.substr(0, comma)));
            const Records::Record* npc = _records.Find("npc", speaker);
            if (!npc) {
                Fault(line.place, "nobody is called " + speaker);
                continue;
            }
            Json phrase = Json::Object();
            Json& texts = phrase.Set("text", Json::Array());
            for (const std::string& text : line.texts) texts.Add(text);
            phrase.Set("npc", npc->json["id"]);
            const std::string mood = comma == std::string::npos ? "idle" : line.key.substr(comma + 1);
            phrase.Set("emotion", Base::Trim(mood));
            phrases.Add(std::move(phrase));
            AddMember(members, npc->json["id"]);
        }
        Json& dialog = const_cast<Json*>(_document.json.Find("dialog"))->Items()[index];
        dialog.Set("members", std::move(members));
        dialog.Set("phrases", std::move(phrases));
    }

    /// The heroine stands on the left; without her, whoever speaks first.
    static void AddMember(Json& members, const Json& npc) {
        for (const Json& member : members.Items())
            if (member["npc"] == npc) return;
        constexpr int HEROINE = 1;
        if (npc.AsInt() == HEROINE)
            for (Json& member : members.Items()) member.Set("side", "rightFirst");
        const bool isLeft = npc.AsInt() == HEROINE || members.Items().empty();
        Json& member = members.Add(Json::Object());
        member.Set("npc", npc);
        member.Set("side", isLeft ? "leftFirst" : "rightFirst");
    }

    std::size_t IndexOf(std::string_view library, std::string_view name) const {
        const Records::Record* record = _records.Find(library, name);
        return record ? static_cast<std::size_t>(record - _records.Of(library).data()) : std::string::npos;
    }

    const Records& _records;
    Faults& _faults;
    LibraryDocument _document;
    std::map<std::string, std::string> _places;
};

class Book {
public:
    Book(const fs::path& content, const fs::path& bundles) : _records(content, bundles, _faults) {
        const bool areRecordsSound = _faults.empty();
        std::vector<fs::path> folders;
        for (const auto& entry : fs::directory_iterator(content / "library" / "texts")) folders.push_back(entry.path());
        std::sort(folders.begin(), folders.end());
        std::vector<std::map<std::string, std::string>> places;
        for (const fs::path& folder : folders) {
            Translator translator(_records, folder.filename(), _faults);
            _documents.push_back(translator.Translate(ReadTexts(folder)));
            places.push_back(translator.Places());
        }
        CheckLanguages(places);
        for (LibraryDocument& document : _documents) {
            CheckTexts(document);
            MakeReadable(document);
        }
        if (areRecordsSound) CheckRecords();
        if (!_faults.empty()) return;
        CompareDialogues();
        for (const LibraryDocument& document : _documents)
            if (!IsGoodForGame(document.json))
                Fault(document.locale, "the game refuses this library; the log says why");
    }

    std::vector<LibraryDocument> TakeDocuments() {
        if (!_faults.empty()) throw Base::Error("the library has faults:\n" + Base::Join(_faults, "\n"));
        if (!_records.MissingBundles().empty())
            std::cout << Base::Format("{0} bundles that the library names are not baked yet\n",
                                      _records.MissingBundles().size());
        return std::move(_documents);
    }

private:
    void Fault(const std::string& place, const std::string& text) { _faults.push_back(place + ": " + text); }

    /// Whatever the game asks for, and whatever one language has, every language needs.
    void CheckLanguages(const std::vector<std::map<std::string, std::string>>& places) {
        std::map<std::string, std::string> wanted;
        for (const auto& written : places) wanted.insert(written.begin(), written.end());
        for (const std::string& path : Game::LocaleLibData::Places()) wanted.emplace(path, "texts");
        for (std::size_t i = 0; i < places.size(); ++i)
            for (const auto& [path, place] : wanted)
                if (!places[i].contains(path))
                    Fault(place, Base::Format("{0} is missing in {1}", path, _documents[i].locale));
    }

    void CheckTexts(const LibraryDocument& document) {
        for (const auto& [library, field] : WANTED_TEXTS)
            for (std::size_t i = 0; i < _records.Of(library).size(); ++i) {
                const Json& value = document.json[library][i][field];
                if (!value.AsText().empty() || !value.Items().empty()) continue;
                const Records::Record& record = _records.Of(library)[i];
                Fault(record.place,
                      Base::Format("{0}.{1}.{2} is not written in {3}", library, record.name, field, document.locale));
            }
    }

    /// Lets the game read the document and write it again, so that it holds all that the game wants to know.
    void MakeReadable(LibraryDocument& document) {
        const bool isFirst = &document == &_documents.front(); // the records are the same in every language
        document.json =
            ToGameDocument(document.json, [&](const std::string& library, std::size_t index, const std::string& text) {
                if (isFirst) Fault(_records.Of(library)[index].place, text);
            });
        for (auto& [library, items] : document.json.Members())
            for (std::size_t i = 0; i < items.Items().size(); ++i)
                if (items[i].Has("name") && items[i]["name"].AsText().empty())
                    items.Items()[i].Set("name", _records.Of(library)[i].name);
    }

    void CheckRecords() {
        for (const LibraryFault& breach : FindLibraryFaults(_documents.front().json)) {
            const Records::Record* record = _records.Find(breach.library, breach.id);
            Fault(record ? record->place : breach.library, breach.text);
        }
    }

    /// A translation has the same people say the same number of things in the same mood.
    void CompareDialogues() {
        const auto outline = [](const Json& dialog) {
            std::string text;
            for (const Json& phrase : dialog["phrases"].Items())
                text += Base::Format("{0} {1} {2}, ", phrase["npc"].AsInt(), phrase["emotion"].AsText(),
                                     phrase["text"].Items().size());
            return text;
        };
        for (const LibraryDocument& document : _documents)
            for (std::size_t i = 0; i < _records.Of("dialog").size(); ++i)
                if (outline(document.json["dialog"][i]) != outline(_documents.front().json["dialog"][i]))
                    Fault(_records.Of("dialog")[i].place,
                          Base::Format("{0} and {1} differ in who speaks, in which mood or in the number of answers",
                                       _documents.front().locale, document.locale));
    }

    Faults _faults;
    Records _records;
    std::vector<LibraryDocument> _documents;
};

std::string Gzip(std::string text) {
    z_stream stream{};
    constexpr int GZIP = 16;
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, MAX_WBITS + GZIP, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw Base::Error("cannot pack the library");
    std::string packed(deflateBound(&stream, text.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(text.data());
    stream.avail_in = static_cast<uInt>(text.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

} // namespace

std::vector<LibraryDocument> ReadLibrary(const fs::path& content, const fs::path& bundles) {
    return Book(content, bundles).TakeDocuments();
}

void WriteLibrary(const std::vector<LibraryDocument>& documents, const fs::path& output) {
    Core::LibraryGetFileListResponseData list;
    list.response.localeDefault = "en";
    for (const LibraryDocument& document : documents) {
        const std::string text = document.json.Write();
        const std::string name = "Library_" + document.locale;
        WriteFile(output / (name + ".bin"), Gzip(text));
        list.response.files.push_back({document.locale, Base::Format("{0}-{1}.bin", name, Digest(text))});
    }
    WriteFile(output / "LibraryList.txt", Base::ToJson(list));
}

} // namespace Quillmont::Bake

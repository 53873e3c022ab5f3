/*
 * Builds one library document for each language folder and writes them packed, with a list of
 * their names. Records are read once; a translator then joins them with the texts of each folder,
 * the languages are compared with each other, and every document passes through the game's own
 * reading and writing before the rules look at it. All steps add to one list of faults, so that a
 * single run reports as much as it can. Documents are only handed out when that list is empty.
 */
#include "baker/library/LibraryBook.h"
#include "baker/Files.h"
#include "baker/library/GameDocument.h"
#include "baker/library/ChanceRules.h"
#include "baker/library/LessonRules.h"
#include "baker/library/Translator.h"
#include "base/Text.h"
#include "core/library/BundleLibrary.h"
#include "game/player/library/LocaleLibrary.h"
#include <algorithm>
#include <iostream>
#include <map>
#include <set>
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

// Does all its work in the constructor, and TakeDocuments then gives the result or throws. The
// i-th item of a library in a document is the i-th record of that library in _records, and the
// checks lean on this to find the place of a fault.
class Book {
public:
    Book(const fs::path& content, const fs::path& bundles) : _records(content, bundles, _faults) {
        // Noted before the texts add their own faults: a missing text must not keep the rules from
        // running, while records with missing ids or broken references would only bring up more
        // faults that follow from the first.
        const bool areRecordsSound = _faults.empty();
        std::vector<fs::path> folders;
        for (const auto& entry : fs::directory_iterator(content / "library" / "texts"))
            if (entry.is_directory()) folders.push_back(entry.path());
        // A directory is listed in no certain order. Sorting fixes which language comes first, and
        // so which one settles the shapes in CompareLanguages and is used for the checks of
        // records.
        std::sort(folders.begin(), folders.end());
        std::vector<Texts> texts;
        for (const fs::path& folder : folders) {
            Translator translator(_records, _faults);
            translator.Put(ReadTexts(folder));
            _documents.push_back({folder.filename(), translator.TakeDocument()});
            texts.push_back(translator.Texts());
        }
        // Comes before CheckTexts, which looks up in _missingTexts what has been reported here.
        CompareLanguages(texts);
        for (LibraryDocument& document : _documents) {
            CheckTexts(document);
            MakeReadable(document);
        }
        if (areRecordsSound) {
            // These two look at records, which are the same in every language, so the first
            // document is enough.
            Tell(FindLibraryFaults(_documents.front().json));
            Tell(FindLessonFaults(_documents.front().json, content / "levels"));
            for (const LibraryDocument& document : _documents) Tell(FindChanceFaults(document.json));
        }
        // The game is asked last, and only about documents in which nothing else was found.
        if (!_faults.empty()) return;
        for (const LibraryDocument& document : _documents)
            if (!IsGoodForGame(document.json))
                Fault(document.locale, "the game refuses this library; the log says why");
    }

    std::vector<LibraryDocument> TakeDocuments() {
        // Faults stop the bake with the whole list in one error, while bundles that are not baked
        // yet are only mentioned.
        if (!_faults.empty()) throw Base::Error("the library has faults:\n" + Base::Join(_faults, "\n"));
        if (!_records.MissingBundles().empty())
            std::cout << Base::Format("{0} bundles that the library names are not baked yet\n",
                                      _records.MissingBundles().size());
        // Moves the documents out, so this can be called once.
        return std::move(_documents);
    }

private:
    void Fault(const std::string& place, const std::string& text) { _faults.push_back(place + ": " + text); }

    using Texts = std::map<std::string, Translator::Written>;

    /// Whatever the game asks for, and whatever one language has, every language needs, and in the same shape.
    void CompareLanguages(const std::vector<Texts>& languages) {
        Texts wanted;
        // An insert keeps what is there, so the first language that has a path decides its shape
        // for the others. If the first folder lacks a text and the second has it, the second one
        // decides.
        for (const Texts& texts : languages) wanted.insert(texts.begin(), texts.end());
        // A place that no language has written gets an entry too, and is then reported as missing
        // in each of them.
        for (const std::string& path : Game::LocaleLibData::Places())
            wanted.emplace(path, Translator::Written{"texts", ""});
        for (std::size_t i = 0; i < languages.size(); ++i)
            for (const auto& [path, first] : wanted) {
                // languages[i] and _documents[i] come from the same folder, as both lists were
                // filled in one loop.
                const auto text = languages[i].find(path);
                if (text == languages[i].end()) {
                    Fault(first.place, Base::Format("{0} is missing in {1}", path, _documents[i].locale));
                    _missingTexts.emplace(_documents[i].locale, path);
                } else if (text->second.shape != first.shape)
                    Fault(text->second.place, Base::Format("{0} has \"{1}\", where {2} has \"{3}\"", path,
                                                           text->second.shape, first.place, first.shape));
            }
    }

    void CheckTexts(const LibraryDocument& document) {
        for (const auto& [library, field] : WANTED_TEXTS)
            for (std::size_t i = 0; i < _records.Of(library).size(); ++i) {
                const Json& value = document.json[library][i][field];
                // The field may be a text or a list, such as the phrases of a dialog, and is empty
                // only if it is neither a filled text nor a filled list.
                if (!value.AsText().empty() || !value.Items().empty()) continue;
                const Records::Record& record = _records.Of(library)[i];
                if (_missingTexts.contains({document.locale, Base::Format("{0}.{1}.{2}", library, record.name, field)}))
                    continue; // another language has it, and has said so
                Fault(record.place,
                      Base::Format("{0}.{1}.{2} is not written in {3}", library, record.name, field, document.locale));
            }
    }

    /// Lets the game read the document and write it again, so that it holds all that the game wants to know.
    void MakeReadable(LibraryDocument& document) {
        // Compares addresses, so the document passed in has to be the element of _documents itself
        // and not a copy.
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

    void Tell(const std::vector<LibraryFault>& faults) {
        for (const LibraryFault& fault : faults) {
            // A fault that belongs to no single record carries the id 0; when no record has that
            // id, the library's name stands for the place.
            const Records::Record* record = _records.Find(fault.library, fault.id);
            Fault(record ? record->place : fault.library, fault.text);
        }
    }

    // Has to stand before _records: members are built in this order, and the records already write
    // their faults here while they are read.
    Faults _faults;
    Records _records;
    std::set<std::pair<std::string, std::string>> _missingTexts; ///< languages and paths
    std::vector<LibraryDocument> _documents;
};

std::string Gzip(std::string text) {
    z_stream stream{};
    constexpr int GZIP = 16;
    // Adding 16 to the window bits makes zlib write a gzip header and trailer instead of its own.
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, MAX_WBITS + GZIP, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw Base::Error("cannot pack the library");
    // deflateBound gives the most that the packed text can take, so one call with Z_FINISH is
    // enough and no loop is needed. It depends on the settings of the stream and therefore follows
    // deflateInit2. The unused rest is cut off afterwards.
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
        // The digest is taken from the JSON before packing, so the listed name changes with the
        // content and not with the way it is packed. The file on disk goes without the digest:
        // Library_en.bin is listed as Library_en-, the digest and .bin.
        list.response.files.push_back({document.locale, Base::Format("{0}-{1}.bin", name, Digest(text))});
    }
    WriteFile(output / "LibraryList.txt", Base::ToJson(list));
}

} // namespace Quillmont::Bake

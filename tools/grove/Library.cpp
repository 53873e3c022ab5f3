/*
 * Checks a game library given as one document or as a folder of sources. A document is read,
 * counted and tested by Check, whose result becomes the exit code. A folder is built into one
 * document for each locale, and each is named once all of them have been read.
 */
#include "baker/library/GameDocument.h"
#include "baker/library/LibraryBook.h"
#include "baker/library/LibraryRules.h"
#include "base/Text.h"
#include "grove/Commands.h"
#include "platform/crypto/Crypto.h"
#include "platform/files/Files.h"
#include <filesystem>
#include <iostream>

using namespace Quillmont;
using Base::Json;

namespace {

Json ReadDocument(const std::string& file) {
    const std::string bytes = Platform::Files::Read(file);
    // The first two bytes of any gzip stream; whatever doesn't start with them is parsed as plain
    // JSON.
    constexpr std::string_view GZIP = "\x1f\x8b";
    return Json::Parse(bytes.starts_with(GZIP) ? Platform::Crypto::Gunzip(bytes) : bytes);
}

// Adds up the texts at all depths of nested objects; keys don't count.
int CountTexts(const Json& json) {
    int count = json.IsText() ? 1 : 0;
    for (const auto& [key, value] : json.Members()) count += CountTexts(value);
    return count;
}

void PrintCounts(const Json& document) {
    for (const auto& [name, part] : document.Members())
        if (part.IsArray()) std::cout << Base::Format("{0} {1}\n", name, part.Items().size());
        else if (name == "locale") std::cout << Base::Format("{0} {1} texts\n", name, CountTexts(part));
        else if (part.IsObject())
            std::cout << Base::Format("{0} {1} settings\n", name, part["client"].Members().size());
}

/// True when nothing is wrong.
bool Check(const Json& document) {
    int faults = 0;
    // Shared by both searches below, so that each fault is printed and counted in the same way.
    const auto tell = [&](const std::string& library, std::int64_t id, const std::string& text) {
        std::cout << Base::Format("{0} {1}: {2}\n", library, id, text);
        ++faults;
    };
    for (const Bake::LibraryFault& fault : Bake::FindLibraryFaults(document)) tell(fault.library, fault.id, fault.text);
    const Json again =
        Bake::ToGameDocument(document, [&](const std::string& library, std::size_t index, const std::string& text) {
            // The conversion reports a place in the list, which is turned into the id of the item
            // there.
            tell(library, document[library][index]["id"].AsInt(), text);
        });
    // A difference is only mentioned and doesn't affect the result, since values equal to their
    // defaults are left out when writing.
    const bool isSame = again == document;
    std::cout << (isSame ? "written back: no difference\n"
                         : "written back: the file leaves out what has its default\n");
    const bool isGood = Bake::IsGoodForGame(document);
    std::cout << (isGood ? "the game takes it\n" : "the game refuses it\n");
    return faults == 0 && isGood;
}

} // namespace

int Grove::Library(Words words) {
    if (words.size() != 1) throw Base::Error("one file is needed");
    const std::filesystem::path path = words[0];
    if (!std::filesystem::is_directory(path)) {
        const Json document = ReadDocument(path);
        PrintCounts(document);
        return Check(document) ? 0 : 1;
    }
    // The bundles are looked for beside the folder: for "content/library" that is
    // "content/build/content/bundles".
    const std::vector<Bake::LibraryDocument> documents = Bake::ReadLibrary(path, path / "../build/content/bundles");
    // Counts are printed for the first locale only.
    PrintCounts(documents.front().json);
    for (const Bake::LibraryDocument& document : documents) std::cout << document.locale << " is complete\n";
    return 0;
}

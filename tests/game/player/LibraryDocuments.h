/*
 * Gives tests a complete library document from a few lines of JSON. DocumentText fills in the
 * libraries that a test does not name, LoadedLibraries parses the result and puts it into the
 * shared LibraryList until it is destroyed, and SMALL_STORY is a ready text to pass in. As the
 * list is shared by the whole program, two of these objects at once would get in each other's way.
 */
#pragma once
#include "game/player/library/LibrariesData.h"
#include "game/player/library/LibraryList.h"
#include <gtest/gtest.h>

namespace Quillmont::Game {

/// A document with every library, empty but for these.
inline std::string DocumentText(const std::string& libraries = "{}") {
    // The filter of the list serves as the template for the names. Its members become empty
    // arrays, except control and locale, which keep their form.
    Base::Json json = Base::Json::Parse(LibraryList::Instance().GetFilter());
    for (auto& [name, library] : json.Members())
        if (name != "control" && name != "locale") library = Base::Json::Array();
    const Base::Json given = Base::Json::Parse(libraries);
    // Replaces a library as a whole: a given control has to bring all the settings that the test
    // needs.
    for (const auto& [name, library] : given.Members()) json.Set(name, library);
    return json.Write();
}

/// Libraries as long as it stands. Items of earlier ones stay in memory, as in the game.
class LoadedLibraries {
public:
    explicit LoadedLibraries(const std::string& libraries = "{}") { Load(libraries); }
    // Runs before the documents are released, so the list is reset while they are still there.
    ~LoadedLibraries() { LibraryList::Reset(); }
    void Load(const std::string& libraries) {
        _documents.push_back(LibrariesData::TryParse(DocumentText(libraries)));
        // Loads from the stored pointer, so the document is already held when the list gets it.
        LibraryList::Instance().LoadData(*_documents.back());
    }

private:
    // Grows with each Load and is never cut, so an item found before a second Load can still be
    // used after it.
    std::vector<std::shared_ptr<LibrariesData>> _documents;
};

/// Two quests in one place, and what they need.
inline constexpr const char* SMALL_STORY = R"({"control":{"client":{"lives":{"max":5,"autoIncrementTime":1800},
        "locationsEnabled":true,"lastLevel":100,"lastChapter":1}},"currency":[{"id":1},{"id":2}],
        "quest":[{"id":1,"title":"Sweep","price":[{"id":1,"data":{"currency":[{"currencyID":1,"count":10}]}}]},
                 {"id":2,"title":"Paint","price":[{"id":1,"data":{"currency":[{"currencyID":1,"count":90}]}}]}],
        "questRange":[{"id":1,"type":"decorating","quests":[{"questId":1},{"questId":2,"requirements":[1]}]}],
        "questChapter":[{"id":1,"title":"Home","quest":[1],"location":1,"priority":1,"drop":1}],
        "questDrop":[{"id":1,"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":5}]}}]}],
        "boost":[{"id":1,"title":"Spinner"},{"id":2,"title":"Bees"},{"id":3,"title":"Fireworks"},
                 {"id":7,"title":"Turns","properties":[{"value":5,"field":"turns"}]}],
        "market":[{"id":3,"price":[{"id":1,"data":{"currency":[{"currencyID":2,"count":30}]}}],
                   "drop":[{"id":2,"data":{"boost":[{"boostID":3,"count":3}]}}]},
                  {"id":7,"adShowsPrice":1,"price":[{"id":1,"data":{"currency":[{"currencyID":2,"count":12}]}}],
                   "drop":[{"id":2,"data":{"boost":[{"boostID":7,"count":1}]}}]},
                  {"id":9,"price":[{"id":1,"data":{"currency":[{"currencyID":2,"count":30}]}}],
                   "drop":[{"id":2,"data":{"boost":[{"boostID":7,"count":1},{"boostID":3,"count":1}]}}]}],
        "levelHardness":[{"id":3,"currencyMultiplier":1},{"id":10,"currencyMultiplier":1},{"id":2,"currencyMultiplier":3},
            {"id":1,"currencyMultiplier":2,"drop":[{"id":1,"data":{"currency":[{"currencyID":1,"count":10}]}}]}],
        "level":[{"id":1,"order":1,"file":"level/main/001.json","hardness":3}]})";

} // namespace Quillmont::Game

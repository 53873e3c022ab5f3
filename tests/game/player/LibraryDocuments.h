#pragma once
#include "game/player/library/LibrariesData.h"
#include "game/player/library/LibraryList.h"
#include <gtest/gtest.h>

namespace Quillmont::Game {

/// A document with every library, empty but for these.
inline std::string DocumentText(const std::string& libraries = "{}") {
    Base::Json json = Base::Json::Parse(LibraryList::Instance().GetFilter());
    for (auto& [name, library] : json.Members())
        if (name != "control" && name != "locale") library = Base::Json::Array();
    const Base::Json given = Base::Json::Parse(libraries);
    for (const auto& [name, library] : given.Members()) json.Set(name, library);
    return json.Write();
}

/// Libraries as long as it stands. Items of earlier ones stay in memory, as in the game.
class LoadedLibraries {
public:
    explicit LoadedLibraries(const std::string& libraries = "{}") { Load(libraries); }
    ~LoadedLibraries() { LibraryList::Reset(); }
    void Load(const std::string& libraries) {
        _documents.push_back(LibrariesData::TryParse(DocumentText(libraries)));
        LibraryList::Instance().LoadData(*_documents.back());
    }

private:
    std::vector<std::shared_ptr<LibrariesData>> _documents;
};

} // namespace Quillmont::Game

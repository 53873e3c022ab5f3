#pragma once
#include "game/player/library/LibrariesData.h"
#include "game/player/library/LibraryList.h"
#include <initializer_list>

namespace Quillmont::Game {

/// All libraries, empty but for what stands here: a name, and what it holds in JSON.
inline std::shared_ptr<LibrariesData>
MakeEmptyLibrary(std::initializer_list<std::pair<const char*, const char*>> contents = {}) {
    Base::Json document = Base::Json::Parse(LibraryList::Instance().GetFilter());
    for (auto& [name, library] : document.Members())
        if (name != "control" && name != "locale") library = Base::Json::Array();
    for (const auto& [name, library] : contents) document.Set(name, Base::Json::Parse(library));
    auto made = LibrariesData::TryParse(document.Write());
    if (!made) throw Base::Error("the library cannot be read");
    return made;
}

} // namespace Quillmont::Game

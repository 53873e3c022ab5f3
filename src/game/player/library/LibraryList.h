#pragma once
#include "core/library/Library.h"

namespace Quillmont::Game {

/// All libraries. They exist from the first `Instance()` on; each is then found by `LevelLibrary::Get()` and so on.
class LibraryList final : public Core::BaseInstanceLibraryList<LibraryList> {
protected:
    Libraries CreateLibraries() override;
};

} // namespace Quillmont::Game

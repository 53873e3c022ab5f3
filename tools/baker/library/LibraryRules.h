#pragma once
#include "base/Json.h"

namespace Quillmont::Bake {

/// What is wrong with a record of a whole document.
struct LibraryFault {
    std::string library;
    int id;
    std::string text;
};

/// Looks through a document for what the game could not play: records that are missing or stand there twice, quests
/// that can never be done, levels out of order, prizes that nobody can win.
std::vector<LibraryFault> FindLibraryFaults(const Base::Json& document);

} // namespace Quillmont::Bake

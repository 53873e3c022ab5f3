#pragma once
#include "baker/library/Records.h"
#include "baker/library/Texts.h"

namespace Quillmont::Bake {

/// The whole game data library of one language.
struct LibraryDocument {
    std::string locale;
    Base::Json json;
};

/// Puts the sources in `content`/library together: the records, and their texts from one folder for each language.
/// Throws with everything that is wrong, each with file and place.
std::vector<LibraryDocument> ReadLibrary(const std::filesystem::path& content, const std::filesystem::path& bundles);

/// Writes "Library_<locale>.bin" for every language and "LibraryList.txt", which the game reads first.
void WriteLibrary(const std::vector<LibraryDocument>& documents, const std::filesystem::path& output);

} // namespace Quillmont::Bake

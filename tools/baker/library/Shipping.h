#pragma once
#include "baker/library/LibraryBook.h"
#include <set>

namespace Quillmont::Bake {

/// Bundles that only chapters after the first `chapterCount` need are left to the server, but for those in `also`: the
/// documents say so.
void LeaveLaterChapters(std::vector<LibraryDocument>& documents, int chapterCount, const std::set<std::string>& also);

/// Puts what comes with the game into `output` itself, where the game looks for it: each bundle under the name by which
/// it is shipped, and the lists of bundles and films. Answers how many bytes a player has to install.
std::uintmax_t ShipBundles(const LibraryDocument& document, const std::filesystem::path& output);

} // namespace Quillmont::Bake

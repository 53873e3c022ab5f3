#pragma once
#include "baker/library/LibraryRules.h"

namespace Quillmont::Bake {

/// Players read how likely rare prizes of a lucky dip are. Looks for those whose weights say something else than the
/// texts of the document.
std::vector<LibraryFault> FindChanceFaults(const Base::Json& document);

} // namespace Quillmont::Bake

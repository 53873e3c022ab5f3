#pragma once
#include "baker/library/LibraryRules.h"
#include <filesystem>

namespace Quillmont::Bake {

/// Looks through the lessons for what could never be played: moments and targets that the game does not know, steps
/// that go round in a circle or follow none, and levels that teach something else than their lesson speaks of. `levels`
/// is the folder of the level files.
std::vector<LibraryFault> FindLessonFaults(const Base::Json& document, const std::filesystem::path& levels);

} // namespace Quillmont::Bake

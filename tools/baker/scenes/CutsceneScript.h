#pragma once
#include "baker/Tray.h"
#include "base/Json.h"
#include "platform/assets/Bundle.h"
#include <filesystem>
#include <vector>

namespace Quillmont::Bake {

/// Turns the script of a cutscene, as docs/story.md describes it, into the text of a timeline: its tracks, and the
/// paths by which they find their objects. Throws with the row for everything that is wrong with it.
Base::Json WriteTimeline(const Base::Json& script);

/// Those of all files of a folder.
void PutCutscenes(Tray& tray, const std::filesystem::path& recipes);

/// What a cutscene names and its place does not have, each with the cutscene's name.
std::vector<std::string> FindMissing(const std::filesystem::path& recipes,
                                     const std::vector<std::shared_ptr<Platform::Bundle>>& bundles);

} // namespace Quillmont::Bake

#pragma once
#include "baker/Tray.h"

namespace Quillmont::Bake {

/// Templates, clips, animators, materials and data, as the text that the game reads.
void PutDocuments(Tray& tray, const std::vector<std::filesystem::path>& folders);

} // namespace Quillmont::Bake

#pragma once
#include "baker/sounds/Wave.h"
#include <filesystem>
#include <map>

namespace Quillmont::Bake {

/// Draws each sound as waves and as a spectrogram (an octave is 40 high), with its length, loudness and peak.
void WriteSoundSheets(const std::filesystem::path& folder, const std::map<std::string, Wave>& sounds);

} // namespace Quillmont::Bake

#pragma once
#include "platform/audio/Mixer.h"
#include <string>

namespace Quillmont::Platform::Decoder {

/// In seconds; throws when the bytes are no sound file.
float MeasureLength(const std::string& bytes);
std::shared_ptr<const AudioData> Decode(const std::string& bytes);

} // namespace Quillmont::Platform::Decoder

#pragma once
#include "platform/audio/AudioSource.h"

namespace Quillmont::Platform {

/// The sources that play something, and how far they are.
class AudioRunner {
public:
    static std::vector<Ref<AudioSource>>& Playing();
    static void Advance(double seconds);
    /// What the source plays goes on from there.
    static void MoveTo(AudioSource& source, float playbackTime);
};

} // namespace Quillmont::Platform

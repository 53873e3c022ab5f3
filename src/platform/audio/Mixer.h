#pragma once
#include <cstdint>
#include <memory>
#include <vector>

namespace Quillmont::Platform {

/// Decoded samples, kept by the sound card while the buffer lives.
struct AudioData {
    int rate = 0, channels = 0;
    std::vector<std::int16_t> samples;
    mutable std::uint32_t buffer = 0;

    AudioData() = default;
    AudioData(const AudioData&) = delete;
    AudioData& operator=(const AudioData&) = delete;
    ~AudioData();
};

/// A sound that can be heard; 0 is none.
struct Voice {
    std::uint32_t id = 0;
    explicit operator bool() const { return id != 0; }
};

/// The listener and its voices. Closed, or without a sound card, it is silent, and all calls do nothing.
class Mixer {
public:
    static void Open();
    static bool IsOpen();

    struct Settings {
        float volume = 1, pitch = 1;
        bool loops = false;
    };
    /// None when all voices are taken.
    static Voice Start(std::shared_ptr<const AudioData> data, const Settings& settings, double from);
    static void Change(Voice voice, const Settings& settings);
    static void SetPaused(Voice voice, bool paused);
    static void Stop(Voice voice);
};

} // namespace Quillmont::Platform

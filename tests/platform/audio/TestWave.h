/*
 * Builds a small uncompressed sound file in memory, so that tests need no files.
 */
#pragma once
#include <cstdint>
#include <string>

namespace Quillmont::Platform {

/// A WAV file of one channel that rises and falls.
inline std::string MakeWave(float seconds, int rate = 8000) {
    const auto frames = static_cast<std::uint32_t>(seconds * static_cast<float>(rate));
    std::string bytes;
    const auto add = [&bytes](std::uint32_t value, int size) {
        // Lowest byte first, as WAV demands.
        for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> 8 * i & 0xff);
    };
    bytes += "RIFF", add(36 + 2 * frames, 4), bytes += "WAVEfmt ", add(16, 4), add(1, 2), add(1, 2);
    add(static_cast<std::uint32_t>(rate), 4), add(static_cast<std::uint32_t>(2 * rate), 4), add(2, 2), add(16, 2);
    bytes += "data", add(2 * frames, 4);
    // Climbs from 0 to 29700, which fits 16 signed bits, then drops back to 0 every 100 samples.
    for (std::uint32_t i = 0; i < frames; ++i) add(i % 100 * 300, 2);
    return bytes;
}

} // namespace Quillmont::Platform

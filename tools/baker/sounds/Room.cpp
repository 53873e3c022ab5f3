/*
 * Adds echoes to a wave in place, keeping its length, so a tail beyond the end is lost. Each
 * sample is read from the lines, dulled, weakened, mixed and written back.
 */
#include "baker/sounds/Room.h"
#include <array>
#include <cmath>

namespace Quillmont::Bake {

namespace {

constexpr std::size_t LINES = 8;
constexpr std::array<int, LINES> LENGTHS = {1499, 1789, 2083, 2399,
                                            2749, 3089, 3469, 3907}; ///< primes, so that echoes never meet

} // namespace

/// Eight delay lines that feed each other through a mirror: each echo comes back in all of them, ever denser.
void AddRoom(Wave& wave, double amount, double seconds) {
    if (amount <= 0) return;
    std::array<std::vector<float>, LINES> lines;
    std::array<std::size_t, LINES> at{};
    std::array<float, LINES> dull{}, keep{};
    for (std::size_t i = 0; i < LINES; ++i) {
        lines[i].resize(static_cast<std::size_t>(LENGTHS[i]));
        // A longer line loses more on each trip, so that all of them are 60 dB down after the same
        // seconds.
        keep[i] = static_cast<float>(std::exp(-6.9 * LENGTHS[i] / (seconds * SAMPLE_RATE)));
    }
    const auto gain = static_cast<float>(amount);
    for (std::size_t sample = 0; sample < wave.Length(); ++sample) {
        std::array<float, LINES> out{};
        float sum = 0;
        for (std::size_t i = 0; i < LINES; ++i) {
            // Each trip smooths the sound, so high tones die sooner.
            dull[i] += 0.55f * (lines[i][at[i]] - dull[i]);
            sum += out[i] = dull[i] * keep[i];
        }
        // Taking a quarter of the sum from each line preserves their total energy; only dull and
        // keep let the echo fade.
        const float mirror = sum * 2 / static_cast<float>(LINES);
        const float in[2] = {wave.left[sample], wave.right[sample]};
        float heard[2] = {0, 0};
        for (std::size_t i = 0; i < LINES; ++i) {
            heard[i % 2] += (i % 4 < 2 ? 1 : -1) * out[i];
            lines[i][at[i]] = out[i] - mirror + in[i % 2] * 0.5f;
            at[i] = (at[i] + 1) % lines[i].size();
        }
        wave.left[sample] += heard[0] * gain;
        wave.right[sample] += heard[1] * gain;
    }
}

} // namespace Quillmont::Bake

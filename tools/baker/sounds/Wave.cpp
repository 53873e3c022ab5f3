/*
 * Scales waves, converts decibels, measures loudness and encodes FLAC. Measure weights both
 * channels, gathers their power in overlapping blocks and derives from these an overall and a
 * loudest value; the peak comes from the unweighted samples. EncodeFlac lets libsndfile write into
 * a string through a set of callbacks that share one Memory.
 */
#include "baker/sounds/Wave.h"
#include "base/Error.h"
#include <algorithm>
#include <cmath>
#include <cstring>
#include <sndfile.h>

namespace Quillmont::Bake {

void Wave::Multiply(float gain) {
    for (std::vector<float>* channel : {&left, &right})
        for (float& sample : *channel) sample *= gain;
}

double FromDecibels(double decibels) { return std::pow(10, decibels / 20); }
// The floor keeps the logarithm from zero: silence gives -120 dB.
double ToDecibels(double factor) { return 20 * std::log10(std::max(factor, 1e-6)); }

namespace {

/// The two filters of the standard, for 48 kHz: the head's shadow, then less bass.
std::vector<double> Weighted(const std::vector<float>& channel) {
    constexpr double STAGES[2][5] = {
        {1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585},
        {1, -2, 1, -1.99004745483398, 0.99007225036621}};
    std::vector<double> samples(channel.begin(), channel.end());
    for (const auto& [b0, b1, b2, a1, a2] : STAGES) {
        // Each stage starts from rest and overwrites the samples, so the second filters what the
        // first has made.
        double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        for (double& sample : samples) {
            const double y = b0 * sample + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            x2 = x1;
            x1 = sample;
            y2 = y1;
            y1 = y;
            sample = y;
        }
    }
    return samples;
}

// The floor makes silence about -90.7, a number that can still be compared.
double ToLoudness(double power) { return -0.691 + 10 * std::log10(std::max(power, 1e-9)); }

// Averages powers, not decibels. If no block passes, the 0 returned becomes the lowest loudness.
double MeanAbove(const std::vector<double>& blocks, double floor) {
    double sum = 0;
    int count = 0;
    for (const double power : blocks)
        if (ToLoudness(power) > floor) sum += power, ++count;
    return count ? sum / count : 0;
}

/// Four times finer, by a short windowed sinc: the wave between two samples may rise above both.
double PeakOf(const std::vector<float>& channel) {
    double peak = 0;
    for (std::size_t i = 0; i < channel.size(); ++i) {
        peak = std::max<double>(peak, std::abs(channel[i]));
        // Saves time: around quiet samples nothing finer is computed.
        if (std::abs(channel[i]) < 0.25) continue;
        for (int part = 1; part < 4; ++part) {
            double sum = 0;
            for (int tap = -7; tap <= 8; ++tap) {
                const auto at = static_cast<std::ptrdiff_t>(i) + tap;
                if (at < 0 || at >= static_cast<std::ptrdiff_t>(channel.size())) continue;
                // As part is never 0, x is never 0 and the division holds. It reaches 7.75 at
                // most, inside the window's half width of 9.
                const double x = tap - part / 4.0, angle = 3.14159265358979 * x;
                sum +=
                    channel[static_cast<std::size_t>(at)] * std::sin(angle) / angle * (0.5 + 0.5 * std::cos(angle / 9));
            }
            peak = std::max(peak, std::abs(sum));
        }
    }
    return peak;
}

} // namespace

Loudness Measure(const Wave& wave) {
    const std::vector<double> left = Weighted(wave.left), right = Weighted(wave.right);
    // Blocks of 0.4 s, each starting 0.1 s after the last.
    constexpr std::size_t BLOCK = SAMPLE_RATE * 4 / 10, STEP = BLOCK / 4;
    std::vector<double> blocks;
    // The first block is taken even if the sound is shorter, so blocks is never empty. It is still
    // divided by the full BLOCK, so a very short sound counts as quieter.
    for (std::size_t from = 0; from == 0 || from + BLOCK <= left.size(); from += STEP) {
        double sum = 0;
        for (std::size_t i = from; i < std::min(left.size(), from + BLOCK); ++i)
            sum += left[i] * left[i] + right[i] * right[i];
        blocks.push_back(sum / BLOCK);
    }
    Loudness loudness;
    // Two gates: blocks under -70 are dropped first, then those more than 10 below the mean of the
    // rest, so pauses don't pull the result down.
    loudness.whole = ToLoudness(MeanAbove(blocks, ToLoudness(MeanAbove(blocks, -70)) - 10));
    loudness.loudest = ToLoudness(*std::max_element(blocks.begin(), blocks.end()));
    loudness.peak = ToDecibels(std::max(PeakOf(wave.left), PeakOf(wave.right)));
    return loudness;
}

namespace {

/// What libsndfile writes into instead of a file.
struct Memory {
    std::string bytes;
    std::size_t at = 0;
};

SF_VIRTUAL_IO MemoryAccess() {
    SF_VIRTUAL_IO io{};
    // These lambdas capture nothing, as they must become plain C function pointers; the state
    // comes in through user.
    io.get_filelen = [](void* user) { return static_cast<sf_count_t>(static_cast<Memory*>(user)->bytes.size()); };
    io.seek = [](sf_count_t offset, int whence, void* user) {
        auto& memory = *static_cast<Memory*>(user);
        const auto base =
            whence == SEEK_SET ? 0 : static_cast<sf_count_t>(whence == SEEK_CUR ? memory.at : memory.bytes.size());
        memory.at = static_cast<std::size_t>(base + offset);
        return static_cast<sf_count_t>(memory.at);
    };
    io.read = [](void* to, sf_count_t count, void* user) {
        auto& memory = *static_cast<Memory*>(user);
        const std::size_t size = std::min(static_cast<std::size_t>(count), memory.bytes.size() - memory.at);
        std::memcpy(to, memory.bytes.data() + memory.at, size);
        memory.at += size;
        return static_cast<sf_count_t>(size);
    };
    io.write = [](const void* from, sf_count_t count, void* user) {
        auto& memory = *static_cast<Memory*>(user);
        const auto size = static_cast<std::size_t>(count);
        // Grows only when a write passes the end, so the encoder can go back and fill in its
        // header without losing what follows.
        if (memory.bytes.size() < memory.at + size) memory.bytes.resize(memory.at + size);
        std::memcpy(memory.bytes.data() + memory.at, from, size);
        memory.at += size;
        return count;
    };
    io.tell = [](void* user) { return static_cast<sf_count_t>(static_cast<Memory*>(user)->at); };
    return io;
}

} // namespace

std::string EncodeFlac(const Wave& wave) {
    // Equal channels are stored once, which halves the samples to encode.
    const bool isMono = wave.left == wave.right;
    SF_INFO info{};
    info.samplerate = SAMPLE_RATE;
    info.channels = isMono ? 1 : 2;
    info.format = SF_FORMAT_FLAC | SF_FORMAT_PCM_16;
    Memory memory;
    SF_VIRTUAL_IO io = MemoryAccess();
    SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &memory);
    if (!file) throw Base::Error(std::string("cannot encode a sound: ") + sf_strerror(nullptr));
    std::vector<short> samples;
    samples.reserve(wave.Length() * 2);
    const auto sample = [](float value) {
        // Clamped first, as a value beyond 1 would not fit into a short.
        return static_cast<short>(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767));
    };
    for (std::size_t i = 0; i < wave.Length(); ++i) {
        samples.push_back(sample(wave.left[i]));
        if (!isMono) samples.push_back(sample(wave.right[i]));
    }
    // Counts frames, not single samples: a stereo frame is one left and one right value in turn.
    const sf_count_t written = sf_writef_short(file, samples.data(), static_cast<sf_count_t>(wave.Length()));
    // Closing writes out what the encoder still holds, so bytes is complete only after it. It
    // comes before the check so that the file is closed on failure too.
    sf_close(file);
    if (written != static_cast<sf_count_t>(wave.Length())) throw Base::Error("a sound was not encoded whole");
    return memory.bytes;
}

} // namespace Quillmont::Bake

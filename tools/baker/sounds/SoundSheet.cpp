/*
 * Draws each sound as a picture, waveform above and spectrogram below, and gathers them with
 * captions on one sheet. Pictures are made in parallel, one job for each sound. For each column
 * DrawSound takes a stretch of samples for the waveform and a window around its start for
 * Transform, whose strengths Heat turns into colours. Only the left channel is drawn, while the
 * loudness in the caption is measured on both.
 */
#include "baker/sounds/SoundSheet.h"
#include "Parallel.h"
#include "baker/pictures/Sheets.h"
#include "base/Text.h"
#include <algorithm>
#include <cmath>
#include <complex>

namespace Quillmont::Bake {

namespace {

constexpr int WINDOW = 4096, WAVE_HEIGHT = 40, OCTAVE = 24, OCTAVES = 9;

// A Fourier transform in place; the size must be a power of two, as WINDOW is.
void Transform(std::vector<std::complex<float>>& values) {
    const std::size_t size = values.size();
    // Puts the values in the order of their mirrored bits: of 8, places 1 and 4 change. The test i
    // < j swaps each pair once, not back again.
    for (std::size_t i = 1, j = 0; i < size; ++i) {
        std::size_t bit = size >> 1;
        for (; j & bit; bit >>= 1) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(values[i], values[j]);
    }
    // Joins halves into ever wider transforms, from pairs up to the whole.
    for (std::size_t width = 2; width <= size; width *= 2) {
        const std::complex<float> turn = std::polar(1.0f, -6.2831853f / static_cast<float>(width));
        for (std::size_t from = 0; from < size; from += width) {
            std::complex<float> factor = 1;
            for (std::size_t i = 0; i < width / 2; ++i) {
                const std::complex<float> even = values[from + i], odd = values[from + i + width / 2] * factor;
                values[from + i] = even + odd;
                values[from + i + width / 2] = even - odd;
                factor *= turn;
            }
        }
    }
}

std::uint32_t Heat(double level) {
    // From -84 dB, the coldest, to -12 dB, the hottest; -48 dB gives 0.5.
    const double heat = std::clamp((level + 84) / 72, 0.0, 1.0);
    const auto part = [](double value) {
        return static_cast<std::uint32_t>(std::lround(std::clamp(value, 0.0, 1.0) * 255));
    };
    return 0xff000000 | part(heat * 2.2 - 0.2) << 16 | part(heat * heat * 1.15 - 0.08) << 8 |
           part(0.22 + std::sin(heat * 3.6) * 0.5);
}

Picture DrawSound(const Wave& wave) {
    // 130 columns a second: 2 s are 260 wide, while anything beyond about 5 s is squeezed into
    // 660.
    const int width = std::clamp(static_cast<int>(wave.Seconds() * 130), 60, 660);
    Picture picture(width, WAVE_HEIGHT + OCTAVE * OCTAVES);
    for (std::uint32_t& pixel : picture.Pixels()) pixel = 0xff1c1230;
    for (int x = 0; x < width; ++x) {
        const std::size_t from = wave.Length() * static_cast<std::size_t>(x) / static_cast<std::size_t>(width);
        const std::size_t to =
            std::max(from + 1, wave.Length() * static_cast<std::size_t>(x + 1) / static_cast<std::size_t>(width));
        float low = 0, high = 0;
        for (std::size_t i = from; i < std::min(to, wave.Length()); ++i) {
            low = std::min(low, wave.left[i]);
            high = std::max(high, wave.left[i]);
        }
        for (int y = 0; y < WAVE_HEIGHT; ++y) {
            const float level = 1 - 2 * (static_cast<float>(y) + 0.5f) / WAVE_HEIGHT;
            // Rows lie 0.05 apart, so the margin of 0.03 makes even silence show as a thin line.
            if (level >= low - 0.03f && level <= high + 0.03f) picture.Row(y)[x] = 0xffffd76a;
        }

        std::vector<std::complex<float>> values(WINDOW);
        for (int i = 0; i < WINDOW; ++i) {
            const auto at = static_cast<std::ptrdiff_t>(from) + i - WINDOW / 2;
            // Places before the start or after the end stay zero.
            if (at < 0 || at >= static_cast<std::ptrdiff_t>(wave.Length())) continue;
            values[static_cast<std::size_t>(i)] = wave.left[static_cast<std::size_t>(at)] *
                                                  (0.5f - 0.5f * std::cos(6.2831853f * static_cast<float>(i) / WINDOW));
        }
        Transform(values);
        for (int y = 0; y < OCTAVE * OCTAVES; ++y) {
            // One row is a 24th of an octave; the bottom one is 32.7 Hz, the top one about 16.3
            // kHz.
            const double frequency = 32.7 * std::exp2((OCTAVE * OCTAVES - 1 - y) / static_cast<double>(OCTAVE));
            const auto bin =
                static_cast<std::size_t>(std::clamp(frequency * WINDOW / SAMPLE_RATE, 1.0, WINDOW / 2.0 - 1));
            // The window halves a tone and the transform splits it in two, so a full sine reaches
            // WINDOW / 4; the factor brings it back to 0 dB.
            picture.Row(WAVE_HEIGHT + y)[x] = Heat(ToDecibels(std::abs(values[bin]) * 4 / WINDOW));
        }
    }
    return picture;
}

} // namespace

void WriteSoundSheets(const std::filesystem::path& folder, const std::map<std::string, Wave>& sounds) {
    // A map has no index, so the jobs find their sound through pointers, which hold as long as the
    // map is unchanged.
    std::vector<const std::pair<const std::string, Wave>*> all;
    for (const auto& sound : sounds) all.push_back(&sound);
    std::vector<std::pair<Picture, std::string>> items(all.size());
    // Each job writes only its own place in items, which has its full size beforehand, so no lock
    // is needed.
    Parallel(all.size(), [&](std::size_t i) {
        const auto& [name, wave] = *all[i];
        // Sounds over 8 s show their overall loudness, shorter ones that of their loudest moment.
        const Loudness loudness = Measure(wave);
        items[i] = {DrawSound(wave),
                    Base::Format("{0} {1:0.00}s {2:0.0} LUFS, peak {3:0.0}", name, wave.Seconds(),
                                 wave.Seconds() > 8 ? loudness.whole : loudness.loudest, loudness.peak)};
    });
    WriteSheet(folder / "sounds", std::move(items));
}

} // namespace Quillmont::Bake

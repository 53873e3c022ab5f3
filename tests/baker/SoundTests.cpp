/*
 * Checks sounds by measuring them: the pitch of notes and strings, the loudness of known tones,
 * and the ends of whole recipes. Sine makes waves whose level is known beforehand, and PitchOfWave
 * finds a pitch without relying on the synth. The recipe tests go through PlayRecipe and look at
 * the finished wave.
 */
#include "baker/sounds/Instrument.h"
#include "baker/sounds/Synth.h"
#include "base/Error.h"
#include <cmath>
#include <gtest/gtest.h>

namespace Quillmont::Bake {

using Base::Json;

namespace {

Wave Sine(double frequency, double level, double seconds) {
    Wave wave(static_cast<std::size_t>(seconds * SAMPLE_RATE));
    for (std::size_t i = 0; i < wave.Length(); ++i)
        wave.left[i] = wave.right[i] = static_cast<float>(
            FromDecibels(level) * std::sin(6.283185307 * frequency * static_cast<double>(i) / SAMPLE_RATE));
    return wave;
}

/// The lag at which a wave is most like itself.
double PitchOfWave(const std::vector<float>& samples, double about) {
    // Tries lags within 6 percent of the expected one, a tenth of a sample apart, so an octave
    // cannot be mistaken for the note. A lag of 100.3 mixes 0.7 of sample 100 with 0.3 of sample
    // 101. The window leaves out the first 4000 samples and reads past 12000 by up to the longest
    // lag, so the wave must be longer than that. Without any positive sum the result is 0.
    double best = 0, found = 0;
    for (double lag = SAMPLE_RATE / about * 0.94; lag < SAMPLE_RATE / about * 1.06; lag += 0.1) {
        const auto whole = static_cast<std::size_t>(lag);
        const double part = lag - static_cast<double>(whole);
        double sum = 0;
        for (std::size_t i = 4000; i < 12000; ++i)
            sum += samples[i] * (samples[i + whole] * (1 - part) + samples[i + whole + 1] * part);
        if (sum > best) best = sum, found = SAMPLE_RATE / lag;
    }
    return found;
}

} // namespace

TEST(SoundTests, NotesHaveTheirPitch) {
    // A name is a letter, perhaps a sharp or flat, and an octave; a bare number is taken as the
    // frequency itself.
    const std::pair<const char*, double> notes[] = {
        {"A4", 440}, {"C4", 261.626}, {"F#5", 739.989}, {"Bb3", 233.082}, {"900", 900}};
    for (const auto& [name, pitch] : notes) EXPECT_NEAR(PitchOf(name), pitch, 0.01) << name;
    for (const char* wrong : {"", "H4", "C", "C#", "C44"}) EXPECT_THROW(PitchOf(wrong), Base::Error) << wrong;
}

TEST(SoundTests, StringsAreInTune) {
    const Instrument string = Instrument::Read(Json::Parse(R"({"source": "string", "bright": 0.3, "decay": 3})"));
    for (const char* name : {"C3", "A3", "E4", "C5", "G5"}) {
        Wave wave(SAMPLE_RATE / 2);
        string.Play({.pitch = PitchOf(name), .length = 1}, 0, wave);
        // A ratio off by 0.004 is about 7 cents, a small part of a semitone.
        EXPECT_NEAR(PitchOfWave(wave.left, PitchOf(name)) / PitchOf(name), 1, 0.004) << name;
    }
}

TEST(SoundTests, LoudnessFollowsTheStandard) {
    // The mean power of a sine lies 3 dB below its peak, and two equal channels together make up
    // for those 3 dB, so loudness and peak both come out near -20.
    EXPECT_NEAR(Measure(Sine(997, -20, 3)).whole, -20, 0.1);
    EXPECT_NEAR(Measure(Sine(997, -20, 3)).peak, -20, 0.1);
    EXPECT_LT(Measure(Sine(40, -20, 3)).whole, -22); // deep tones count less
    // Half of this wave is silent. A plain mean over six seconds would fall by 3 dB to about -23,
    // so the result shows that the pause is left out of the measure.
    Wave withPause = Sine(997, -20, 6);
    std::fill(withPause.left.begin() + 3 * SAMPLE_RATE, withPause.left.end(), 0.0f);
    std::fill(withPause.right.begin() + 3 * SAMPLE_RATE, withPause.right.end(), 0.0f);
    EXPECT_NEAR(Measure(withPause).whole, -20, 0.4);
}

TEST(SoundTests, ShortSoundsAreLevelledAndEndInSilence) {
    const Wave wave = PlayRecipe(Json::Parse(
        R"({"loudness": -20, "seconds": 1, "layers": [{"play": {"decay": 3}, "notes": "C5+E5", "gain": 14}]})"));
    // The loudness asked for decides the final level, so the layer's gain of 14 must not show in
    // it.
    EXPECT_NEAR(Measure(wave).loudest, -20, 0.3);
    EXPECT_LT(std::abs(wave.left.front()), 0.001);
    EXPECT_LT(std::abs(wave.left.back()), 0.001);
    EXPECT_EQ(wave.left, wave.right);
}

TEST(SoundTests, MusicLoopsWithoutAClick) {
    const Wave wave = PlayRecipe(Json::Parse(R"({"tempo": 120, "beats": 8, "loudness": -20, "room": 0.3, "layers": [
        {"play": {"saw": 5, "sustain": 0.8, "attack": 0.1, "release": 0.4}, "notes": "C4 E4", "step": 4, "length": 1}, {"play": {"source": "string"}, "notes": "G3", "step": 1, "repeat": 1}]})"));
    // Eight beats at 120 a minute last four seconds. The length has to be exact, with no tail
    // added, or the loop would lose its beat.
    EXPECT_EQ(wave.Length(), static_cast<std::size_t>(4 * SAMPLE_RATE));
    float steepest = 0;
    for (std::size_t i = 1; i < wave.Length(); ++i)
        steepest = std::max(steepest, std::abs(wave.left[i] - wave.left[i - 1]));
    // When the loop starts again, the last sample is followed by the first. That jump must stay
    // below half of the steepest step inside the wave.
    EXPECT_LT(std::abs(wave.left.front() - wave.left.back()), steepest * 0.5f);
    // Three samples are added up, as a single one could happen to lie near a zero crossing.
    EXPECT_GT(std::abs(wave.left[10]) + std::abs(wave.left[60]) + std::abs(wave.left[110]),
              0.001f); // its end rings on in its beginning
    EXPECT_EQ(EncodeFlac(wave), EncodeFlac(wave));
}

} // namespace Quillmont::Bake

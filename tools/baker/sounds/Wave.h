#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace Quillmont::Bake {

constexpr int SAMPLE_RATE = 48000;

/// Two channels of sound; a mono one is the same on both.
struct Wave {
    std::vector<float> left, right;

    explicit Wave(std::size_t length = 0) : left(length), right(length) {}
    std::size_t Length() const { return left.size(); }
    double Seconds() const { return static_cast<double>(Length()) / SAMPLE_RATE; }
    void Multiply(float gain);
};

double FromDecibels(double decibels);
double ToDecibels(double factor);

/// As people hear it (ITU-R BS.1770), in LUFS.
struct Loudness {
    double whole = -70;   ///< over the whole length, silence left out
    double loudest = -70; ///< of any 0.4 seconds
    double peak = -120;   ///< between the samples too, in dB
};
Loudness Measure(const Wave& wave);

/// Lossless, 16 bits; mono when both channels are equal.
std::string EncodeFlac(const Wave& wave);

} // namespace Quillmont::Bake

/*
 * Draws 64-bit numbers by moving one state on, and cuts them down to floats and ranges; a
 * generator made without a seed takes it from the shared one.
 */
#include "base/Random.h"
#include <random>

namespace Quillmont::Base {

Random::Random() : _state(Shared().Next()) {}

Random& Random::Shared() {
    // Needs the constructor with a seed: the one without would call Shared() again while `random`
    // is still being made.
    static Random random = [] {
        std::random_device device;
        return Random((std::uint64_t{device()} << 32) ^ device());
    }();
    return random;
}

/// SplitMix64: one addition and three mixes, passes the usual test batteries.
std::uint64_t Random::Next() {
    std::uint64_t mixed = _state += 0x9E3779B97F4A7C15u;
    mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
    return mixed ^ (mixed >> 31);
}

float Random::Value() { return static_cast<float>(Next() >> 40) * 0x1p-24f; }

float Random::Range(float from, float to) {
    // The largest 24-bit draw, so that this draw gives `to` itself.
    constexpr double STEPS = (1 << 24) - 1;
    return static_cast<float>(from + (static_cast<double>(to) - from) * static_cast<double>(Next() >> 40) / STEPS);
}

int Random::Range(int from, int to) {
    // Also keeps the remainder below from dividing by zero.
    if (to <= from) return from;
    return static_cast<int>(from +
                            static_cast<std::int64_t>(Next() % static_cast<std::uint64_t>(std::int64_t{to} - from)));
}

} // namespace Quillmont::Base

#pragma once
#include "engine/core/M3Exception.h"
#include <bit>
#include <cstdint>
#include <utility>
#include <vector>

namespace Quillmont::Match3Core {

/// The only source of chance in a round. Replays depend on every draw: an operation makes the draws it names even
/// when the outcome is certain.
class M3Randomizer {
public:
    void SetSeed(int seed) {
        if (seed < 0) throw M3Exception("Quillmont::Match3Core::M3Randomizer", "seed can not be negative");
        _currentSeed = seed;
    }

    /// In [0, 1).
    float GetValue() {
        // The rest of a division by 2^31 - 1, without dividing.
        constexpr std::int64_t MODULUS = 0x7FFFFFFF;
        const std::int64_t product = _currentSeed * 16807;
        _currentSeed = (product & MODULUS) + (product >> 31);
        if (_currentSeed >= MODULUS) _currentSeed -= MODULUS;
        const float value = static_cast<float>(_currentSeed) * 0x1p-31f;
        return value < 1.0f ? value : std::bit_cast<float>(0x3F7FFFEF);
    }
    float GetFloat(float minValue, float maxValue) { return (maxValue - minValue) * GetValue() + minValue; }
    /// In 0 .. variantCount - 1.
    int GetInt(int variantCount) { return static_cast<int>(GetValue() * static_cast<float>(variantCount)); }
    /// Both ends included.
    int GetInt(int minValue, int maxValue) { return minValue + GetInt(maxValue - minValue + 1); }
    bool GetBool(float trueProbability = 0.5f) { return GetValue() < trueProbability; }

    template<class T>
    T ChooseOneOf(T variant1, T variant2, float variant1Probability = 0.5f) {
        return GetBool(variant1Probability) ? variant1 : variant2;
    }
    /// The list must not be empty.
    template<class List>
    auto& ChooseFromList(List& list) {
        return ChooseFromListRange(list, static_cast<int>(std::size(list)));
    }
    template<class List>
    auto& ChooseFromListRange(List& list, int rangeSize) {
        const auto index = static_cast<std::size_t>(GetInt(rangeSize));
        if (index >= std::size(list)) throw Base::Error("index out of range");
        return list[index];
    }

    /// One draw less than there are elements.
    template<class List>
    void ShuffleList(List& list) {
        ShuffleListRange(list, static_cast<int>(std::size(list)));
    }
    template<class List>
    void ShuffleListRange(List& list, int rangeSize) {
        for (int i = rangeSize; i > 1;) {
            const int j = GetInt(i);
            --i;
            if (j != i) std::swap(list[static_cast<std::size_t>(i)], list[static_cast<std::size_t>(j)]);
        }
    }

    template<class Record>
    void SaveState(Record& record) const {
        record.randomizerSeed = _currentSeed;
    }
    template<class Record>
    void LoadState(const Record& record) {
        _currentSeed = record.randomizerSeed;
    }
    std::int64_t CurrentSeed() const { return _currentSeed; }

private:
    std::int64_t _currentSeed = 0;
};

} // namespace Quillmont::Match3Core

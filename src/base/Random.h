#pragma once
#include <cstdint>
#include <utility>
#include <vector>

namespace Quillmont::Base {

/// The general generator, for all that no replay depends on. Rounds of the match-3 engine have their own.
class Random {
public:
    /// Seeded from the system.
    Random();
    explicit Random(std::uint64_t seed) : _state(seed) {}

    /// The one that the game shares on its main thread.
    static Random& Shared();

    std::uint64_t Next();
    /// In [0, 1).
    float Value();
    /// In [from, to].
    float Range(float from, float to);
    /// In [from, to): `to` itself never comes. Equal limits give `from`.
    int Range(int from, int to);

    template<class T>
    void Shuffle(std::vector<T>& items) {
        for (std::size_t n = items.size(); n > 1; --n)
            std::swap(items[n - 1], items[static_cast<std::size_t>(Next() % n)]);
    }

private:
    std::uint64_t _state;
};

} // namespace Quillmont::Base

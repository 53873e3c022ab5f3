#pragma once
#include <cstdint>

namespace Quillmont::Game {

/// A clock that lies before the begin of something that runs is wrong, or was wrong then. Mostly it is soon set right,
/// and until then nothing may begin, end or be lost. One that has gone on like this for a day is right.
class ClockTrial {
public:
    /// Under that key the preferences keep since when it has been behind.
    explicit constexpr ClockTrial(const char* key) : _key(key) {}

    /// Whether to go by this time, which is known. Asked at each look, also while it is not behind.
    bool MayJudgeBy(std::int64_t time, bool isBehind) const;

private:
    const char* _key;
};

} // namespace Quillmont::Game

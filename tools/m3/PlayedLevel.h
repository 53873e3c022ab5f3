#pragma once
#include "engine/core/Level.h"
#include "engine/core/Replay.h"
#include "engine/rules/LevelRound.h"
#include <functional>

namespace Quillmont::M3Tool {

/// Why a level cannot be played: the code of the engine and its text.
class LevelFault : public Base::Error {
public:
    LevelFault(int faultCode, const std::string& text);
    const int code;
};

std::string ReadFile(const std::string& path);

/// A level file and a round of it. Throws LevelFault for whatever is wrong with the file.
class PlayedLevel {
public:
    explicit PlayedLevel(const std::string& path, int seed = 1);
    /// What the game sets in a level before it is played.
    using Prepare = std::function<void(Match3Core::Level&)>;
    /// From a text that stands in no file; `replay` is played back when there is one.
    PlayedLevel(
        const std::string& text, int seed, std::shared_ptr<const Match3::Replay> replay,
        const Prepare& prepare = [](Match3Core::Level&) {});

    Match3Core::Level level;
    Match3::LevelRound round;
};

/// "20 simple-tile red"
std::string GoalText(const Match3Core::LevelGoalData& goal);

} // namespace Quillmont::M3Tool

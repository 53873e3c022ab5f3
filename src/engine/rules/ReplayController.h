#pragma once
#include "engine/core/Replay.h"
#include "engine/rules/Fwd.h"
#include <limits>

namespace Quillmont::Match3 {

struct ILevelRoundListener;

/// Plays the actions of a replay back into a round, and makes a replay of the round so far: its input mech keeps the
/// log anyway. When the last action is played, the round goes on as a recorded one.
class ReplayController {
public:
    explicit ReplayController(LevelRound& levelRound) : _levelRound(levelRound) {}

    /// Before the round reads the level: a replay puts its seed and settings there first.
    void Load(Level& level);
    void Start(IInputMech& inputMech) { _inputMech = &inputMech; }
    void Clear();

    bool IsPlaybackMode() const { return _playbackReplay != nullptr; }
    int GetNearestPlaybackActionTimeStamp() const { return _nextPlaybackActionTime; }
    /// All of the next stamp.
    void TriggerNearestPlaybackActions();
    /// Empty when the round has not started.
    Replay GetReplay() const;

private:
    static constexpr int NEVER = std::numeric_limits<int>::max();
    void FinishPlayback();

    LevelRound& _levelRound;
    IInputMech* _inputMech = nullptr;
    const Level* _loadedLevel = nullptr;
    std::shared_ptr<const Replay> _playbackReplay;
    std::size_t _nextPlaybackActionIndex = 0;
    int _nextPlaybackActionTime = NEVER;
};

} // namespace Quillmont::Match3

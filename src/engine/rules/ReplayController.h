#pragma once
#include "engine/core/Replay.h"
#include "engine/rules/Fwd.h"
#include <limits>

namespace Quillmont::Match3 {

struct ILevelRoundListener;

/// Plays a replay back into a round, and makes a replay of the round so far: its input mech keeps the log anyway.
/// When the last action is played, the round goes on as a recorded one.
class ReplayController {
public:
    explicit ReplayController(LevelRound& levelRound) : _levelRound(levelRound) {}

    /// Before the round reads the level: a replay puts its seed and settings there first.
    void Load(Level& level);
    void Start(IInputMech& inputMech);
    void Clear();

    bool IsPlaybackMode() const { return _isPlaybackMode; }
    int GetNearestPlaybackActionTimeStamp() const { return std::min(_nextStartAllowedTime, _nextPlaybackActionTime); }
    /// All of the next stamp.
    void TriggerNearestPlaybackActions();
    void AllowStartBonuses();
    /// Empty when the round has not started.
    Replay GetReplay() const;

private:
    static constexpr int NEVER = std::numeric_limits<int>::max();
    void StartBonuses();
    void FinishPlayback();

    LevelRound& _levelRound;
    IInputMech* _inputMech = nullptr;
    const Level* _loadedLevel = nullptr;
    std::shared_ptr<const Replay> _playbackReplay;
    bool _isPlaybackMode = false;
    std::size_t _nextPlaybackActionIndex = 0;
    int _nextPlaybackActionTime = NEVER;
    int _nextStartAllowedTime = NEVER; ///< of the replay, until it has come
    std::optional<int> _startAllowedTime;
};

} // namespace Quillmont::Match3

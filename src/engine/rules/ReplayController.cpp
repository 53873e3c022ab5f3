#include "engine/rules/ReplayController.h"
#include "engine/core/Level.h"
#include "engine/rules/LevelRound.h"

namespace Quillmont::Match3 {

void ReplayController::Load(Level& level) {
    _loadedLevel = &level;
    _playbackReplay = level.replay.ReplayForPlayback();
    if (!_playbackReplay) return;
    _playbackReplay->ExportDataToLevel(level);
    if (_levelRound.listener) _levelRound.listener->OnLevelRoundReplayPlaybackStarted();
    if (_playbackReplay->inputActionLogItems.empty()) FinishPlayback();
    else _nextPlaybackActionTime = _playbackReplay->inputActionLogItems.front().time;
}

void ReplayController::TriggerNearestPlaybackActions() {
    const std::shared_ptr<const Replay> replay = _playbackReplay;
    const std::vector<InputActionLogItem>& items = replay->inputActionLogItems;
    const int stamp = _nextPlaybackActionTime;
    while (_nextPlaybackActionTime == stamp) {
        _inputMech->TryTriggerAction(items[_nextPlaybackActionIndex].action);
        if (++_nextPlaybackActionIndex == items.size()) return FinishPlayback();
        _nextPlaybackActionTime = items[_nextPlaybackActionIndex].time;
    }
}

void ReplayController::FinishPlayback() {
    _playbackReplay = nullptr;
    _nextPlaybackActionTime = NEVER;
    if (_levelRound.listener) _levelRound.listener->OnLevelRoundReplayPlaybackFinished();
}

void ReplayController::Clear() {
    _inputMech = nullptr;
    _loadedLevel = nullptr;
    _playbackReplay = nullptr;
    _nextPlaybackActionIndex = 0;
    _nextPlaybackActionTime = NEVER;
}

Replay ReplayController::GetReplay() const {
    Replay replay;
    if (!_inputMech) return replay;
    replay.ImportDataFromLevel(*_loadedLevel);
    replay.inputActionLogItems = _inputMech->GetActionLogItems();
    return replay;
}

} // namespace Quillmont::Match3

/*
 * Feeds a replay's logged actions into a round at their time stamps, and copies a running round
 * into a new replay. Load picks the replay and the first stamps, Start supplies the mech that
 * takes the actions, and TriggerNearestPlaybackActions then plays one stamp per call. NEVER marks
 * a stamp with nothing pending, so the smaller of the two stamps is the next one due.
 */
#include "engine/rules/ReplayController.h"
#include "engine/core/Level.h"
#include "engine/rules/LevelRound.h"

namespace Quillmont::Match3 {

void ReplayController::Load(Level& level) {
    _loadedLevel = &level;
    _playbackReplay = level.replay.ReplayForPlayback();
    if (_playbackReplay) _playbackReplay->ExportDataToLevel(level);
    FitLevelToReplay(level); // nothing in a replay is trusted, either
    if (!_playbackReplay) return;
    _isPlaybackMode = true;
    // A replay without a start time leaves this at NEVER, and AllowStartBonuses decides instead,
    // even during playback.
    _nextStartAllowedTime = _playbackReplay->startAllowedTime.value_or(NEVER);
    if (_levelRound.listener) _levelRound.listener->OnLevelRoundReplayPlaybackStarted();
    if (_playbackReplay->inputActionLogItems.empty()) FinishPlayback();
    else _nextPlaybackActionTime = _playbackReplay->inputActionLogItems.front().time;
}

void ReplayController::Start(IInputMech& inputMech) {
    _inputMech = &inputMech;
    auto* magicTime = _levelRound.FindMech<IMagicTimeMech>();
    if (_playbackReplay && magicTime) magicTime->FixPrices(_playbackReplay->magicTimePrices);
}

void ReplayController::TriggerNearestPlaybackActions() {
    // Taken once, because StartBonuses and the loop change the fields it comes from. With a start
    // at 500 and actions at 500, 500 and 800, this call starts the bonuses, plays two actions and
    // leaves 800 pending.
    const int stamp = GetNearestPlaybackActionTimeStamp();
    if (_nextStartAllowedTime == stamp) StartBonuses();
    while (_nextPlaybackActionTime == stamp) {
        const std::vector<InputActionLogItem>& items = _playbackReplay->inputActionLogItems;
        _inputMech->TryTriggerAction(items[_nextPlaybackActionIndex].action);
        if (++_nextPlaybackActionIndex == items.size()) return FinishPlayback();
        _nextPlaybackActionTime = items[_nextPlaybackActionIndex].time;
    }
}

void ReplayController::AllowStartBonuses() {
    // Only the first call starts the bonuses, and none does when the replay brings its own time.
    if (!_startAllowedTime && !(_playbackReplay && _playbackReplay->startAllowedTime)) StartBonuses();
}

void ReplayController::StartBonuses() {
    _nextStartAllowedTime = NEVER;
    _startAllowedTime = _levelRound.PassedTime();
    if (auto* mech = _levelRound.FindMech<IStartBonusMech>()) mech->AllowStart();
}

/// The replay itself stays until the round is cleared: the start and the end of a round outlast its actions.
void ReplayController::FinishPlayback() {
    _isPlaybackMode = false;
    _nextPlaybackActionTime = NEVER;
    if (_levelRound.listener) _levelRound.listener->OnLevelRoundReplayPlaybackFinished();
}

void ReplayController::Clear() {
    _inputMech = nullptr;
    _loadedLevel = nullptr;
    _playbackReplay = nullptr;
    _isPlaybackMode = false;
    // Load does not reset the index, so without this the next replay would begin partway through
    // its log.
    _nextPlaybackActionIndex = 0;
    _nextPlaybackActionTime = _nextStartAllowedTime = NEVER;
    _startAllowedTime.reset();
}

Replay ReplayController::GetReplay() const {
    Replay replay;
    if (!_inputMech) return replay;
    replay.ImportDataFromLevel(*_loadedLevel);
    replay.inputActionLogItems = _inputMech->GetActionLogItems();
    if (const auto* magicTime = _levelRound.FindMech<IMagicTimeMech>()) replay.magicTimePrices = magicTime->Prices();
    // Without bonuses it makes no difference when they may begin.
    if (!replay.startBoostsInfos.empty() || !replay.winStreakStartBonuses.empty())
        replay.startAllowedTime = _startAllowedTime;
    return replay;
}

} // namespace Quillmont::Match3

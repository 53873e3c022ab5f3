/*
 * Keeps the ids of closed steps directly in the player's save and dispatches a change when a step
 * is newly closed or opened, or when all are cleared.
 */
#include "game/player/economy/FinishedLessons.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {

void FinishedLessons::ReloadData(Save::PlayerData& data) { _data = &data.tutorialData; }

bool FinishedLessons::IsStepClosed(int stepId) const {
    return std::ranges::find(_data->closedStepIds, stepId) != _data->closedStepIds.end();
}

void FinishedLessons::CloseStep(int stepId) {
    // Without this a repeated step would stand in the list twice.
    if (IsStepClosed(stepId)) return;
    _data->closedStepIds.push_back(stepId);
    std::ranges::sort(_data->closedStepIds);
    DispatchInternalDataChanged();
}

void FinishedLessons::ClearAllDataForDebug() {
    if (!_data) return;
    _data->closedStepIds.clear();
    DispatchInternalDataChanged();
}

void FinishedLessons::OpenStepForDebug(int stepId) {
    // std::erase answers how many it removed: opening a step that was not closed dispatches
    // nothing.
    if (_data && std::erase(_data->closedStepIds, stepId)) DispatchInternalDataChanged();
}

} // namespace Quillmont::Game

/*
 * Keeps the ids of closed tutorial steps in the player's save and announces each change of the
 * list. `ReloadData` has to come first, because the other methods work on the record it points to.
 */
#include "game/player/economy/TutorialController.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game::Controllers {

void TutorialController::ReloadData(Save::PlayerData& data) { _data = &data.tutorialData; }

bool TutorialController::IsStepClosed(int stepId) const {
    return std::ranges::find(_data->closedStepIds, stepId) != _data->closedStepIds.end();
}

void TutorialController::CloseStep(int stepId) {
    // A step that is closed already ends here, so its id isn't stored twice and nobody is told of
    // a change.
    if (IsStepClosed(stepId)) return;
    _data->closedStepIds.push_back(stepId);
    std::ranges::sort(_data->closedStepIds);
    DispatchInternalDataChanged();
}

void TutorialController::ClearAllDataForDebug() {
    if (!_data) return;
    _data->closedStepIds.clear();
    DispatchInternalDataChanged();
}

void TutorialController::OpenStepForDebug(int stepId) {
    if (_data && std::erase(_data->closedStepIds, stepId)) DispatchInternalDataChanged();
}

} // namespace Quillmont::Game::Controllers

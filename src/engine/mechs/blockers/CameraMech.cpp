/*
 * Runs cameras that count each hit towards a goal and leave the board together when that goal is
 * met. TryPostLoad finds the goal, which MarkOne needs later to tell how many hits are still
 * wanted. ReactOnElementHit counts first and then asks whether all goals of this mech are
 * complete, so the last photo itself sets off the removal.
 */
#include "engine/mechs/blockers/CameraMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/blockers/CameraLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind CAMERA_MECH = MechKindOf<CameraMech>;

void CameraMech::Load(Level& level) {
    // The level is 1 for every camera and is not lowered by hits.
    for (const GridCell pos : level.GetMech<CameraLevelMech>().cameraPoses) AddElement(pos, 1);
}

int CameraMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    const auto goals = Api().GoalMech().Goals();
    // Goals are matched by the address of their provider, and the first match is taken. Without
    // one the level is refused, since MarkOne reads _photoGoal without a test.
    const auto found = std::ranges::find_if(goals, [this](Goal* goal) { return &goal->ProviderMech() == this; });
    if (found == goals.end()) return LevelLoadingResultCode::CAMERA_GOAL_NOT_FOUND;
    _photoGoal = *found;
    return LevelLoadingResultCode::OK;
}

void CameraMech::ReactOnElementHit(Camera& camera, const Hit&) {
    if (listener) listener->OnCameraTriggered(camera);
    _goal.AddOne();
    if (Api().GoalMech().TestAllGoalsOfProviderComplete(*this)) RemoveAllCameras();
}

void CameraMech::RemoveAllCameras() {
    constexpr int CELL_LOCK_TIME = 1000;
    // A copy, as taking cameras out of their cells may change the list that Elements gives.
    const std::vector<Camera*> cameras = Elements();
    for (Camera* camera : cameras) {
        Api().AddTemporaryCellLock(*camera->cell, CELL_LOCK_TIME);
        TakeOutOfCell(*camera);
    }
    if (listener) listener->OnAllCamerasRemoved();
    // A second pass, so that gravity is worked out only when no camera is left in the way.
    for (const Camera* camera : cameras) {
        Api().OnGravityRouteAffected(*camera->cell);
        Api().OnFixTilesInCellAffected(*camera->cell);
        UpdateGravityAround(*camera->cell);
    }
}

/// So many jets may come as photos are missing.
void CameraMech::MarkOne(IJetHitCellMarker& marker, const Camera& camera) const {
    JetUtil::TryMarkHitCellsForVisibleCellHitReaction(marker, Api(), *camera.cell, *this,
                                                      _photoGoal->progress.LeftCount());
}

/// One camera on the next page is enough to go on with.
bool CameraMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                            const GridRect& nextPageArea) const {
    const auto isIn = [](const GridRect& area) {
        return [&area](const Camera* camera) { return area.HasCell(camera->cell->Pos()); };
    };
    // A switch is also allowed when the current page has no camera, for then nothing is left
    // behind by it.
    return std::ranges::any_of(Elements(), isIn(nextPageArea)) ||
           std::ranges::none_of(Elements(), isIn(currentPageArea));
}

} // namespace Quillmont::Match3

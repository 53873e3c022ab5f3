#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/CellElementMech.h"

namespace Quillmont::Match3 {

class Camera : public CellElement {};

/// Cameras have no levels, and go all together.
struct ICameraMechListener : IElementListener<Camera> {
    virtual void OnCameraTriggered(Camera& camera) = 0;
    virtual void OnAllCamerasRemoved() = 0;
};

/// A camera takes a photo whenever its cell is hit, and is never worn. When there are enough photos all cameras go.
class CameraMech final : public CellElementMech<CameraMech, Camera, ICameraMechListener>,
                         public Occupier<CameraMech>,
                         public Rider<CameraMech>,
                         public RobotVeto<CameraMech>,
                         public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::CAMERA;
    static constexpr int GOAL_PRIORITY = 6;
    static constexpr int HIT_REACT_ORDER = HitOrder::SHIELD;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnElementHit(Camera& camera, const Hit& hit);
    void Open(BoardCell&) {} ///< a page that is left keeps its cameras
    void MarkOne(IJetHitCellMarker& marker, const Camera& camera) const;
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell&) const { MarkAll(marker, true); }
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker& marker, BoardCell&, Hit&) override {
        MarkAll(marker, true);
    }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell&) const override { return false; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;

private:
    void RemoveAllCameras();

    const Goal* _photoGoal = nullptr; ///< the round goal, or else a special one
};

} // namespace Quillmont::Match3

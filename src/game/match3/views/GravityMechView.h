#pragma once
#include "engine/mechs/gravity/GravityMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

class PortalMechView;
class TileView;

/// Whoever moves with falling tiles.
struct IFallReactMechView {
    virtual void OnGravityProcessFinished(GravityMoveProcess& process) = 0;
    virtual void OnGravityProcessProlonged(GravityMoveProcess& process) = 0;
};

/// Moves the views of falling tiles to where the engine expects them in this very moment, also between two of its
/// milliseconds, and lets them land.
class GravityMechView final : public MechViewOf<GravityMech>, public IGravityMechListener, public IM3Updatable {
public:
    using MechViewOf::MechViewOf;

    void OnGravityMoveProcessStarted(GravityMoveProcess& process) override;
    void OnGravityMoveProcessTileExchanged(GravityMoveProcess& process, Tile& srcTile, Tile& destTile) override;
    void OnGravityMoveProcessFinished(GravityMoveProcess& process) override;
    void OnProcessProlonged(GravityMoveProcess& process) override;

private:
    void PerformLoad() override;
    void PerformPostLoad() override;
    void PerformClear() override;
    void UpdateM3() override;

    struct Fall {
        GravityMoveProcess* process;
        TileView* tileView;
        Transform* gate = nullptr; ///< while it comes on to the board from outside
        GridCell entry = {};       ///< the first cell that it reaches
    };
    /// What lies in a gate is seen only as far as it has passed the edge of the field.
    struct Gate {
        GridCell entry;
        GridDir dir;
        Ref<UiRect> area;
    };
    Transform& GateAt(GridCell entry, GridDir dir);
    static void Enter(Fall& fall);
    static void Move(Fall& fall, GridPoint pos);
    std::vector<Fall>::iterator Find(const GravityMoveProcess& process);

    std::vector<Fall> _falls;
    std::vector<Gate> _gates;
    PortalMechView* _portalView = nullptr; ///< none in a level without portals
    std::vector<IFallReactMechView*> _reactViews;
};

} // namespace Quillmont::Game::M3

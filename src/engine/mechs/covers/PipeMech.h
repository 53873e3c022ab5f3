#pragma once
#include "engine/core/GridRect.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

class RouteManager;

/// Where pipes meet, at a corner of cells.
struct PipeJoint {
    enum EPipe { DOWN = 1, RIGHT = 2, UP = 4, LEFT = 8 };

    GridNode node;
    int pipes = 0; ///< the sides to which pipes leave

    /// Whether pipes part the two cells that touch only here: up left and down right, or the other two.
    bool BlocksDiagonal(bool isUpLeftToDownRight) const {
        const int oneSide = isUpLeftToDownRight ? UP | RIGHT : UP | LEFT, otherSide = ~oneSide;
        return (pipes & oneSide) != 0 && (pipes & otherSide) != 0;
    }
};

struct IPipeMechListener {
    virtual void OnPipeDestroy(GridEdge edge) = 0;
    virtual void OnJointChanged(const PipeJoint& joint) = 0;
};

/// Pipes between cells: nothing falls, is swapped or grows across them. A strong hit that crosses a pipe breaks it.
class PipeMech final : public BaseMech,
                       public IPipeMech,
                       public IDirectionHitReactMech,
                       public IGravityRouteAffectMech,
                       public IConveyorMovingAffectMech,
                       public IRobotReactMech,
                       public ISpreadableElementSpawnAffectMech,
                       public INearbyPosActionStableAffectMech,
                       public IHinderingMech,
                       public IKiteLiftAffectMech {
public:
    static constexpr int ID = MechId::PIPE;
    IPipeMechListener* listener = nullptr;
    Base::Event<GridEdge> PipeDestroyed;

    /// Of every corner of the board, row by row.
    std::span<const PipeJoint> Joints() const { return _joints; }
    bool HasPipe(GridEdge edge) const;

    void Load(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    int HitReactOrder() const override { return HitOrder::ELEMENTS; }
    void ReactOnDirectionHit(BoardCell& from, BoardCell& to, Hit& hit) override;

    /// Diagonal ways rest on those beside them, so the neighbours are asked again, and first.
    void OnGravityRouteAffected(BoardCell& cell) override;
    bool AllowsGravityRoute(const BoardCell& from, const BoardCell& to, EMovingType routeType) const override {
        return routeType == EMovingType::Portal || !TestPassageBlockedByPipe(from, to);
    }
    bool AllowsGravityRouteFromGenerator(const BoardCell&) const override { return true; }
    void RemoveGravityRouteAffectionAtCell(BoardCell& cell) override;
    void MarkJetHitCellsForGravityRouteAllowance(IJetHitCellMarker&, BoardCell&, BoardCell&, EMovingType) override {}

    bool AllowsConveyorMoving(const BoardCell& from, const BoardCell& to) const override {
        return !HasPipeBetween(from, to);
    }
    bool IsReadyToReactOnRobotMove(const BoardCell&, const BoardCell&) const override { return true; }
    bool ReactOnRobotMove(BoardCell& from, BoardCell& to) override;
    bool AllowsSpreadableElementSpreading(const BoardCell& from, const BoardCell& to) const override {
        return !HasPipeBetween(from, to);
    }
    bool BlocksNearbyPosActionWithCellsStably(const BoardCell& from, const BoardCell& to) const override {
        return TestPassageBlockedByPipe(from, to);
    }
    bool BlocksCellForNearbyPosActionStably(const BoardCell&) const override { return false; }
    void MarkJetHitCellsForHindranceRemoval(IJetHitCellMarker&) override {}
    bool WillDamageHindranceOnStrongCellHit(const BoardCell&) const override { return false; }
    bool AllowsKiteLifting(const BoardCell& from, const BoardCell& to) const override {
        return !TestPassageBlockedByPipe(from, to);
    }
    bool AllowsKiteLifting(const BoardCell&) const override { return true; }

private:
    PipeJoint& JointAt(GridNode node);
    const PipeJoint& JointAt(GridNode node) const { return const_cast<PipeMech*>(this)->JointAt(node); }
    void SetPipe(GridEdge edge, bool isThere);
    /// Belts and roads may go on far away, past all pipes.
    bool HasPipeBetween(const BoardCell& from, const BoardCell& to) const {
        return from.Pos().IsAdjTo(to.Pos()) && HasPipe({from.Pos(), to.Pos()});
    }
    void DestroyPipe(GridEdge edge, BoardCell& adjCell1, BoardCell& adjCell2);
    bool TestPassageBlockedByPipe(const BoardCell& from, const BoardCell& to) const;
    /// Whether a tile could go there around the corner.
    bool HasDetour(const BoardCell& from, const BoardCell& to) const;

    std::vector<PipeJoint> _joints;
    const RouteManager* _routeManager = nullptr;
    bool _isRedispatching = false;
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/rules/Fwd.h"
#include <span>

/// How the elements of one mech get on with the things of another: robots, tvs, lollipop boxes, conveyors, kites,
/// spreading plants. Answers change nothing and stay the same until the board changes.
namespace Quillmont::Match3 {

/// Elements that stop a robot. `toCell` is the next cell of its road.
struct IRobotAffectMech {
    virtual bool AllowsRobotMove(const BoardCell& fromCell, const BoardCell& toCell) const = 0;
    virtual void MarkJetHitCellsForRobotMoveAllowance(IJetHitCellMarker& marker, BoardCell& fromCell,
                                                      BoardCell& toCell) = 0;
};

/// Elements that a robot destroys by stepping on to them. Whoever is not ready tells the robot mech when it may be.
struct IRobotReactMech {
    virtual bool IsReadyToReactOnRobotMove(const BoardCell& fromCell, const BoardCell& toCell) const = 0;
    virtual bool ReactOnRobotMove(BoardCell& fromCell, BoardCell& toCell) = 0;
};

struct ITvAffectMech {
    virtual bool AllowsTvAimingToTile(const Tile& tile) const = 0;
    virtual bool AllowsTvAimingToCell(const BoardCell& cell) const = 0;
};

struct ILollipopBoxAffectMech {
    virtual bool AllowsLollipopBoxAimingToTile(const Tile& tile) const = 0;
    virtual bool AllowsLollipopBoxAimingToCell(const BoardCell& cell) const = 0;
};

struct ILollipopAffectMech {
    virtual bool AllowsLollipopColorizationAtCell(const BoardCell& lollipopCell) const = 0;
};

struct IKiteLiftAffectMech {
    virtual bool AllowsKiteLifting(const BoardCell& fromCell, const BoardCell& toCell) const = 0;
    virtual bool AllowsKiteLifting(const BoardCell& fromCell) const = 0; ///< off the board
};

/// Elements that stop a belt. `toCell` is the next cell along it.
struct IConveyorMovingAffectMech {
    virtual bool AllowsConveyorMoving(const BoardCell& fromCell, const BoardCell& toCell) const = 0;
};

/// Elements that ride on belts. The conveyor takes all of them out of their cells before it puts any back.
struct IConveyorMovingReactMech {
    struct Move {
        BoardCell* newCell;
        void* element; ///< as GetConveyorMovableElementAtCell gave it
    };
    virtual void* GetConveyorMovableElementAtCell(const BoardCell& cell) const = 0;
    virtual void FixElementsInCellsForConveyor(std::span<const Move> moves) = 0;
    virtual void UnfixElementInCellForConveyor(BoardCell& cell) = 0;
};

struct ISpreadableElementSpawnAffectMech {
    virtual bool AllowsSpreadableElementSpreading(const BoardCell& fromCell, const BoardCell& toCell) const = 0;
};

struct IGrassSpawnAffectMech {
    virtual bool AllowsGrassSpawnAtCell(const BoardCell& targetCell) const = 0;
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/rules/Fwd.h"

/// Taking part in swaps, double taps, falls and matches.
namespace Quillmont::Match3 {

struct INearbyPosActionReactMech {
    virtual int NearbyPosActionReactPriority() const = 0; ///< see ActionPriority
    /// True when it takes the swap.
    virtual bool TryPerformNearbyPosAction(BoardCell& fromCell, BoardCell& toCell) = 0;
};

/// Forbids swaps for as long as something lies there.
struct INearbyPosActionStableAffectMech {
    virtual bool BlocksNearbyPosActionWithCellsStably(const BoardCell& fromCell, const BoardCell& toCell) const = 0;
    virtual bool BlocksCellForNearbyPosActionStably(const BoardCell& cell) const = 0;
};

/// Forbids swaps while its work holds a cell or a tile.
struct INearbyPosActionTemporaryAffectMech {
    virtual bool BlocksNearbyPosActionTemporary(const Tile& tileToMove, const BoardCell& fromCell,
                                                const BoardCell& toCell) const = 0;
    virtual bool BlocksNearbyPosActionFromCellTemporary(const Tile& tileToMove, const BoardCell& fromCell) const = 0;
};

struct IBoostTileTriggerActionReactMech {
    virtual int BoostTriggerActionReactPriority() const = 0; ///< see ActionPriority
    virtual bool TryPerformBoostTriggerAction(BoardCell& cell) = 0;
};

struct IBoostTileTriggerActionBlockMech {
    virtual bool TestBlocksBoostTrigger(const BoardCell& cell) const = 0;
};

struct ISwapResultAffectMech {
    /// Whether the tile, put there, makes the swap stand.
    virtual bool IsWillAffectTileOnSwapResult(Tile* tile, BoardCell& hypotheticalCell) = 0;
    virtual void PerformAffectTileOnSwapResult(Tile& tile, BoardCell& cell) = 0;
};

struct IGravityMovingTemporaryAffectMech {
    virtual bool BlocksGravityMovingTemporary(const Tile* tileToMove, const BoardCell& fromCell,
                                              const BoardCell& toCell) const = 0;
};

enum class EMovingType : std::uint8_t { Default = 0, Portal = 1 };

struct IGravityRouteAffectMech {
    virtual bool AllowsGravityRoute(const BoardCell& fromCell, const BoardCell& toCell,
                                    EMovingType routeType) const = 0;
    virtual bool AllowsGravityRouteFromGenerator(const BoardCell& toCell) const = 0;
    virtual void RemoveGravityRouteAffectionAtCell(BoardCell& targetCell) = 0;
    virtual void MarkJetHitCellsForGravityRouteAllowance(IJetHitCellMarker& marker, BoardCell& fromCell,
                                                         BoardCell& toCell, EMovingType routeType) = 0;
};

struct IMatchBonusTileCreateMech {
    virtual bool CanCreateBonusTileForMatch(const MatchType& matchType) const = 0;
    virtual Tile& CreateTileForMatch(const MatchDetectionData& detectionData) = 0; ///< not on the board yet
};

struct IMatchWeakHitAffectMech {
    virtual bool AllowsMatchWeakHitFromCell(const BoardCell& cell) const = 0;
};

} // namespace Quillmont::Match3

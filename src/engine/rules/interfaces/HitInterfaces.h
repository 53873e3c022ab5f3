#pragma once
#include "engine/rules/Fwd.h"

/// Reacting to hits. A hit whose IsHypo is set is a question: stop it as you would a real one, and change nothing.
namespace Quillmont::Match3 {

struct ICellHitReactMech {
    virtual int HitReactOrder() const = 0; ///< see HitOrder; the same for cells and edges
    /// Hit::Stop shields whatever comes after.
    virtual void ReactOnCellHit(BoardCell& targetCell, Hit& hit) = 0;
    virtual void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker& marker, BoardCell& targetCell,
                                                              Hit& hypoHit) = 0;
    virtual bool WillHaveEffectOnCellStrongHit(const BoardCell& targetCell) const = 0;
};

struct IDirectionHitReactMech {
    virtual int HitReactOrder() const = 0;
    virtual void ReactOnDirectionHit(BoardCell& fromCell, BoardCell& toCell, Hit& hit) = 0;
};

/// Marks mechs that react to the weak hits which matches send to their neighbours: without any, none are sent.
struct IWeakHitSenseMech {};

struct ITileHitAffectMech {
    virtual bool TestAllowsTileHit(const Tile& tile) const = 0;
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/rules/Fwd.h"
#include <span>

/// Standing in, over or under cells.
namespace Quillmont::Match3 {

struct IFixTilesInCellAffectMech {
    virtual bool AllowsFixTilesInCell(const BoardCell& targetCell) const = 0;
};

struct IFixTilesInCellPossibilityReactMech {
    virtual int ReactOnFixTilesInCellAffectedPriority() const = 0; ///< see FixPossibilityPriority
    virtual void ReactOnFixTilesInCellAffected(BoardCell& targetCell) = 0;
};

struct IMoveTilesAtCellPossibilityReactMech {
    virtual void ReactOnTileMovingAtCellAffected(BoardCell& targetCell) = 0;
    /// Told at every release of a moving lock, the last or not.
    virtual void ReactOnTileMovingAtCellAffectedEx(BoardCell& targetCell) = 0;
};

struct IStateInCellUpdatableMech {
    virtual void UpdateStateInCell(BoardCell& cell) = 0;
};

/// Hides whole cells. It tells each change with MechApi::OnHideCell and OnUnhideCell.
struct ICellsHidingMech {
    virtual std::span<BoardCell* const> EnumerateHiddenCells() const = 0;
};

/// Hides what lies in cells.
struct IHidingMech {
    virtual bool HidesTileSlotAtCell(const BoardCell& cell) const = 0;
    virtual void MarkJetHitCellsForPossibleTileSlotUnhides(IJetHitCellMarker& marker) = 0;
};

struct IHinderingMech {
    virtual void MarkJetHitCellsForHindranceRemoval(IJetHitCellMarker& marker) = 0;
    virtual bool WillDamageHindranceOnStrongCellHit(const BoardCell& targetCell) const = 0;
};

/// Stands in a cell in place of a tile. Name this one alone: it brings IHinderingMech.
struct ICellTileSlotOccupyMech : IHinderingMech {
    virtual bool OccupiesCellTileSlot(const BoardCell& targetCell) const = 0;
    virtual void UnoccupyCellTileSlot(BoardCell& targetCell) = 0;
    virtual void MarkJetHitCellsForUnoccupyCellTileSlot(IJetHitCellMarker& marker, BoardCell& targetCell) = 0;
};

/// Stops what elements do of their own accord in a cell.
struct IActivityAffectMech {
    virtual bool AllowsActivityAtCell(const BoardCell& targetCell) const = 0;
};

struct IMultiCellObject {
    virtual std::span<BoardCell* const> EnumerateOwnCells() const = 0;
};

/// Lets covers see whether an object lies wholly under them.
struct IMultiCellObjectOwnMech {
    virtual const IMultiCellObject* GetMultiCellObjectAtCell(const BoardCell& cell) const = 0;
};

/// Takes the colour that the painter gives to a colour group.
struct IColorGroupObject {
    virtual int GetColorIdForColorGroup() const = 0;
    virtual void SetColorIdForColorGroup(int colorId) = 0;
};

struct IColorGroupObjectOwnMech {
    virtual IColorGroupObject* FindColorGroupObjectAtCell(const BoardCell& cell) const = 0;
};

} // namespace Quillmont::Match3

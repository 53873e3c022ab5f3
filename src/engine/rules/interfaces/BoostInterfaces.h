#pragma once
#include "base/Event.h"
#include "engine/rules/interfaces/MoveInterfaces.h"
#include "engine/rules/interfaces/TileInterfaces.h"

/// Boosts, and what must be hit for them to help.
namespace Quillmont::Match3 {

/// Gathers the cells that a jet had better aim at.
struct IJetHitCellMarker {
    virtual void MarkHitCell(BoardCell* cell, int hitCount) = 0;
    /// A target may appear within so many milliseconds.
    virtual void AddTimeout(int timeout) = 0;
    /// For places where a target is only likely.
    virtual IJetHitCellMarker& MarkerForSearch() = 0;
    virtual void IncrementPriority(int value) = 0;
    virtual void DecrementPriority(int value) = 0;
    virtual const IParquetCarryProcess* ParquetCarryProcess() const = 0;
};

/// Something under way that carries parquet from cell to cell.
struct IParquetCarryProcess {
    virtual const IParquetCarryProcess* ParentParquetCarryProcess() const = 0;
    /// Whether it takes parquet along from where it begins. The effect of a boost tile has its start cell for that.
    virtual bool StartsOnParquet() const { return false; }
};

/// The parquet mech joins the three events. The object that starts may have served before: what was known of it then is
/// void. Combos are never done, since effects that they leave behind begin a little later and still name them.
struct IParquetCarryMech {
    Base::Event<const IParquetCarryProcess&, BoardCell&> CellHitMadeFromParquetCarryProcessEvent;
    Base::Event<const IParquetCarryProcess&> ParquetCarryProcessStartEvent;
    Base::Event<const IParquetCarryProcess&> ParquetCarryProcessDoneEvent;
};

struct IParquetPassageAffectMech {
    virtual bool AllowsParquetPassageAtCell(const BoardCell& cell) const = 0;
    virtual void MarkJetHitCellsForParquetPassageAllowanceAtCell(IJetHitCellMarker& marker, BoardCell& cell) = 0;
};

/// The line, bomb, jet and colour bomb mechs. Name this one alone: it brings all the others it is made of.
struct IBoostTileMech : ITileOwnMech,
                        IParquetCarryMech,
                        IMatchBonusTileCreateMech,
                        INearbyPosActionReactMech,
                        IBoostTileTriggerActionReactMech,
                        IStabilizableMech {
    virtual Tile& CreateTile() = 0; ///< not on the board yet
    /// For tiles that lie one way or the other.
    virtual Tile& CreateTileWithOrient(GridOrient) { return CreateTile(); }
    virtual void TriggerBoostEffect(BoostEffectOptions& effectOptions) = 0;
    virtual void TryKillTile(Tile& tile) = 0; ///< nothing for a tile of another mech, nor does the next
    virtual void TryTriggerTile(Tile& tile) = 0;
    /// None when the tile is not of this mech.
    virtual BoostEffectOptions* GetEffectOptions(Tile& sourceTile,
                                                 const IParquetCarryProcess* parentParquetCarryProcess) = 0;
};

struct IBoostActionAffectMech {
    virtual bool TestAllowTriggerBoostActionAtCell(GridCell pos) const = 0;
};

struct IGloveAffectMech {
    virtual bool AllowsGloveSwapAtCell(const BoardCell& cell) const = 0;
};

struct IColorBombAndBoostTileProtectMech {
    virtual bool TestAllowPostComboHitToBoostCell(const BoardCell& cell) const = 0;
};

} // namespace Quillmont::Match3

#pragma once
#include "base/OrderedMap.h"
#include "engine/mechs/gravity/GravityCell.h"

namespace Quillmont::Match3 {

/// The one door to the directions in which tiles leave cells: changes are planned, freed of cells that would push tiles
/// into each other, and committed together.
class OutDirApi {
public:
    explicit OutDirApi(GravityMech& mech) : _mech(mech) {}

    void ChangeOutDirForCell(BoardCell& cell, GridDir newOutDir);
    GridDir GetPlannedOutDirForCell(const GravityCell& cell) const;
    void CommitChangedOutDirs();
    bool IsStable() const { return _changedOutDirsForCell.IsEmpty(); }
    void MarkJetHitCellsForOutDirChange(IJetHitCellMarker& marker, GravityCell& targetCell, GridDir targetDir);

private:
    void FixInvalidPlannedOutDirs();
    /// The cell that a tile leaving in the planned direction would meet head on; none when there is no such cell.
    BoardCell* FindOpposingCell(const BoardCell& cell, GridDir dir) const;

    GravityMech& _mech;
    Base::OrderedMap<GravityCell*, GridDir> _changedOutDirsForCell;
};

} // namespace Quillmont::Match3

#include "engine/mechs/gravity/OutDirApi.h"
#include "engine/mechs/gravity/GravityMech.h"
#include "engine/mechs/gravity/PortalMech.h"

namespace Quillmont::Match3 {

void OutDirApi::ChangeOutDirForCell(BoardCell& boardCell, GridDir newOutDir) {
    GravityCell* cell = boardCell.gravityCell;
    if (cell->outDir == newOutDir) _changedOutDirsForCell.Remove(cell);
    else _changedOutDirsForCell.Set(cell, newOutDir);
}

GridDir OutDirApi::GetPlannedOutDirForCell(const GravityCell& cell) const {
    const GridDir* planned = _changedOutDirsForCell.Find(const_cast<GravityCell*>(&cell));
    return planned ? *planned : cell.outDir;
}

void OutDirApi::CommitChangedOutDirs() {
    FixInvalidPlannedOutDirs();
    std::vector<GravityCell*> changed;
    for (const auto& [cell, dir] : _changedOutDirsForCell) {
        cell->outDir = dir;
        changed.push_back(cell);
    }
    _mech.OnOutDirsChanged(changed);
    _changedOutDirsForCell.Clear();
}

void OutDirApi::FixInvalidPlannedOutDirs() {
    for (BoardCell* cell : _mech.Api().EnabledBoardCells()) {
        const GridDir dir = GetPlannedOutDirForCell(*cell->gravityCell);
        if (dir == GridDir::ZERO) continue;
        BoardCell* opposing = FindOpposingCell(*cell, dir);
        if (!opposing) continue;
        ChangeOutDirForCell(*cell, GridDir::ZERO);
        ChangeOutDirForCell(*opposing, GridDir::ZERO);
    }
}

BoardCell* OutDirApi::FindOpposingCell(const BoardCell& cell, GridDir dir) const {
    const PortalMech* portalMech = _mech.FindPortalMech();
    const PortalGatewayLayout gateway{cell.Pos(), dir};
    const PortalMech::Portal* portal = portalMech ? portalMech->FindPortal(gateway.Edge()) : nullptr;
    BoardCell* farCell = cell.GetAdjCell(dir);
    GridDir farDir = dir.BackDir();
    if (portal) {
        const PortalGatewayLayout* farGateway = PortalMech::FindFarGateway(*portal, gateway);
        if (!farGateway) return nullptr;
        farCell = _mech.Api().GetBoardCell(farGateway->pos);
        farDir = farGateway->dir;
    }
    return farCell && GetPlannedOutDirForCell(*farCell->gravityCell) == farDir ? farCell : nullptr;
}

void OutDirApi::MarkJetHitCellsForOutDirChange(IJetHitCellMarker& marker, GravityCell& targetCell, GridDir targetDir) {
    if (IWaterMech* water = _mech.Api().FindMech<IWaterMech>())
        water->MarkJetHitCellsForGravityOutDirChange(marker, *targetCell.boardCell, targetDir);
}

} // namespace Quillmont::Match3

#include "engine/mechs/gravity/GravityCheck.h"
#include "engine/mechs/gravity/GravityMech.h"
#include <algorithm>

namespace Quillmont::Match3 {
namespace {

bool Holds(const RouteLinkList& links, const RouteLink* link) {
    return std::find(links.begin(), links.end(), link) != links.end();
}

bool AreLinksSound(const GravityCell& cell) {
    const auto isAttached = [](const RouteLink* link) {
        const bool isPrimary = link->priority == RouteLink::EPriority::Primary;
        return isPrimary
                   ? link->sourceCell->primaryDest == link && link->destCell->primarySource == link
                   : Holds(link->sourceCell->secondaryDests, link) && Holds(link->destCell->secondarySources, link);
    };
    return (!cell.primarySource || isAttached(cell.primarySource)) &&
           (!cell.primaryDest || isAttached(cell.primaryDest)) &&
           std::all_of(cell.secondarySources.begin(), cell.secondarySources.end(), isAttached) &&
           std::all_of(cell.secondaryDests.begin(), cell.secondaryDests.end(), isAttached);
}

/// Empty, and nothing keeps a tile from falling in.
bool IsOpen(const GravityCell* cell) {
    return cell && cell->boardCell->IsEnabled() && !cell->boardCell->fixedTile &&
           cell->boardCell->tileMovingLockCount == 0;
}

bool CouldFall(const GravityCell& cell) {
    const BoardCell& place = *cell.boardCell;
    if (!place.fixedTile || place.fixedTile->movingLockCount > 0 || place.tileMovingLockCount > 0) return false;
    if (IsOpen(cell.PrimaryDestCell())) return true;
    if (!GravityMech::TestCellIsStopper(cell.PrimaryDestCell())) return false;
    // Of three ways aside the last is never taken.
    for (int i = 0; i < std::min(cell.secondaryDests.Count(), 2); ++i)
        if (IsOpen(cell.secondaryDests[i].destCell)) return true;
    return false;
}

} // namespace

std::string FindGravityFaults(MechApi& api) {
    std::string faults;
    for (const BoardCell& boardCell : api.BoardCells()) {
        const GravityCell& cell = *boardCell.gravityCell;
        const auto report = [&](std::string_view fault) { faults += cell.Text() + " " + std::string(fault) + "\n"; };
        if (cell.IsDestForMoveProcess()) report("still awaits a tile");
        if (!AreLinksSound(cell)) report("has a link that its other end does not know");
        if (CouldFall(cell)) report("holds a tile that could fall");
        if (cell.hasGenerator && IsOpen(&cell) && api.AllowsFixTilesInCell(boardCell, false, false) &&
            boardCell.IsOnActivePage())
            report("is empty below a generator");
    }
    return faults;
}

} // namespace Quillmont::Match3

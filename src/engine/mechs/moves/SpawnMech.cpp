/*
 * Picks cells for new tiles and swaps each new tile in once the old one has left. A spawn waits in
 * a list from StartSpawnProcess until OnTileUnfixedFromCell reports its cell free, and Complete
 * then places the tile. The mech counts as unstable while the list holds anything.
 */
#include "engine/mechs/moves/SpawnMech.h"
#include <algorithm>

namespace Quillmont::Match3 {

extern const MechKind SPAWN_MECH = MechKindOf<SpawnMech>;

BoardCell* SpawnMech::TryFindCellToSpawnSomething(const CellSet* exceptCells, const CellSet* allowedOnlyCells) {
    _candidates.clear();
    for (BoardCell& cell : Api().UnhiddenCells()) {
        // An empty cell passes, and so does one with a simple tile. A null set in either parameter
        // means no limit of that kind.
        if (cell.fixedTile && !cell.fixedTile->IsSimpleTile()) continue;
        if (!Api().IsTileSpawnOrReplaceAllowedAtCell(&cell)) continue;
        if (exceptCells && exceptCells->Contains(cell)) continue;
        if (allowedOnlyCells && !allowedOnlyCells->Contains(cell)) continue;
        _candidates.push_back(&cell);
    }
    return _candidates.empty() ? nullptr : Api().Random().ChooseFromList(_candidates);
}

void SpawnMech::StartSpawnProcess(Tile& tileToSpawn, BoardCell& targetCell) {
    _processes.push_back({&tileToSpawn, &targetCell});
    Api().AddCellLock(targetCell);
    if (_processes.size() == 1) HasBecomeUnstable();
    // An empty cell will never report a tile leaving, so its spawn is completed at once.
    if (!targetCell.fixedTile) Complete(_processes.size() - 1);
}

void SpawnMech::OnTileUnfixedFromCell(Tile&, BoardCell& cell) {
    // Runs backwards because Complete erases its entry and shifts the later ones; the size is
    // checked again in case the calls made there shorten the list further.
    for (std::size_t i = _processes.size(); i-- > 0;)
        if (i < _processes.size() && _processes[i].cell == &cell) Complete(i);
}

void SpawnMech::Complete(std::size_t index) {
    const auto [tile, cell] = _processes[index];
    _processes.erase(_processes.begin() + static_cast<std::ptrdiff_t>(index));
    Api().AddTileOnBoard(*tile);
    Api().FixTileInCell(*tile, *cell);
    Api().RemoveCellLock(*cell);
    if (_processes.empty()) HasBecomeStable();
}

bool SpawnMech::BlocksNearbyPosActionTemporary(const Tile&, const BoardCell&, const BoardCell& to) const {
    return std::any_of(_processes.begin(), _processes.end(), [&to](const SpawnProcess& p) { return p.cell == &to; });
}

} // namespace Quillmont::Match3

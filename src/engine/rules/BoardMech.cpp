/*
 * Builds the grid of cells from the level's data, then keeps the list of tiles in step with each
 * tile's isOnBoard flag. Load must come first, since LoadTileInCell looks its cell up by position.
 * AddTile and RemoveTile tell the listener only once list and flag have changed.
 */
#include "engine/rules/BoardMech.h"
#include "engine/core/Level.h"
#include "engine/rules/MechApi.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

// A const at namespace scope is private to its file by default; extern lets others link to it.
extern const MechKind BOARD_MECH = MechKindOf<BoardMech>;

void BoardMech::Load(Level& level) {
    const auto& data = level.GetMech<BoardLevelMech>();
    _area = data.area;
    _cells.reserve(static_cast<std::size_t>(_area.CellCount()));
    for (const GridCell pos : _area.Cells()) _cells.emplace_back(pos, static_cast<int>(_cells.size()));
    // Links need a second pass: by now each neighbour exists, and the vector no longer grows,
    // which could move the cells and spoil the pointers.
    for (BoardCell& cell : _cells) {
        cell._leftCell = GetCell(cell.Pos().LeftCell());
        cell._rightCell = GetCell(cell.Pos().RightCell());
        cell._upCell = GetCell(cell.Pos().UpCell());
        cell._downCell = GetCell(cell.Pos().DownCell());
    }
    for (const GridCell pos : data.enabledCells) {
        BoardCell* cell = GetCell(pos);
        cell->_isEnabled = true;
        _enabledCells.push_back(cell);
    }
}

void BoardMech::LoadTileInCell(Tile& tile, GridCell pos) {
    // The checks come before the first change, so a refused tile leaves list and cell as they
    // were.
    if (tile.isOnBoard) throw M3Exception(*this, "tile is already on board!");
    BoardCell& cell = *GetCell(pos);
    if (!cell.IsEnabled()) throw M3Exception(*this, "a tile lies out of play in cell " + cell.Text());
    if (cell.fixedTile) throw M3Exception(*this, "two tiles in cell " + cell.Text());
    _tiles.push_back(&tile);
    tile.isOnBoard = true;
    tile.fixedCell = &cell;
    cell.fixedTile = &tile;
    tile.Move(pos);
}

void BoardMech::AddTile(Tile& tile) {
    if (tile.isOnBoard) throw M3Exception(*this, "tile is already on board!");
    _tiles.push_back(&tile);
    tile.isOnBoard = true;
    if (listener) listener->OnBoardTileAdded(tile);
}

void BoardMech::RemoveTile(Tile& tile, bool isSilent) {
    if (!tile.isOnBoard) throw M3Exception(*this, "tile is not on board!");
    _tiles.erase(std::ranges::find(_tiles, &tile));
    tile.isOnBoard = false;
    if (listener) listener->OnBoardTileRemoved(tile, isSilent);
}

void BoardMech::Dispose() {
    for (Tile* tile : _tiles) {
        if (!tile->isOnBoard) throw M3Exception(*this, "tile is not on board!");
        tile->isOnBoard = false;
        Api().ReleaseTile(*tile);
    }
    _tiles.clear();
}

// Area and enabled cells are set by Load alone, so they are not kept here.
void BoardMech::KeepState(StateKeeper& keeper) {
    keeper.Keep(_tiles);
    for (BoardCell& cell : _cells) keeper.Keep(cell);
}

} // namespace Quillmont::Match3

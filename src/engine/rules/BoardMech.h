#pragma once
#include "engine/core/GridRect.h"
#include "engine/rules/BaseMech.h"
#include "engine/rules/BoardCell.h"
#include <deque>

namespace Quillmont::Match3 {

struct IBoardMechListener {
    virtual void OnBoardTileAdded(Tile& tile) = 0;
    virtual void OnBoardTileRemoved(Tile& tile, bool isSilent) = 0;
};

/// Owns the cells of a level and knows the tiles that lie on them or move between them. It leaves cells and tiles
/// unlinked; that is the hub's work.
class BoardMech final : public BaseMech {
public:
    static constexpr int ID = MechId::BOARD;
    IBoardMechListener* listener = nullptr;

    void Load(Level& level) override;
    void Dispose() override;
    void KeepState(StateKeeper& keeper) override;

    const GridRect& Area() const { return _area; }
    std::span<BoardCell> Cells() { return _cells; }                            ///< row by row
    std::span<BoardCell* const> EnabledCells() const { return _enabledCells; } ///< in the level's order
    std::span<Tile* const> Tiles() const { return _tiles; }                    ///< in the order in which they came
    BoardCell* GetCell(GridCell pos) {                                         ///< none outside the area
        return _area.HasCell(pos) ? &_cells[static_cast<std::size_t>(_area.IndexOfCell(pos))] : nullptr;
    }

    /// While loading: puts the tile on the board and into the cell, and tells nobody but the tile's view.
    void LoadTileInCell(Tile& tile, GridCell pos);
    void AddTile(Tile& tile);
    void RemoveTile(Tile& tile, bool isSilent);

private:
    GridRect _area;
    std::vector<BoardCell> _cells;
    std::vector<BoardCell*> _enabledCells;
    std::vector<Tile*> _tiles;
};

} // namespace Quillmont::Match3

/*
 * Turns cells into scene coordinates, moves objects between layers and connects the engine's board
 * to the tile views. Load makes this view the board's listener, so added and removed tiles reach
 * the tile views until Clear.
 */
#include "game/match3/views/BoardView.h"
#include "game/match3/gfx/BoardLayers.h"

namespace Quillmont::Game::M3 {

Rect BoardView::GetLocalRect(const GridRect& rect) {
    // The corner's y is the upper edge: row 2, col 1 with 3 columns and 2 rows gives x 1.12, y
    // -2.24, width 3.36, height 2.24.
    const Vec3 corner = GetLocalPosition(GridNode{rect.row, rect.col});
    return {corner.x, corner.y, static_cast<float>(rect.colCount) * CELL_SIZE,
            static_cast<float>(rect.rowCount) * CELL_SIZE};
}

Vec3 BoardView::GetVectorFromDir(GridDir dir) {
    if (dir == GridDir::RIGHT) return {1, 0};
    if (dir == GridDir::DOWN) return {0, -1};
    if (dir == GridDir::LEFT) return {-1, 0};
    if (dir == GridDir::UP) return {0, 1};
    return {};
}

void BoardView::TransferToLayer(Transform& object, Transform& layer) {
    object.SetParent(&layer);
    const Vec3 place = object.LocalPosition();
    object.SetLocalPosition({place.x, place.y, 0});
}

void BoardView::TransferToTileLayer(Transform& object) { TransferToLayer(object, Layers().fig1); }

void BoardView::Load(LevelRound& round) {
    _boardMech = &round.Api().Board();
    _tilesView.Load();
    _boardMech->listener = this;
}

void BoardView::Clear() {
    // The pointer is null before Load and after Clear, so there may be no board to leave.
    if (_boardMech) _boardMech->listener = nullptr;
    _tilesView.Clear();
    _boardMech = nullptr;
}

} // namespace Quillmont::Game::M3

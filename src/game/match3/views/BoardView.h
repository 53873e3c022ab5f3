#pragma once
#include "engine/core/GridRect.h"
#include "game/match3/Names.h"
#include "game/match3/views/TilesView.h"

namespace Quillmont::Game::M3 {

/// Where things stand: a cell is 1.12 units, columns go right, rows go down, and cell (0, 0) has its upper left corner
/// at the origin. It also makes and removes the views of tiles as the engine does with tiles.
class BoardView final : public IBoardMechListener, public Base::Instance<BoardView> {
public:
    static constexpr float CELL_SIZE = 1.12f;

    /// Of a point in cells: (0.5, 0.5) is the middle of the first cell.
    static constexpr Vec3 GetLocalPosition(float row, float col, float z = 0) {
        return {col * CELL_SIZE, -row * CELL_SIZE, z};
    }
    static constexpr Vec3 GetLocalPosition(GridPoint point, float deltaRow = 0, float deltaCol = 0, float z = 0) {
        return GetLocalPosition(point.row + deltaRow, point.col + deltaCol, z);
    }
    /// Of the upper left corner.
    static constexpr Vec3 GetLocalPosition(GridCell pos, float deltaRow = 0, float deltaCol = 0, float z = 0) {
        return GetLocalPosition(static_cast<float>(pos.row) + deltaRow, static_cast<float>(pos.col) + deltaCol, z);
    }
    static constexpr Vec3 GetLocalPosition(GridNode node, float deltaRow = 0, float deltaCol = 0, float z = 0) {
        return GetLocalPosition(static_cast<float>(node.row) + deltaRow, static_cast<float>(node.col) + deltaCol, z);
    }
    /// Of the middle of the edge.
    static Vec3 GetLocalPosition(GridEdge edge, float deltaRow = 0, float deltaCol = 0, float z = 0) {
        return GetLocalPosition(edge.CenterPoint(), deltaRow, deltaCol, z);
    }
    static constexpr Vec3 GetCellCenter(GridCell pos, float z = 0) { return GetLocalPosition(pos, 0.5f, 0.5f, z); }
    static Rect GetLocalRect(const GridRect& rect);
    /// A unit vector; none for diagonals.
    static Vec3 GetVectorFromDir(GridDir dir);

    /// Moves the object into another layer, where it stays in its place.
    static void TransferToLayer(Transform& object, Transform& layer);
    static void TransferToTileLayer(Transform& object);
    /// Into one of the layers in which things blow, above the tiles.
    static void TransferToExplosionLayer(Transform& object, Transform& layer) { TransferToLayer(object, layer); }

    void Load(LevelRound& round);
    void Clear();
    GridRect BoardArea() const { return _boardMech->Area(); }
    TilesView& Tiles() { return _tilesView; }

    void OnBoardTileAdded(Tile& tile) override { _tilesView.AddTileView(tile); }
    void OnBoardTileRemoved(Tile& tile, bool isSilent) override { _tilesView.RemoveTileView(tile, isSilent); }

private:
    BoardMech* _boardMech = nullptr;
    TilesView _tilesView;
};

} // namespace Quillmont::Game::M3

#pragma once
#include "engine/rules/Fwd.h"
#include "engine/rules/MechId.h"
#include <memory>
#include <string>

namespace Quillmont::Match3 {

struct ITileOwnMech;
struct IBoostTileMech;

struct ITilePositionListener {
    virtual void OnTilePositionChanged() = 0;
};
struct ITileColorListener {
    virtual void OnTileColorChanged() = 0;
};

/// Where a tile of one class goes back to.
struct ITilePool {
    virtual ~ITilePool() = default;
    virtual void ReleaseTile(Tile& tile) = 0;
    /// For snapshots: a copy of a tile, and a released tile made what it was.
    virtual std::unique_ptr<Tile> CopyTile(const Tile& tile) const = 0;
    virtual void RestoreTile(Tile& place, const Tile& content) = 0;
};

/// Something that lies in a cell or moves between cells. Made by MechApi::CreateTile from a pool of its class, so
/// its fields outlive its life: PerformClear puts those of a derived class back. Snapshots copy tiles whole.
class Tile {
public:
    Tile() = default;
    virtual ~Tile() = default;

    /// 1, 2, 3 and so on in the order of making; 0 when it lies in its pool.
    int Id() const { return _id; }
    /// Below 1 means no colour.
    int ColorId() const { return _colorId; }
    /// In cell units; in cell (r, c) it is (r, c).
    GridPoint Pos() const { return _pos; }
    BaseMech* ParentMech() const { return _parentMech; }
    int ParentMechId() const { return _parentMechId; }
    /// The parent mech, when it owns its tiles.
    ITileOwnMech* Owner() const { return _owner; }
    /// The parent mech, when this is a boost tile.
    IBoostTileMech* BoostMech() const { return _boostMech; }
    bool IsSimpleTile() const { return _parentMechId == MechId::SIMPLE_TILE; }
    bool IsInPool() const { return _id == 0; }

    void Move(GridPoint pos);
    void Move(GridCell cellPos) { Move(GridPoint(cellPos.TopLeftNode())); }
    void ChangeColor(int newColorId);
    /// Halves go to the even neighbour.
    GridCell NearestGridCell() const;
    /// (id7,red,2.000,3.000)
    virtual std::string Text() const;

    BoardCell* fixedCell = nullptr;
    GravityMoveProcess* fall = nullptr; ///< gravity's; set while the tile falls
    std::int16_t colorLockCount = 0;    ///< above 0 the colour does not count
    std::int16_t movingLockCount = 0;   ///< above 0 it does not fall
    std::int16_t hitLockCount = 0;      ///< above 0 it cannot be hit
    bool isOnBoard = false;
    bool isColorType = false; ///< matches by colour once it has one
    bool hasColor = false;
    ITilePositionListener* positionListener = nullptr;
    ITileColorListener* colorListener = nullptr;

protected:
    /// Puts the fields of a derived class back when the tile goes to its pool.
    virtual void PerformClear() {}

private:
    friend class MechApi;
    void Clear();

    int _id = 0;
    int _colorId = 0;
    int _parentMechId = MechId::NONE;
    bool _isOnActivePageMoving = false; ///< counts as on the page while it moves
    bool _hasUnknownPage = false;       ///< put on the board, and neither fixed nor moving since
    GridPoint _pos;
    ITileOwnMech* _owner = nullptr;
    IBoostTileMech* _boostMech = nullptr;
    BaseMech* _parentMech = nullptr;
    ITilePool* _parentPool = nullptr;
    Tile* _previous = nullptr; ///< the hub's list of all tiles, in the order of making
    Tile* _next = nullptr;
};

/// A tile for later: none once the tile has died, even when its place in memory has another life. Capture this in
/// whatever runs after a delay.
class TileRef {
public:
    TileRef() = default;
    TileRef(Tile* tile) : _tile(tile), _id(tile ? tile->Id() : 0) {}
    TileRef(Tile& tile) : TileRef(&tile) {}
    Tile* Get() const { return _tile && _tile->Id() == _id ? _tile : nullptr; }

private:
    Tile* _tile = nullptr;
    int _id = 0;
};

/// A kind of tile: the mech that makes it and the kind within that mech.
struct TileVariant {
    int parentMechId = 0;
    int subId = 0;

    friend constexpr bool operator==(TileVariant, TileVariant) = default;
    constexpr int HashCode() const { return subId ^ (parentMechId << 6); }
    std::string Text() const;
};

} // namespace Quillmont::Match3

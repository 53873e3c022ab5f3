#pragma once
#include "base/OrderedMap.h"
#include "game/match3/views/TileView.h"

namespace Quillmont::Game::M3 {

/// The views of one kind of tile.
class TileViewPool : public M3GoPool<TileView> {};

template<class View>
class TileViewPoolOf final : public TileViewPool {
private:
    std::unique_ptr<M3PoolableGo> CreateNewInstance(Transform& parent) override {
        auto view = std::make_unique<View>();
        view->InitDisplay(parent);
        return view;
    }
};

/// A pool for each mech whose tiles can be seen; which, says the list of views.
class TileViewFactory {
public:
    /// Makes the pools that the round needs, and fills them for its tiles and those to come.
    void Populate(LevelRound& round);
    /// Throws when tiles of the mech have no view.
    TileView& GetTileViewInstanceForMechId(int mechId, Transform& parent);

private:
    TileViewPool* GetPool(int mechId);
    std::array<std::unique_ptr<TileViewPool>, MechId::LIMIT> _pools;
};

/// Knows which view belongs to which tile.
class TilesView final : public Base::Instance<TilesView> {
public:
    Event<Tile&, TileView&> TileViewAddedEvent;
    Event<Tile&, TileView&> TileViewRemoveEvent; ///< its view is still there

    void Load();
    void Clear();
    void PopulateGfx(LevelRound& round) { _tileViewFactory.Populate(round); }

    /// Nothing when it has one.
    void AddTileView(Tile& tile);
    /// Lets the destroying views show the end of the tile; silently, it goes its own way.
    void RemoveTileView(Tile& tile, bool isSilent);

    /// A view for a tile that is not on the board: on a screen, in flight. Whoever asks for it releases it.
    TileView& CreateUnlinkedTileView(Tile& tile, Transform& parent);
    TileView& UnlinkTileView(Tile& tile);
    void LinkTileView(Tile& tile, TileView& tileView);

    TileView* GetTileViewByModel(const Tile* tile) const;
    TileView* GetTileViewInCell(const BoardCell& cell) const { return GetTileViewByModel(cell.fixedTile); }
    template<class View>
    View* GetTileViewAs(const Tile* tile) const {
        return dynamic_cast<View*>(GetTileViewByModel(tile));
    }
    std::size_t Count() const { return _tileViewsByModel.Count(); }

    void FreezeTileInCell(const BoardCell& cell);
    void UnfreezeTileInCell(const BoardCell& cell, bool iceDestroyMode);

    /// Tiles that rise or drop into their places; touches wait for them.
    int floatingAnimCount = 0;

private:
    Base::OrderedMap<const Tile*, TileView*> _tileViewsByModel;
    TileViewFactory _tileViewFactory;
    std::vector<ITileDestroyingMechView*> _destroyingViews; ///< by their order
};

} // namespace Quillmont::Game::M3

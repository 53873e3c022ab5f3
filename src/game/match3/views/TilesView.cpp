/*
 * Keeps the map from tiles to their views, and the pools that lend those views. Load fills the map
 * and collects the destroying views; RemoveTileView offers them the tile before its view is
 * released. A linked view is released by RemoveTileView or Clear, while one that was unlinked, or
 * made without a link, is up to whoever holds it.
 */
#include "game/match3/views/TilesView.h"
#include "base/Text.h"
#include "engine/core/M3Exception.h"
#include "game/match3/gfx/BoardLayers.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

void TileViewFactory::Populate(LevelRound& round) {
    // Views wanted are the tiles there are now plus the reserve of the kind: 20 tiles and a
    // reserve of 16 ask for 36.
    std::array<int, MechId::LIMIT> counts{};
    round.Api().ForEachExistentTile([&](const Tile& tile) { ++counts[static_cast<std::size_t>(tile.ParentMechId())]; });
    for (const MechViewRow& row : MechViews())
        if (row.kind && row.kind->createTileViewPool && round.HasMech(row.mechId))
            GetPool(row.mechId)->Populate(counts[static_cast<std::size_t>(row.mechId)] + row.kind->tileViewReserve);
}

TileViewPool* TileViewFactory::GetPool(int mechId) {
    // The pool is made when it is first asked for. The id is used as an index, so it must lie from
    // 0 to below MechId::LIMIT; null means that the mech has no tile views.
    std::unique_ptr<TileViewPool>& pool = _pools[static_cast<std::size_t>(mechId)];
    const MechViewKind* kind = pool ? nullptr : FindMechViewKind(mechId);
    if (kind && kind->createTileViewPool) pool = kind->createTileViewPool();
    return pool.get();
}

TileView& TileViewFactory::GetTileViewInstanceForMechId(int mechId, Transform& parent) {
    if (TileViewPool* pool = GetPool(mechId)) return pool->GetInstance(parent);
    throw Base::Error(Base::Format("Can't create tile view for mech: {0}", mechId));
}

void TilesView::Load() {
    LevelRoundView& round = LevelRoundView::Get();
    for (Tile* tile : round.Api().BoardTiles()) AddTileView(*tile);
    _destroyingViews = round.GetMechViewsOfType<ITileDestroyingMechView>();
    // The sort is stable, so views of equal order keep the sequence in which the round view gave
    // them.
    std::stable_sort(_destroyingViews.begin(), _destroyingViews.end(),
                     [](auto* a, auto* b) { return a->ViewDestroyOrder() < b->ViewDestroyOrder(); });
}

void TilesView::Clear() {
    // The map is emptied before the first release, so a lookup made meanwhile finds no view that
    // is on its way out.
    for (const auto& [tile, view] : std::exchange(_tileViewsByModel, {})) view->Release();
    _destroyingViews.clear();
    floatingAnimCount = 0;
}

void TilesView::AddTileView(Tile& tile) {
    if (GetTileViewByModel(&tile)) return;
    TileView& view = _tileViewFactory.GetTileViewInstanceForMechId(tile.ParentMechId(), Layers().fig1);
    view.Load(tile);
    LinkTileView(tile, view);
}

void TilesView::RemoveTileView(Tile& tile, bool isSilent) {
    TileView* view = GetTileViewByModel(&tile);
    if (!view) return;
    // The tile stays linked during the event and while the destroying views are asked, so they can
    // still look its view up.
    TileViewRemoveEvent(tile, *view);
    TileDestruction destruction;
    if (!isSilent)
        for (ITileDestroyingMechView* destroying : _destroyingViews)
            if (destruction = destroying->TryShowDestroyTile(tile); destruction.isHandled) break;
    // A silent removal comes here too, as it asks no destroying view.
    if (!destruction.isHandled) view->ShowBlow();
    _tileViewsByModel.Remove(&tile);
    if (!destruction.keepsTileView) view->Release();
}

// The view does not enter the map, so Clear will not release it, and TileViewAddedEvent waits for
// LinkTileView.
TileView& TilesView::CreateUnlinkedTileView(Tile& tile, Transform& parent) {
    try {
        TileView& view = _tileViewFactory.GetTileViewInstanceForMechId(tile.ParentMechId(), parent);
        view.Load(tile);
        return view;
    } catch (const std::exception& error) {
        throw M3Exception("TilesView", "CreateUnlinkedTileView error!", error.what());
    }
}

// Raises no event and releases nothing; the view can be linked again, even to another tile.
TileView& TilesView::UnlinkTileView(Tile& tile) {
    TileView* view = GetTileViewByModel(&tile);
    if (!view) throw Base::Error("tile has no view: " + tile.Text());
    _tileViewsByModel.Remove(&tile);
    return *view;
}

void TilesView::LinkTileView(Tile& tile, TileView& tileView) {
    if (!_tileViewsByModel.Add(&tile, &tileView)) throw Base::Error("tile has a view already: " + tile.Text());
    TileViewAddedEvent(tile, tileView);
}

TileView* TilesView::GetTileViewByModel(const Tile* tile) const {
    TileView* const* found = _tileViewsByModel.Find(tile);
    return found ? *found : nullptr;
}

void TilesView::FreezeTileInCell(const BoardCell& cell) {
    // A null fixedTile simply finds no view, since the keys of the map are addresses of real
    // tiles.
    if (TileView* view = GetTileViewInCell(cell)) view->Freeze();
}

void TilesView::UnfreezeTileInCell(const BoardCell& cell, bool iceDestroyMode) {
    if (TileView* view = GetTileViewInCell(cell)) view->Unfreeze(iceDestroyMode);
}

} // namespace Quillmont::Game::M3

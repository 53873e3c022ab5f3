/*
 * Runs the life of a tile: it is entered into a linked list of existing tiles, put on the board,
 * fixed in and freed from cells, and at last released to its pool. A tile and its cell point at
 * each other, and board tiles without a cell are kept in a separate list. While pages are tracked,
 * listeners hear when a tile enters or leaves the active one. Reactions may move or kill the tile
 * at hand, so state is changed before mechs are told. Saving copies each tile along with its
 * address, and loading restores it in the same place.
 */
#include "base/ScopeGuard.h"
#include "engine/core/M3Exception.h"
#include "engine/mechs/gravity/GravityCell.h"
#include "engine/rules/M3Diff.h"
#include "engine/rules/MechApi.h"
#include "engine/rules/RoundState.h"
#include <atomic>

/// Tiles: making, placing, moving, killing, hiding, and knowing which of them are on the page in sight.
namespace Quillmont::Match3 {
namespace {

void RemoveFrom(std::vector<Tile*>& tiles, const Tile& tile) {
    // Compares addresses, not contents. A tile that isn't listed is no error, and callers rely on
    // that instead of asking first.
    if (const auto found = std::ranges::find(tiles, &tile); found != tiles.end()) tiles.erase(found);
}

} // namespace

int MechApi::NewTileClass() {
    // Shared by all MechApi objects: the first call gives 0, the next 1. Being atomic, it never
    // hands one number to two threads.
    static std::atomic<int> count = 0;
    return count++;
}

void MechApi::EnterTile(Tile& tile, BaseMech& parentMech, ITilePool& pool, bool isColorType, bool hasColor,
                        int colorId) {
    // The counter is saved with the state, so after a load numbering goes on from the saved value.
    tile._id = ++_tileIdCounter;
    tile._parentMech = &parentMech;
    tile._parentMechId = parentMech.Id();
    tile._parentPool = &pool;
    tile._colorId = colorId;
    LinkTile(tile);
    tile.isColorType = isColorType;
    tile.hasColor = hasColor;
    // Comes last so that the painter meets a tile with its colour, parent and links filled in.
    _painterMech->OnTileCreated(tile);
}

void MechApi::LinkTile(Tile& tile) {
    // Appends at the tail. With an empty list the tile becomes both first and last; otherwise the
    // old last tile points on to it.
    tile._previous = _lastTile;
    tile._next = nullptr;
    (_lastTile ? _lastTile->_next : _firstTile) = &tile;
    _lastTile = &tile;
}

void MechApi::ReleaseTile(Tile& tile) {
    // A second release would unlink the tile through links that are no longer its own and damage
    // the list.
    if (tile.IsInPool()) throw M3Exception(*this, "tile already released!");
    (tile._previous ? tile._previous->_next : _firstTile) = tile._next;
    (tile._next ? tile._next->_previous : _lastTile) = tile._previous;
    // The tile leaves the list before this, since its links are needed for that. Clear has to
    // leave the parent pool alone, as the next line uses it.
    tile.Clear();
    tile._parentPool->ReleaseTile(tile);
}

void MechApi::AddTileOnBoard(Tile& tile) {
    // Where the tile belongs is not known until it is fixed or starts to move, so the message
    // about entering the page is put off till then.
    if (IsTrackingPages() && !_tileRevealingInProgress) tile._hasUnknownPage = true;
    _boardMech->AddTile(tile);
    // A tile taken off by HideTile keeps its fixedCell, so it can come back here already having a
    // cell.
    if (!tile.fixedCell) _unfixedTiles.push_back(&tile);
}

void MechApi::FixTileInCell(Tile& tile, BoardCell& cell, bool ignoreNotification) {
    if (tile.IsInPool()) throw M3Exception(*this, "Can't use tile which is in pool!");
    if (tile._hasUnknownPage && !_tileRevealingInProgress) {
        tile._hasUnknownPage = false;
        if (cell.IsOnActivePage())
            for (ITileMovingListenMech* mech : _tileMovingListenMechs) mech->OnTileEnteredActivePage(tile);
    }
    // Neither an earlier cell of the tile nor an earlier tile of the cell is unlinked here; the
    // caller must have freed both. Fixing a tile again in its own cell is fine, and RevealTile
    // does so.
    tile.fixedCell = &cell;
    cell.fixedTile = &tile;
    if (cell.gravityCell) cell.gravityCell->NoteOtherTile();
    tile.Move(cell.Pos());
    RemoveFrom(_unfixedTiles, tile);
    if (ignoreNotification) return;
    for (ITileFixStateReactMech* mech : _tileFixStateReactMechs) {
        // A mech told earlier may have moved or killed the tile, and then the news is stale for
        // the rest.
        if (tile.fixedCell != &cell || cell.fixedTile != &tile) return;
        mech->OnTileFixedInCell(tile, cell);
    }
}

void MechApi::UnfixTileFromCell(Tile& tile, bool ignoreNotification) {
    // The tile must be fixed; there is no check for null.
    BoardCell& cell = *tile.fixedCell;
    tile.fixedCell = nullptr;
    cell.fixedTile = nullptr;
    if (cell.gravityCell) cell.gravityCell->NoteOtherTile();
    _unfixedTiles.push_back(&tile);
    if (ignoreNotification) return;
    // Both links are cut by now, so mechs that look at the cell find it empty. One of them may
    // fill it at once, in which case the loop below tells nobody.
    OnFixTilesInCellAffected(cell);
    for (ITileFixStateReactMech* mech : _tileFixStateReactMechs) {
        if (tile.fixedCell || cell.fixedTile) return;
        mech->OnTileUnfixedFromCell(tile, cell);
    }
}

void MechApi::KillTile(Tile& tile, bool isSilent) {
    // The page is read from the fixed cell, so this has to happen before the tile is unfixed.
    ForgetPageOf(tile);
    if (tile.fixedCell) {
        // Unfixing sets off reactions to the free cell, so gravity gets its hold on it first.
        _gravityMech->HoldCellOfKilledTile(*tile.fixedCell);
        UnfixTileFromCell(tile);
    }
    RemoveFrom(_unfixedTiles, tile);
    // Listeners get the tile before its release clears it.
    for (ITileKillListenMech* mech : _tileKillListenMechs) mech->OnBeforeTileKill(tile, isSilent);
    // A tile that a cover has hidden is already off the board.
    if (tile.isOnBoard) _boardMech->RemoveTile(tile, isSilent);
    ReleaseTile(tile);
}

void MechApi::SmartRemoveTileFromBoard(Tile& tile) {
    ForgetPageOf(tile);
    if (tile.fixedCell) UnfixTileFromCell(tile, true);
    RemoveFrom(_unfixedTiles, tile);
    // Unlike KillTile, this tells no kill listeners and doesn't release the tile, so the caller
    // still has it to use or to release.
    _boardMech->RemoveTile(tile, true);
}

void MechApi::ExchangeOnBoardTile(Tile& srcTile, Tile& destTile) {
    if (!srcTile.isOnBoard) throw M3Exception(*this, "srcTile for exchange must be on board!");
    if (destTile.isOnBoard) throw M3Exception(*this, "destTile for exchange must not be on board!");
    // Taking the tile off clears its cell and both page flags, so they are copied beforehand and
    // handed to the new tile below.
    BoardCell* cell = srcTile.fixedCell;
    const bool hasUnknownPage = srcTile._hasUnknownPage, isOnActivePageMoving = srcTile._isOnActivePageMoving;
    SmartRemoveTileFromBoard(srcTile);
    AddTileOnBoard(destTile);
    if (cell) FixTileInCell(destTile, *cell, true);
    else destTile.Move(srcTile.Pos());
    destTile._hasUnknownPage = hasUnknownPage;
    destTile._isOnActivePageMoving = isOnActivePageMoving;
    for (ITileExchangeListenMech* mech : _tileExchangeListenMechs) mech->OnTileExchanged(srcTile, destTile);
}

void MechApi::HideTile(Tile& tile) {
    if (!tile.hasColor) _hiddenUncoloredTiles.push_back(&tile);
    // The tile keeps its fixedCell; the cell is noted so that UnfixHiddenTiles can cut the link
    // later.
    if (tile.fixedCell) _cellsHidingTiles.Add(*tile.fixedCell);
    RemoveFrom(_unfixedTiles, tile);
    _boardMech->RemoveTile(tile, true);
}

void MechApi::RevealTile(Tile& tile, BoardCell& cell, bool revealCell, bool ignoreFixTileNotification) {
    {
        // While this is set the tile gets no unknown page. It ends with the braces, because tiles
        // brought by the notifications below must be tracked as usual.
        const Base::ScopedValue revealing(_tileRevealingInProgress, true);
        AddTileOnBoard(tile);
        FixTileInCell(tile, cell, true);
    }
    if (!ignoreFixTileNotification) FixTileInCell(tile, cell); // it may match at once, and that may bring new tiles
    if (revealCell) _cellsHidingTiles.Remove(cell);
    RemoveFrom(_hiddenUncoloredTiles, tile);
}

/// Covers took their tiles off the board while the level loaded; now the cells are told that they are free.
void MechApi::UnfixHiddenTiles() {
    for (BoardCell& cell : _cellsHidingTiles) {
        if (!cell.fixedTile) continue;
        Tile& tile = *cell.fixedTile;
        UnfixTileFromCell(tile);
        // Unfixing has just listed the tile as a loose one, but it isn't on the board, so it is
        // taken out again.
        RemoveFrom(_unfixedTiles, tile);
    }
}

bool MechApi::IsOnActivePage(const Tile& tile) const {
    return tile._isOnActivePageMoving || (tile.fixedCell && tile.fixedCell->IsOnActivePage());
}

void MechApi::ForgetPageOf(Tile& tile) {
    if (!IsTrackingPages()) return;
    tile._hasUnknownPage = false;
    // Listeners are told of leaving only if the tile counted as being on the page.
    if (!IsOnActivePage(tile)) return;
    tile._isOnActivePageMoving = false;
    for (ITileMovingListenMech* mech : _tileMovingListenMechs) mech->OnTileLeftActivePage(tile);
}

void MechApi::OnTileMovingStart(Tile& movingTile, const BoardCell& toCell, const BoardCell* fromCell) {
    if (!IsTrackingPages()) return;
    movingTile._hasUnknownPage = false;
    // A tile that starts on the page is already known there, so it just gets the flag. One coming
    // from outside counts as entered from the start of its move.
    if (fromCell && fromCell->IsOnActivePage()) movingTile._isOnActivePageMoving = true;
    else if (toCell.IsOnActivePage()) {
        movingTile._isOnActivePageMoving = true;
        for (ITileMovingListenMech* mech : _tileMovingListenMechs) mech->OnTileEnteredActivePage(movingTile);
    }
}

void MechApi::OnTileMovingFinish(Tile& movingTile, const BoardCell& toCell, const BoardCell* fromCell) {
    if (!IsTrackingPages()) return;
    movingTile._isOnActivePageMoving = false;
    // Leaving is reported at the end of the move. So from a page cell to one outside, the tile
    // stays on the page all the way and leaves here.
    if (fromCell && fromCell->IsOnActivePage() && !toCell.IsOnActivePage())
        for (ITileMovingListenMech* mech : _tileMovingListenMechs) mech->OnTileLeftActivePage(movingTile);
}

std::vector<Tile*> MechApi::GetTilesInArea(const GridRect& area) const {
    std::vector<Tile*> tiles;
    for (Tile* tile : BoardTiles())
        if (area.HasCell(tile->NearestGridCell())) tiles.push_back(tile);
    return tiles;
}

bool MechApi::IsUnhiddenTileOfColor(const Tile& tile, int colorId) const {
    if (!tile.hasColor || tile.ColorId() != colorId || tile.colorLockCount != 0) return false;
    const BoardCell* cell = GetBoardCell(tile.NearestGridCell());
    if (!cell || IsCellHidden(*cell)) return false;
    // A loose tile has no cell that could forbid activity, so just a fixed one is asked about.
    return !tile.fixedCell || TestActivityAllowedAtCell(*tile.fixedCell);
}

int MechApi::GetMostCommonTileColorIdOnBoard() const {
    std::array<int, M3Diff::COLOR_COUNT + 1> counts{};
    for (const Tile* tile : BoardTiles())
        if (tile->hasColor && tile->colorLockCount == 0 && M3Diff::IsColorId(tile->ColorId()))
            ++counts[static_cast<std::size_t>(tile->ColorId())];
    // On a tie the lowest id wins: if ids 1 and 3 both count 7, the result is 1. With no tile
    // counted the result is 0.
    return static_cast<int>(std::ranges::max_element(counts) - counts.begin());
}

BoardCell* MechApi::GetNearestToTileCell(const Tile& tile) const {
    return tile.fixedCell ? tile.fixedCell : GetBoardCell(tile.NearestGridCell());
}

template<class Create>
bool MechApi::TrySpawnForDebug(GridCell targetPos, Create create) {
    BoardCell* cell = GetBoardCell(targetPos);
    // Holes and elements have no place for it, nor a cell that another tile is to come to.
    if (!cell || !cell->IsEnabled() || cell->tileFixLockCount > 0 || TestCellTileSlotOccupied(*cell) ||
        _cellsHidingTiles.Contains(cell) || _gravityMech->FindTileWhichIsMovingToCell(*cell))
        return false;
    // The lock keeps the cell from being filled between the kill and the placing of the new tile.
    // The tile is created after all checks, so a refusal leaves nothing behind.
    AddCellLock(*cell);
    if (cell->fixedTile) KillTile(*cell->fixedTile, true);
    Tile& tile = create();
    AddTileOnBoard(tile);
    FixTileInCell(tile, *cell);
    RemoveCellLock(*cell);
    return true;
}

bool MechApi::TrySpawnSimpleTileForDebug(GridCell targetPos, int colorId) {
    return TrySpawnForDebug(targetPos, [&]() -> Tile& { return _simpleTileMech->CreateTile(true, colorId); });
}

bool MechApi::TrySpawnBoostTileForDebug(GridCell targetPos, int boostTileMechId, GridOrient boostTileOrient) {
    IBoostTileMech* mech = FindMech<IBoostTileMech>(boostTileMechId);
    return mech && TrySpawnForDebug(targetPos, [&]() -> Tile& { return mech->CreateTileWithOrient(boostTileOrient); });
}

void MechApi::SaveState(MechApiState& state) {
    _random.SaveState(state);
    // Appends to the list, so the state has to come in empty. The address is kept beside the copy
    // because the saved fields point to tiles.
    ForEachExistentTile([&](Tile& tile) { state.existentTiles.push_back({&tile, tile._parentPool->CopyTile(tile)}); });
    KeepFields(StateKeeper::ForSaving(state.fields));
}

void MechApi::LoadState(const MechApiState& state) {
    _random.LoadState(state);
    while (_firstTile) ReleaseTile(*_firstTile);
    for (const auto& [place, content] : state.existentTiles) {
        // Writing back to the old address keeps pointers in the saved fields valid. The pool is
        // taken from the copy, as the place itself was released above.
        content->_parentPool->RestoreTile(*place, *content);
        LinkTile(*place);
    }
    KeepFields(StateKeeper::ForLoading(state.fields));
}

void MechApi::KeepFields(StateKeeper keeper) {
    // One list serves both saving and loading, so the two can't drift apart. A new member that
    // must survive a rollback belongs here.
    keeper.Keep(_tileIdCounter, _unfixedTiles, _cellsHidingTiles, _hiddenCells, _unhiddenCells, _activePageBoardCells,
                _activePageEnabledBoardCells, _assistActionWasUsed, _freeAssistActionWasUsed);
}

} // namespace Quillmont::Match3

#pragma once
#include "engine/rules/ActivePageTileCountBalanceHelper.h"

namespace Quillmont::Match3 {

/// The tiles that a mech has in the round, in the order of making, and the limits on making more: one for the round,
/// one for the page in sight. The mech hands on what it hears of tiles and pages.
template<class T>
class TileStock {
public:
    static constexpr int NO_LIMIT = std::numeric_limits<int>::max();

    explicit TileStock(const BaseMech& ownerMech) : _ownerMech(ownerMech), _pageBalance(ownerMech) {}

    /// No tile is made beyond `maxTotal`, so none at all for 0; a `maxOnBoard` below 1 is no limit.
    void Load(int maxTotal, int maxOnBoard) {
        _creationProgress.Load(maxTotal);
        _pageBalance.Load(maxOnBoard);
    }
    void PostLoad() { _pageBalance.PostLoad(_tiles); }

    void Add(T& tile) {
        _tiles.push_back(&tile);
        _creationProgress.Increment();
    }
    /// For OnBeforeTileKill: the tile as one of these, or none when it is another mech's.
    T* Remove(Tile& tile) {
        if (tile.ParentMech() != &_ownerMech) return nullptr;
        _tiles.erase(std::ranges::find(_tiles, &tile));
        return static_cast<T*>(&tile);
    }

    const std::vector<T*>& Tiles() const { return _tiles; }
    auto begin() const { return _tiles.begin(); }
    auto end() const { return _tiles.end(); }

    /// For limits that follow a goal.
    void SetMaxTotal(int maxTotal) { _creationProgress.ShiftTotalCount(maxTotal - MaxTotal()); }
    int MaxTotal() const { return _creationProgress.TotalCount(); }
    const M3CountRelation& CreationProgress() const { return _creationProgress; }
    /// The limit of the round counts only when a tile is to be made now.
    bool AllowsGeneration(bool checkCreationAllowed) const {
        return !(checkCreationAllowed && _creationProgress.IsComplete()) && !_pageBalance.IsComplete();
    }
    /// Whether one more may be made when so many are promised already.
    bool HasRoomBeside(int promisedCount) const {
        return promisedCount + _creationProgress.CurrentCount() < MaxTotal() &&
               !_pageBalance.IsCompleteWithAddition(promisedCount);
    }
    bool HasTilesOnActivePage() const { return _pageBalance.CurrentCount() > 0; }

    void ReactOnProgressionPageChanged() { _pageBalance.ReactOnProgressionPageChanged(_tiles); }
    void OnTileEnteredActivePage(const Tile& tile) { _pageBalance.OnTileEnteredActivePage(tile); }
    void OnTileLeftActivePage(const Tile& tile) { _pageBalance.OnTileLeftActivePage(tile); }
    /// Whether no tile would be left behind, on the board or to come.
    bool AllowsPageSwitch(const GridRect& currentPageArea, const GridRect& nextPageArea) const {
        const bool leavesTile = std::ranges::any_of(_tiles, [&](const T* tile) {
            return tile->isOnBoard && IsLeftBehind(tile->NearestGridCell(), currentPageArea, nextPageArea);
        });
        return !leavesTile && _ownerMech.Api().AllowsProgressionPageSwitchByTileGenerators(
                                  {_ownerMech.Id()}, currentPageArea, nextPageArea);
    }

    void KeepState(StateKeeper& keeper) {
        keeper.Keep(_tiles, _creationProgress);
        _pageBalance.KeepState(keeper);
    }

private:
    const BaseMech& _ownerMech;
    std::vector<T*> _tiles;
    M3CountRelation _creationProgress;
    ActivePageTileCountBalanceHelper _pageBalance;
};

} // namespace Quillmont::Match3

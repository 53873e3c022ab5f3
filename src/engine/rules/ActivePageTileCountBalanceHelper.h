#pragma once
#include "engine/core/M3CountRelation.h"
#include "engine/rules/MechApi.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

/// Counts the tiles of one mech on the page in sight against the most that may be there. The mech hands on what it
/// hears of its tiles.
class ActivePageTileCountBalanceHelper {
public:
    explicit ActivePageTileCountBalanceHelper(const BaseMech& ownerMech) : _ownerMech(ownerMech) {}

    /// Below 1 there is no limit.
    void Load(int maxOnBoard);
    template<class Tiles>
    void PostLoad(const Tiles& tiles) {
        for (const Tile* tile : tiles)
            if (tile->fixedCell && tile->fixedCell->IsOnActivePage()) _balance.Increment();
    }
    template<class Tiles>
    void ReactOnProgressionPageChanged(const Tiles& tiles) {
        _balance.ResetCurrentCount();
        for (const Tile* tile : tiles) {
            const BoardCell* cell = _ownerMech.Api().GetNearestToTileCell(*tile);
            if (cell && cell->IsOnActivePage()) _balance.Increment();
        }
    }
    void OnTileEnteredActivePage(const Tile& tile);
    void OnTileLeftActivePage(const Tile& tile);

    bool IsComplete() const { return _balance.IsComplete(); }
    bool IsCompleteWithAddition(int additionalCurrentCount) const;
    int CurrentCount() const { return _balance.CurrentCount(); }
    void KeepState(StateKeeper& keeper) { keeper.Keep(_balance); }

private:
    const BaseMech& _ownerMech;
    M3CountRelation _balance;
};

} // namespace Quillmont::Match3

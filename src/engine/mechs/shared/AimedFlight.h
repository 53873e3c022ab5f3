#pragma once
#include "engine/mechs/moves/HitMech.h"
#include "engine/mechs/shared/Aiming.h"
#include "engine/mechs/shared/GroupedTargets.h"

namespace Quillmont::Match3 {

/// A new tile on its way to a cell, where it takes the place of what lies there.
struct AimedFlight {
    const void* origin = nullptr; ///< the object that shot it, which may be gone
    GridPoint startPoint;
    Tile* transferringTile = nullptr;
    BoardCell* destCell = nullptr;
    TileRef destTile = {};
    int itemIndex = 0;
    int startTime = 0;
    int duration = 0;
};

struct IAimedFlightListener {
    virtual void OnFlightStarted(AimedFlight&) {}
    virtual void OnFlightDone(AimedFlight&) {}
};

/// The flights of a mech that shoots tiles. From start to landing the cell and its tile are closed to all, and nobody
/// else aims there. The mech's listener is an IAimedFlightListener.
template<class M>
class AimedFlights : public ITvAffectMech,
                     public ILollipopBoxAffectMech,
                     public IFixTilesInCellAffectMech,
                     public ITileSpawnOrReplaceAffectMech {
public:
    /// In the order in which they began.
    const std::vector<AimedFlight*>& Flights() const { return _flights; }

    bool AllowsTvAimingToTile(const Tile& tile) const override { return !IsAimedAt(tile); }
    bool AllowsTvAimingToCell(const BoardCell& cell) const override { return !IsAimedAt(cell); }
    bool AllowsLollipopBoxAimingToTile(const Tile& tile) const override { return !IsAimedAt(tile); }
    bool AllowsLollipopBoxAimingToCell(const BoardCell& cell) const override { return !IsAimedAt(cell); }
    bool AllowsFixTilesInCell(const BoardCell& cell) const override { return !IsAimedAt(cell); }
    bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const override { return !IsAimedAt(cell); }

protected:
    /// `flight` names origin, start point, tile and what else the views need.
    void StartFlight(const AimedFlight& flight, const AimingTarget& target, TransferCoefs coefs) {
        MechApi& api = Hub();
        AimedFlight& started = _pool.GetItem();
        _flights.push_back(&started);
        started = flight;
        started.destCell = target.cell;
        started.destTile = target.tile;
        started.startTime = api.LevelRoundPassedTime();
        started.duration = coefs.GetDuration(GridPoint(target.cell->Pos().TopLeftNode()) - flight.startPoint, 1);
        if (target.tile) {
            api.AddTileMovingLock(*target.tile);
            api.AddTileColorLock(*target.tile);
            api.HitMech().AddTileHitLock(*target.tile);
        }
        api.AddCellLock(*target.cell);
        api.ScheduleAction(started.duration, [this, &started] { Land(started); });
        if (auto* listener = Self().listener) listener->OnFlightStarted(started);
    }

private:
    M& Self() { return static_cast<M&>(*this); }
    MechApi& Hub() { return Self().Api(); }
    bool IsAimedAt(const BoardCell& cell) const {
        return std::ranges::any_of(_flights, [&](const AimedFlight* flight) { return flight->destCell == &cell; });
    }
    bool IsAimedAt(const Tile& tile) const {
        return std::ranges::any_of(_flights,
                                   [&](const AimedFlight* flight) { return flight->destTile.Get() == &tile; });
    }

    void Land(AimedFlight& flight) {
        MechApi& api = Hub();
        if (auto* listener = Self().listener) listener->OnFlightDone(flight);
        Tile* oldTile = flight.destTile.Get();
        if (oldTile) {
            api.HitMech().RemoveTileHitLock(*oldTile);
            api.RemoveTileMovingLock(*oldTile, true);
            api.RemoveTileColorLock(*oldTile);
        }
        BoardCell& cell = *flight.destCell;
        api.SpawnMech().StartSpawnProcess(*flight.transferringTile, cell);
        if (oldTile) api.KillTile(*oldTile, true);
        api.RemoveCellLock(cell);
        _flights.erase(std::ranges::find(_flights, &flight));
        _pool.ReleaseItem(flight);
        api.OnFixTilesInCellAffected(cell);
    }

    M3Pool<AimedFlight> _pool;
    std::vector<AimedFlight*> _flights;
};

} // namespace Quillmont::Match3

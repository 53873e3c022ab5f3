#pragma once
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/moves/SwapMech.h"
#include "engine/rules/MechApi.h"
#include <deque>

namespace Quillmont::Match3 {

class BoostTileGoalMech;

/// What an effect starts from. The mech that runs the effect lends it out, and takes it back when the effect begins.
class BoostEffectOptions {
public:
    virtual ~BoostEffectOptions() = default;
    virtual void Init(GridCell newEpicenterPos, const IParquetCarryProcess* newParentParquetCarryProcess);

    GridCell epicenterPos;
    const IParquetCarryProcess* parentParquetCarryProcess = nullptr;
    bool includeEpicenterInProcess = false; ///< whether the effect hits the cell it starts in
};

/// The effect of a boost tile, under way: a wave, a flight, a blow.
struct IBoostTileMechProcess : IParquetCarryProcess {
    virtual BoardCell& StartCell() const = 0;
    /// Lets go of everything and returns to the pool of its mech.
    virtual void Release() = 0;
};

/// A boost tile that changes places with its neighbour and then goes off.
class BoostSwapProcess final : public IParquetCarryProcess {
public:
    BoostSwapProcess(BoardCell& fromCell, BoardCell& toCell, BoardCell& initialBoostCell)
        : fromCell(fromCell), toCell(toCell), initialBoostCell(initialBoostCell) {}

    BoardCell& fromCell;
    BoardCell& toCell;
    BoardCell& initialBoostCell;
    TileRef boostTile; ///< once it has arrived

    /// Where the boost tile goes.
    BoardCell& GetInitialOtherCell() const { return BeginsInFromCell() ? toCell : fromCell; }
    Tile* GetBoostTile(const SwapProcess& swap) const { return BeginsInFromCell() ? swap.fromTile : swap.toTile; }
    Tile* GetOtherTile(const SwapProcess& swap) const { return BeginsInFromCell() ? swap.toTile : swap.fromTile; }
    const IParquetCarryProcess* ParentParquetCarryProcess() const override { return nullptr; }
    bool StartsOnParquet() const override { return initialBoostCell.hasParquet; }

private:
    bool BeginsInFromCell() const { return &initialBoostCell == &fromCell; }
};

/// All that lines, bombs, jets and colour bombs share: their tiles, and the ways to set them off. A swap or a double
/// tap costs a turn, a hit does not.
class BaseBoostTileMech : public BaseMech, public IBoostTileMech {
public:
    void Load(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    /// In the order of making.
    const std::vector<Tile*>& Tiles() const { return _tiles; }

    Tile& CreateTile() override { return CreateConcreteTile(); }
    void TryKillTile(Tile& tile) override;
    void TryTriggerTile(Tile& tile) override;

    TileGenerationSource& GetOwnTileGenerationSource(int) override { return _defaultTileGenerationSource; }
    int GetOwnTileSubId(const Tile&) const override { return 1; }
    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;
    bool WillHaveEffectOnOwnTileStrongHit(const Tile&) const override { return true; }
    void MarkJetHitCellsForOwnTileRemovalFromCell(IJetHitCellMarker& marker, Tile& tile) override;
    void MarkJetHitCellsForOwnTileHitStopReactionRemoval(IJetHitCellMarker&, Tile&, Hit&) override {}
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;
    void OnTileEnteredActivePage(Tile&) override {}
    void OnTileLeftActivePage(Tile&) override {}
    void ReactOnProgressionPageChanged() override {}

    bool TryPerformNearbyPosAction(BoardCell& from, BoardCell& to) override;
    bool TryPerformBoostTriggerAction(BoardCell& cell) override;

protected:
    class BoostTileGenerationSource final : public TileGenerationSource {
    public:
        explicit BoostTileGenerationSource(IBoostTileMech& mech, GridOrient orient = {})
            : _mech(mech), _orient(orient) {}
        bool IsEnabledForGeneratorMech(bool) const override { return true; }
        Tile& CreateTile() override { return _mech.CreateTileWithOrient(_orient); }

    private:
        IBoostTileMech& _mech;
        GridOrient _orient;
    };

    virtual Tile& CreateConcreteTile() = 0;
    bool IsOwn(const Tile* tile) const { return tile && tile->ParentMech() == this; }
    void RememberTile(Tile& tile) { _tiles.push_back(&tile); }

    void TriggerTile(Tile& tile, const IParquetCarryProcess* parentParquetCarryProcess);
    /// For tiles whose cell stays closed a while after the hit.
    void ReactOnHitWithCellLock(Tile& tile, Hit& hit, int cellLockTime);
    void KillTile(Tile& tile);
    void SpendTurn(int boostTileId);
    /// Both tiles have reached each other's cells, and lie in none yet.
    virtual void OnSwapProcessDone(BoostSwapProcess& boostSwap, SwapProcess& swap);
    void FinalizeBoostSwapProcess(BoostSwapProcess& boostSwap) { ParquetCarryProcessDoneEvent.Raise(boostSwap); }

private:
    void UnlockCellAndTriggerTile(BoostSwapProcess& boostSwap);

    std::vector<Tile*> _tiles;
    BoostTileGoalMech* _boostTileGoalMech = nullptr;
    BoostTileGenerationSource _defaultTileGenerationSource{*this};
    /// Kept until the round ends: effects name the swap they come from even when it is over.
    std::deque<BoostSwapProcess> _boostSwapProcesses;
};

/// The same for one kind of boost tile, with its options and its effects.
template<class TTile, class TEffectOptions, class TProcess>
class BoostTileMechOf : public BaseBoostTileMech {
public:
    void Dispose() override {
        for (TProcess* process : _processes) process->Release();
    }
    bool IsStable() const override { return _processes.empty(); }

    /// To start an effect without a tile: fill them in and give them to TriggerBoostEffect.
    TEffectOptions& GetEffectOptions(GridCell epicenterPos) { return LendEffectOptions(epicenterPos, nullptr); }
    BoostEffectOptions* GetEffectOptions(Tile& sourceTile,
                                         const IParquetCarryProcess* parentParquetCarryProcess) override {
        return IsOwn(&sourceTile) ? &LendEffectOptions(sourceTile.NearestGridCell(), parentParquetCarryProcess)
                                  : nullptr;
    }
    void TriggerBoostEffect(BoostEffectOptions& effectOptions) override {
        if (auto* own = dynamic_cast<TEffectOptions*>(&effectOptions)) TriggerEffect(*own);
    }

    /// From an effect, for each cell that it hits.
    void CellHitEventInvokeFromProcess(TProcess& process, BoardCell& cell) {
        CellHitMadeFromParquetCarryProcessEvent.Raise(process, cell);
    }
    /// From an effect, at its end.
    void OnWaveProcessDone(TProcess& process) {
        std::erase(_processes, &process);
        HandleOnWaveProcessDone(process);
        process.Release();
        if (_processes.empty()) HasBecomeStable();
    }
    void ReturnToPool(TProcess& process) { _processPool.ReleaseItem(process); }

protected:
    /// Gives the options back, sooner or later.
    virtual void TriggerEffect(TEffectOptions& effectOptions) = 0;
    void ReleaseEffectOptions(TEffectOptions& effectOptions) { _effectOptionsPool.ReleaseItem(effectOptions); }
    virtual void HandleOnWaveProcessDone(TProcess& process) { ParquetCarryProcessDoneEvent.Raise(process); }

    Tile& CreateConcreteTile() override {
        Tile& tile = Api().template CreateTile<TTile>(*static_cast<BaseBoostTileMech*>(this), false, false, 0);
        RememberTile(tile);
        return tile;
    }
    TProcess& TakeProcess() { return _processPool.GetItem(); }
    void OnStartNewProcess(TProcess& process) {
        HasBecomeUnstable();
        ParquetCarryProcessStartEvent.Raise(process);
    }

    std::vector<TProcess*> _processes; ///< under way, in the order of their start

private:
    TEffectOptions& LendEffectOptions(GridCell epicenterPos, const IParquetCarryProcess* parentParquetCarryProcess) {
        TEffectOptions& options = _effectOptionsPool.GetItem();
        options.Init(epicenterPos, parentParquetCarryProcess);
        return options;
    }

    M3Pool<TEffectOptions> _effectOptionsPool;
    M3Pool<TProcess> _processPool;
};

} // namespace Quillmont::Match3

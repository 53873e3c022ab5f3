/*
 * Declares the record of a swap under way, the listener that follows it, and the mech that owns
 * both the records and their order. A SwapProcess lives in the pool from StartProcess to the end
 * of OnTimeIsUp; the list and _tempProcess merely point to it. Other mechs ask through the
 * overrides whether a cell or tile is taken by a swap. Those answers differ in whether a process
 * whose time is up still counts.
 */
#pragma once
#include "engine/rules/MechApi.h"
#include "engine/rules/interfaces/ElementInterfaces.h"

namespace Quillmont::Match3 {

/// Two tiles, or one and an empty place, on their way into each other's cells.
struct SwapProcess {
    // Both cells are set for as long as the process is listed; unlike the tiles they are never
    // cleared on the way.
    BoardCell* fromCell = nullptr;
    BoardCell* toCell = nullptr;
    Tile* fromTile = nullptr; ///< none once it died on the way
    Tile* toTile = nullptr;
    // Called once when the time is up; it must expect either tile to be null.
    ISwapMech::DoneHandler onDoneHandler;
    // True from the end of the movement, while the handler still has to settle the tiles and the
    // process is still listed.
    bool isDone = false;
    // Round time at the start, so the swap is due at startTime + duration: begun at 1000 with 300,
    // it ends at 1300.
    int startTime = 0;
    int duration = 0;

    bool Uses(const BoardCell& cell) const { return fromCell == &cell || toCell == &cell; }
    bool Moves(const Tile& tile) const { return fromTile == &tile || toTile == &tile; }
};

struct ISwapMechListener {
    // Comes before the tiles are taken out of their cells; on a back swap they have none by then.
    virtual void OnSwapProcessStarted(SwapProcess& process, bool isBackSwap) = 0;
    // Comes before the done handler, so the tiles are not yet settled.
    virtual void OnSwapProcessFinished(SwapProcess& process) = 0;
    // The dead tile's pointer is already null at this call. A tile killed while the handler runs
    // is not reported.
    virtual void OnSwapProcessTileKilled(SwapProcess& process) = 0;
};

/// Moves two tiles into each other's places. A plain swap that makes no match goes back and costs no turn.
class SwapMech final : public BaseMech,
                       public ISwapMech,
                       public INearbyPosActionReactMech,
                       public IFixTilesInCellAffectMech,
                       public IStabilizableMech,
                       public ITileKillListenMech,
                       public ITileHitAffectMech,
                       public INearbyPosActionTemporaryAffectMech,
                       public ITileSpawnOrReplaceAffectMech,
                       public ILollipopBoxAffectMech,
                       public ITvAffectMech {
public:
    static constexpr int ID = MechId::SWAP;
    ISwapMechListener* listener = nullptr;

    void Load(Level& level) override;

    void StartProcessWithFixedTiles(BoardCell& from, BoardCell& to, DoneHandler onDone, int duration) override;
    // The length used when a caller passes DEFAULT_DURATION.
    int SwapDuration() const { return _swapDuration; }
    // Pointers into the pool: an item may be used again after its process ends, so don't hold on
    // to them.
    const std::vector<SwapProcess*>& Processes() const { return _processes; } ///< in the order in which they began

    int NearbyPosActionReactPriority() const override { return ActionPriority::SWAP; }
    bool TryPerformNearbyPosAction(BoardCell& from, BoardCell& to) override;
    bool IsStable() const override { return _processes.empty(); }
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;
    bool AllowsFixTilesInCell(const BoardCell& cell) const override;
    bool TestAllowsTileHit(const Tile& tile) const override;
    bool BlocksNearbyPosActionTemporary(const Tile& tile, const BoardCell& from, const BoardCell& to) const override;
    bool BlocksNearbyPosActionFromCellTemporary(const Tile& tile, const BoardCell& from) const override;
    bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const override;
    bool AllowsLollipopBoxAimingToTile(const Tile& tile) const override { return AllowsAimingTo(tile); }
    bool AllowsLollipopBoxAimingToCell(const BoardCell& cell) const override { return AllowsAimingTo(cell); }
    bool AllowsTvAimingToTile(const Tile& tile) const override { return AllowsAimingTo(tile); }
    bool AllowsTvAimingToCell(const BoardCell& cell) const override { return AllowsAimingTo(cell); }

private:
    void StartProcess(BoardCell& from, BoardCell& to, Tile* fromTile, Tile* toTile, DoneHandler onDone, bool isBackSwap,
                      int duration);
    void OnTimeIsUp(SwapProcess& process);
    void OnPosActionSwapDone(SwapProcess& process);
    void OnBackSwapDone(SwapProcess& process);
    // Whether a swap still in motion uses the cell; one whose time is up no longer counts.
    bool IsBusy(const BoardCell& cell) const;
    bool AllowsAimingTo(const Tile& tile) const;
    bool AllowsAimingTo(const BoardCell& cell) const;

    int _swapDuration = 0;
    M3Pool<SwapProcess> _processPool;
    std::vector<SwapProcess*> _processes;
    // Null outside the done handler.
    SwapProcess* _tempProcess = nullptr; ///< the one whose tiles are just being put down
    std::span<ISwapResultAffectMech* const> _resultAffectMechs;
};

} // namespace Quillmont::Match3

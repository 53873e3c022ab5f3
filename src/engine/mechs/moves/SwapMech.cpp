/*
 * Carries a swap from the player's action to its result. StartProcess locks both cells, takes the
 * tiles out of them and schedules OnTimeIsUp, which runs the done handler and then frees the
 * cells. For a player's swap that handler is OnPosActionSwapDone: it either spends a turn and
 * settles the tiles or starts a second process that takes them back. The answers to other mechs
 * are read from the same list of processes.
 */
#include "engine/mechs/moves/SwapMech.h"
#include "base/ScopeGuard.h"
#include "engine/core/Level.h"
#include "engine/mechs/moves/SwapLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind SWAP_MECH = MechKindOf<SwapMech>;

void SwapMech::Load(Level& level) {
    constexpr int DEFAULT_SWAP_DURATION = 300;
    const int tuned = level.GetMech<SwapLevelMech>().swapDuration;
    // A tuned value of 450 is used as it is; 0 gives 300.
    _swapDuration = tuned == 0 ? DEFAULT_SWAP_DURATION : tuned;
    _resultAffectMechs = Api().GetMechsOfType<ISwapResultAffectMech>();
}

// --- The way of a swap

void SwapMech::StartProcessWithFixedTiles(BoardCell& from, BoardCell& to, DoneHandler onDone, int duration) {
    StartProcess(from, to, from.fixedTile, to.fixedTile, std::move(onDone), false, duration);
}

bool SwapMech::TryPerformNearbyPosAction(BoardCell& from, BoardCell& to) {
    StartProcessWithFixedTiles(
        from, to, [this](SwapProcess& p) { OnPosActionSwapDone(p); }, DEFAULT_DURATION);
    return true;
}

void SwapMech::StartProcess(BoardCell& from, BoardCell& to, Tile* fromTile, Tile* toTile, DoneHandler onDone,
                            bool isBackSwap, int duration) {
    // The scheduled action and the list both keep the address of this item, so it must not go back
    // to the pool before OnTimeIsUp has finished with it.
    SwapProcess& process = _processPool.GetItem();
    process = {&from,
               &to,
               fromTile,
               toTile,
               std::move(onDone),
               false,
               Api().LevelRoundPassedTime(),
               duration == DEFAULT_DURATION ? _swapDuration : duration};
    _processes.push_back(&process);
    if (listener) listener->OnSwapProcessStarted(process, isBackSwap);
    // Process and locks are in place before the tiles leave, so code that reacts to the unfixing
    // already finds the cells taken.
    Api().AddCellLock(from);
    Api().AddCellLock(to);
    // On the way back the tiles have no cell any more, and a missing tile is null; both are passed
    // over.
    for (Tile* tile : {fromTile, toTile})
        if (tile && tile->fixedCell) Api().UnfixTileFromCell(*tile);
    // A back swap starts while the first process is still listed, so the size is 2 and instability
    // is not announced twice.
    if (_processes.size() == 1) HasBecomeUnstable();
    Api().ScheduleAction(process.duration, [this, &process] { OnTimeIsUp(process); });
}

void SwapMech::OnTimeIsUp(SwapProcess& process) {
    // Set before the handler runs: from here on this process no longer shields its tiles from
    // hits.
    process.isDone = true;
    if (listener) listener->OnSwapProcessFinished(process);
    {
        const Base::ScopedValue placing(_tempProcess, &process);
        // The handler may start the way back. It is stored in the process itself, which is one
        // more reason to release that so late.
        process.onDoneHandler(process);
    }
    // Must come before the two notices below, since AllowsFixTilesInCell refuses the cells as long
    // as the process is listed.
    std::erase(_processes, &process);
    BoardCell &from = *process.fromCell, &to = *process.toCell;
    Api().OnFixTilesInCellAffected(from);
    Api().OnFixTilesInCellAffected(to);
    Api().RemoveCellLock(from);
    Api().RemoveCellLock(to);
    _processPool.ReleaseItem(process);
    // After a failed swap the way back is still listed here, so the mech stays unstable until that
    // one ends too.
    if (_processes.empty()) HasBecomeStable();
}

void SwapMech::OnPosActionSwapDone(SwapProcess& process) {
    BoardCell &from = *process.fromCell, &to = *process.toCell;
    ISwapResultAffectMech *fromTileMech = nullptr, *toTileMech = nullptr;
    // For each tile the first mech in the list that wants it wins. The tile passed in may be null,
    // for an empty place or one killed on the way.
    for (ISwapResultAffectMech* mech : _resultAffectMechs) {
        if (!fromTileMech && mech->IsWillAffectTileOnSwapResult(process.fromTile, to)) fromTileMech = mech;
        if (!toTileMech && mech->IsWillAffectTileOnSwapResult(process.toTile, from)) toTileMech = mech;
    }
    // Nobody wants either tile, so they change roles for the return: the former toTile now travels
    // from `from` to `to`. Leaving here also skips SpendTurn.
    if (!fromTileMech && !toTileMech)
        return StartProcess(
            from, to, process.toTile, process.fromTile, [this](SwapProcess& p) { OnBackSwapDone(p); }, true,
            DEFAULT_DURATION);

    Api().TurnMech().SpendTurn(TurnAction(from.Pos(), to.Pos()));
    // A tile may die of what the other one sets off: ask the process for it each time.
    if (!fromTileMech && process.fromTile) Api().FixTileInCell(*process.fromTile, to);
    if (!toTileMech && process.toTile) Api().FixTileInCell(*process.toTile, from);
    if (fromTileMech && process.fromTile) fromTileMech->PerformAffectTileOnSwapResult(*process.fromTile, to);
    if (toTileMech && process.toTile) toTileMech->PerformAffectTileOnSwapResult(*process.toTile, from);
}

void SwapMech::OnBackSwapDone(SwapProcess& process) {
    // The roles were exchanged at the start of the way back, so toCell is the cell where this tile
    // lay at first.
    if (process.fromTile) Api().FixTileInCell(*process.fromTile, *process.toCell);
    if (process.toTile) Api().FixTileInCell(*process.toTile, *process.fromCell);
}

void SwapMech::OnBeforeTileKill(Tile& tile, bool) {
    const auto forget = [&tile](SwapProcess& process) {
        if (process.fromTile == &tile) process.fromTile = nullptr;
        else if (process.toTile == &tile) process.toTile = nullptr;
    };
    // Finished processes are left out: the one being settled is reached through _tempProcess
    // below, without a call to the listener.
    const auto found = std::find_if(_processes.begin(), _processes.end(),
                                    [&tile](const auto* process) { return !process->isDone && process->Moves(tile); });
    if (found != _processes.end()) {
        forget(**found);
        if (listener) listener->OnSwapProcessTileKilled(**found);
    }
    if (_tempProcess) forget(*_tempProcess);
}

// --- Answers to other mechs

bool SwapMech::AllowsFixTilesInCell(const BoardCell& cell) const {
    // Finished processes count here too, unlike in TestAllowsTileHit and IsBusy: the cells stay
    // refused until the process leaves the list.
    return std::none_of(_processes.begin(), _processes.end(), [&cell](const auto* p) { return p->Uses(cell); });
}

bool SwapMech::TestAllowsTileHit(const Tile& tile) const {
    return std::none_of(_processes.begin(), _processes.end(),
                        [&tile](const auto* p) { return !p->isDone && p->Moves(tile); });
}

bool SwapMech::BlocksNearbyPosActionTemporary(const Tile&, const BoardCell& from, const BoardCell& to) const {
    return !AllowsFixTilesInCell(from) || !AllowsFixTilesInCell(to);
}

bool SwapMech::BlocksNearbyPosActionFromCellTemporary(const Tile&, const BoardCell& from) const {
    return !AllowsFixTilesInCell(from);
}

bool SwapMech::IsBusy(const BoardCell& cell) const {
    return std::any_of(_processes.begin(), _processes.end(),
                       [&cell](const auto* p) { return !p->isDone && p->Uses(cell); });
}

bool SwapMech::AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const { return !IsBusy(cell); }

bool SwapMech::AllowsAimingTo(const Tile& tile) const {
    // A tile being put down may be hit but not aimed at: its process is done, so the first test
    // lets it pass and _tempProcess has to refuse it.
    return TestAllowsTileHit(tile) && !(_tempProcess && _tempProcess->Moves(tile));
}

bool SwapMech::AllowsAimingTo(const BoardCell& cell) const {
    return !IsBusy(cell) && !(_tempProcess && _tempProcess->Uses(cell));
}

} // namespace Quillmont::Match3

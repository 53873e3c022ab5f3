/*
 * Carries out the mega boost as a chain of callbacks: wait for a stable board, lock the page's
 * cells, play the listed swaps, then look for further ones until none is found. Matches are only
 * marked on the way and set off together at the end. The input lock taken at the trigger is
 * released on each way out, and `MagicTimeMech` is told there, since its last phase may be waiting
 * for this one.
 */
#include "engine/mechs/flow/MegaBoostMech.h"
#include "engine/mechs/moves/MatchMech.h"
#include "engine/mechs/moves/SwapMech.h"
#include "engine/mechs/moves/TurnMech.h"

namespace Quillmont::Match3 {

extern const MechKind MEGA_BOOST_MECH = MechKindOf<MegaBoostMech>;

namespace {

constexpr int HIGHLIGHT_STEP = 100;
constexpr int FIRST_SWAP_DELAY = 1500;
constexpr int SECONDARY_SWAP_DELAY = 200;
constexpr int SWAP_DURATION = 120;
constexpr int BLOW_DELAY = 300;

} // namespace

void MegaBoostMech::Load(Level&) {
    _turnMech = Api().FindMech<TurnMech>();
    _matchMech = Api().FindMech<MatchMech>();
}

bool MegaBoostMech::TryTriggerMegaBoostAction() {
    if (!Api().InputMech().IsInputEnabled()) return false;
    Api().OnAssistActionUsed();
    Api().InputMech().AddLockCount();
    if (listener) listener->OnActionStart();
    // True is returned in both cases, so a caller cannot tell a boost that has begun from one that
    // still waits and may yet be aborted.
    if (Api().AreAllMechIsStable()) StartSwaps();
    else _isWaiting = true;
    return true;
}

// --- Until the board rests

void MegaBoostMech::ReactOnSystemStabilization() {
    if (std::exchange(_isWaiting, false)) StartSwaps();
}

void MegaBoostMech::OnTurnSpend() {
    if (_isWaiting && _turnMech->TurnsCountBalance().IsComplete()) Abort();
}

void MegaBoostMech::OnShuffleOccured() {
    if (_isWaiting) Abort();
}

void MegaBoostMech::Abort() {
    _isWaiting = false;
    Api().InputMech().RemoveLockCount();
    if (listener) listener->OnActionAborted();
    Api().MagicTimeMech().OnMegaBoostDone();
}

// --- Swaps

void MegaBoostMech::StartSwaps() {
    // The last turn may have gone while the boost waited. The test comes before the instability
    // and the cell locks are added, because `Abort()` takes back only the input lock.
    if (_turnMech->TurnsCountBalance().IsComplete()) return Abort();
    _instability.Add();
    _lockedCells.clear();
    for (BoardCell& cell : Api().ActivePageEnabledBoardCells()) _lockedCells.push_back(&cell);
    Api().AddCellsLock(_lockedCells);
    for (BoardCell* cell : _lockedCells) cell->hasMegaBoostMark = false;
    _markedCells.clear();
    _swaps = _turnMech->GetMegaBoostTurnCellsList();
    Api().Random().ShuffleList(_swaps);
    for (std::size_t i = 0; i < _swaps.size(); ++i)
        Api().ScheduleAction(HIGHLIGHT_STEP * static_cast<int>(i), [this, cell = _swaps[i].fromCell] {
            if (listener) listener->OnFirstCellHighlighted(*cell, false);
        });
    Api().ScheduleAction(FIRST_SWAP_DELAY, [this] { MakeNextSwap(); });
}

void MegaBoostMech::MakeNextSwap() {
    if (!_swaps.empty())
        return Api().SwapMech().StartProcessWithFixedTiles(
            *_swaps.front().fromCell, *_swaps.front().toCell, [this](SwapProcess& swap) { OnSwapDone(swap); },
            SWAP_DURATION);
    if (const auto next = _turnMech->GetSingleMegaBoostTurnCells()) {
        _swaps.push_back(*next);
        if (listener) listener->OnFirstCellHighlighted(*next->fromCell, true);
        return Api().ScheduleAction(SECONDARY_SWAP_DELAY, [this] { MakeNextSwap(); });
    }
    if (!_markedCells.empty()) return Api().ScheduleAction(BLOW_DELAY, [this] { BlowAndEnd(); });
    Api().InputMech().RemoveLockCount();
    if (listener) listener->OnActionAborted();
    UnlockCells();
    End();
}

void MegaBoostMech::OnSwapDone(const SwapProcess& swap) {
    // Copied, since the entry is erased below while its cells are still needed.
    const MegaBoostTurnCells turn = _swaps.front();
    if (swap.fromTile) Api().FixTileInCell(*swap.fromTile, *swap.toCell, true);
    if (swap.toTile) Api().FixTileInCell(*swap.toTile, *swap.fromCell, true);
    // Both tiles must already sit in their new cells, as the matches are looked up on the board
    // after the swap.
    MarkMatchAt(*swap.toCell);
    MarkMatchAt(*swap.fromCell);
    if (listener) {
        for (BoardCell* cell : turn.figureCells) listener->OnCellMatched(*cell);
        listener->OnCellMatched(*turn.toCell);
    }
    turn.fromCell->hasMegaBoostMark = false;
    // `MakeNextSwap()` plays whatever is in front, so without this it would repeat the same swap.
    _swaps.erase(_swaps.begin());
    MakeNextSwap();
}

void MegaBoostMech::MarkMatchAt(BoardCell& cell) {
    for (BoardCell* matched : _matchMech->TryDetectMatchAtCellForMegaBoost(Api().ActivePageEnabledBoardCells(), cell)) {
        matched->hasMegaBoostMark = true;
        _markedCells.push_back(matched);
    }
}

// --- The end

void MegaBoostMech::UnlockCells() {
    Api().RemoveCellsLock(_lockedCells);
    _lockedCells.clear();
}

void MegaBoostMech::BlowAndEnd() {
    if (listener) listener->OnStartMatchBlows();
    Api().Random().ShuffleList(_markedCells);
    for (std::size_t i = 0; i < _markedCells.size(); ++i) _matchMech->UpdateStateInCell(*_markedCells[i]);
    UnlockCells();
    Api().InputMech().RemoveLockCount();
    End();
}

void MegaBoostMech::End() {
    // Told while this mech still counts as unstable, so a waiting phase 3 does not begin at once
    // but schedules itself for the moment the board has settled.
    Api().MagicTimeMech().OnMegaBoostDone();
    _instability.Remove();
}

} // namespace Quillmont::Match3

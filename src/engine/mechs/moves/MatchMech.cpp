/*
 * Detects matches around cells, decides whether to resolve them at once or wait for falling tiles,
 * and carries out the hits, the bonus tile and the weak hits on neighbours. Real and hypothetical
 * searches share one detection object, so results must be used or copied before the next search.
 * While a real match is handled a flag marks that object as in use: a second detection then
 * throws, and rechecks are queued until it is free. After a match is resolved the same origin is
 * examined again, since tiles may survive.
 */
#include "engine/mechs/moves/MatchMech.h"
#include "base/ScopeGuard.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/moves/SwapPatterns.h"
#include "engine/rules/M3Diff.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind MATCH_MECH = MechKindOf<MatchMech>;

namespace {

constexpr int MATCH_DELAY_TIME = M3Diff::MATCH_DELAY_TIME;
constexpr int MATCHED_CELL_LOCK_TIME = 150;
constexpr int BONUS_TILE_CELL_LOCK_TIME = 450;
// Shorter than the cell lock of 450, so a new bonus tile can be hit before the lock on its cell
// runs out.
constexpr int BONUS_TILE_HIT_PROTECTION_PERIOD = 200;
constexpr int KITE_LIFT_DELAY = MATCH_DELAY_TIME + 1;
constexpr int MAX_DEPTH = 100;

} // namespace

void MatchMech::Load(Level&) {
    _tileCreators = Api().GetMechsOfType<IMatchBonusTileCreateMech>();
    _matchWeakHitAffectMechs = Api().GetMechsOfType<IMatchWeakHitAffectMech>();
    // Gives each board cell a fresh state, dropping waits and swap marks of an earlier level.
    _cellStates.assign(Api().BoardCells().size(), {});
}

// --- Detection

bool MatchMech::HoldsMatchableTile(const BoardCell& cell) {
    const Tile* tile = cell.fixedTile;
    return cell.matchingLockCount == 0 && tile && tile->hasColor && tile->colorLockCount == 0;
}

bool MatchMech::CanDetectAt(const BoardCell& origin) const {
    // The tile test also guards the later load, which reads the colour of the origin's tile
    // without checking for null.
    return HoldsMatchableTile(origin) && !Api().IsCellHidden(origin);
}

void MatchMech::BeginDetection(const CellSet& availableCells, BoardCell& origin, bool isAutoMatch) {
    // A nested detection would overwrite the cells that the running one is still hitting.
    if (_detectionIsInUse) throw M3Exception(*this, "Detection data is already in use");
    _detectionData.Load(availableCells, origin, isAutoMatch);
}

// `isForced` skips the waiting test, and `depth` counts the repeats at one origin after a resolved
// match. A path that finds nothing to resolve goes on to the queued rechecks.
void MatchMech::DetectMatchAtCell(const CellSet& availableCells, BoardCell& origin, bool isForced, int depth) {
    if (!CanDetectAt(origin)) {
        ForgetCell(origin);
        return RunRecheckQueue();
    }
    // A match that does not start at a swap cell counts as automatic, which later decides the
    // counter for its bonus tile.
    BeginDetection(availableCells, origin, !IsSwapCell(origin));
    bool isResolved = false;
    {
        // The flag falls back at the end of this block, also on an exception. The recheck queue
        // and the repeat below need it cleared, because otherwise the queue would not run and the
        // repeat would throw.
        const Base::ScopedValue inUse(_detectionIsInUse, true);
        if (_detectionData.Detect()) {
            // Stamped even when the match then has to wait, so kites cannot lift from these cells
            // in the meantime.
            origin.lastMatchStamp = Api().LevelRoundPassedTime();
            for (BoardCell* cell : _detectionData.InvolvedCells()) cell->lastMatchStamp = origin.lastMatchStamp;
            if (!isForced && TestMustWait(availableCells, origin) != EOutcome::Resolve) return;
            Resolve();
            isResolved = true;
        } else {
            ForgetCell(origin);
            Api().OnGravityMovingFromCellAffected(origin);
            Api().OnGravityMovingToCellAffected(origin);
        }
    }
    if (!isResolved) return RunRecheckQueue();
    if (depth >= MAX_DEPTH) throw M3Exception(*this, "depth is too big!");
    // Still the cells of the match just resolved; they must be read before the queue or the repeat
    // starts another detection.
    const auto cells = _detectionData.InvolvedCells();
    const bool isAllProtected = std::all_of(cells.begin(), cells.end(), [](const BoardCell* cell) {
        return cell->fixedTile && cell->fixedTile->hitLockCount != 0;
    });
    // The first resolution is always followed by one repeat. From then on, a match made up wholly
    // of hit-locked tiles ends the repeats, which could otherwise go on until MAX_DEPTH throws.
    if (depth >= 1 && isAllProtected) return RunRecheckQueue();
    // Tiles may have survived the hit, and match again.
    DetectMatchAtCell(availableCells, origin, true, depth + 1);
}

/// What comes in while a match is being resolved waits until that is over, even when something else is looked at.
void MatchMech::RunRecheckQueue() {
    while (!_detectionIsInUse && !_cellsForRecheck.empty()) {
        BoardCell& cell = *_cellsForRecheck.front();
        // Removed before the detection, which can come back into this function and work on the
        // same queue. The reference is to the board cell and not to the list entry, so it stays
        // valid.
        _cellsForRecheck.erase(_cellsForRecheck.begin());
        TryDetectMatchAtCell(Api().UnhiddenCells(), cell);
    }
}

void MatchMech::OnTileFixedInCell(Tile&, BoardCell& cell) {
    if (!_ignoreOnTileFixedInCell) TryDetectMatchAtCell(Api().UnhiddenCells(), cell);
}

void MatchMech::RecheckMatchAtCell(BoardCell& cell) {
    if (_detectionIsInUse) _cellsForRecheck.push_back(&cell);
    else TryDetectMatchAtCell(Api().UnhiddenCells(), cell);
}

void MatchMech::TryDetectMatchInCells(const CellSet& cells) {
    // Copied first because resolving a match may change the set while it is being walked.
    std::vector<BoardCell*> snapshot;
    for (BoardCell& cell : cells) snapshot.push_back(&cell);
    for (BoardCell* cell : snapshot) TryDetectMatchAtCell(cells, *cell);
}

// Only searches: nothing is hit, locked or stamped. The result is a copy with the origin last, as
// the shared data is overwritten by the next detection.
std::vector<BoardCell*> MatchMech::TryDetectMatchAtCellForMegaBoost(const CellSet& availableCells, BoardCell& origin) {
    if (!CanDetectAt(origin)) return {};
    BeginDetection(availableCells, origin, false);
    if (!_detectionData.Detect()) return {};
    _detectionData.InvolveOrigin();
    const auto cells = _detectionData.InvolvedCells();
    return {cells.begin(), cells.end()};
}

// --- Waiting for tiles that are about to join

MatchMech::EOutcome MatchMech::TestMustWait(const CellSet& availableCells, BoardCell& origin) {
    if (!IsTileFallingTowardMatch()) return EOutcome::Resolve;
    const auto cells = _detectionData.InvolvedCells();
    // The origin is not counted, as it has not been involved yet: three in a row give 2.
    const int count = static_cast<int>(cells.size());
    // A bigger match that waits takes these cells with it.
    if (std::any_of(cells.begin(), cells.end(),
                    [this, count](const BoardCell* cell) { return StateOf(*cell).deferredCount > count; })) {
        ForgetCell(origin);
        return EOutcome::Drop;
    }
    // Waits again only if the match has grown. With 2 cells the first call stores 2 and waits; if
    // the retry still finds 2 it resolves, but with 3 it stores 3 and waits once more.
    if (StateOf(origin).deferredCount >= count) return EOutcome::Resolve;
    StateOf(origin).deferredCount = count;
    Defer(availableCells, origin);
    return EOutcome::Wait;
}

bool MatchMech::IsTileFallingTowardMatch() const {
    const auto isAwaited = [this](const BoardCell* cell) {
        const auto besides = cell->EnumerateAdjCells();
        return std::any_of(besides.begin(), besides.end(), [this](const BoardCell* beside) {
            // A neighbour that is filled, locked or hidden cannot take in a tile that would join
            // this match.
            if (beside->fixedTile || beside->matchingLockCount != 0 || Api().IsCellHidden(*beside)) return false;
            const Tile* tile = Api().GravityMech().FindTileWhichIsMovingToCell(*beside);
            return tile && tile->hasColor && tile->ColorId() == _detectionData.ColorId();
        });
    };
    const auto cells = _detectionData.InvolvedCells();
    // The origin is asked separately because the involved cells do not contain it at this point.
    return isAwaited(&_detectionData.OriginCell()) || std::any_of(cells.begin(), cells.end(), isAwaited);
}

void MatchMech::Defer(const CellSet& availableCells, BoardCell& origin) {
    // Compared by address: the board's own set can be read again at the retry, while another
    // caller's set may be gone by then and is copied.
    if (&availableCells == &Api().UnhiddenCells()) {
        Api().ScheduleAction(MATCH_DELAY_TIME,
                             [this, &origin] { TryDetectMatchAtCell(Api().UnhiddenCells(), origin); });
    } else {
        CellSet& kept = _keptCellSets.GetItem();
        kept = availableCells;
        // The copy is captured by reference, so it must not be released before the retry has used
        // it.
        Api().ScheduleAction(MATCH_DELAY_TIME, [this, &kept, &origin] {
            TryDetectMatchAtCell(kept, origin);
            _keptCellSets.ReleaseItem(kept);
        });
    }
    for (const BoardCell* cell : _detectionData.InvolvedCells()) MarkMatchedTile(*cell);
    MarkMatchedTile(origin);
}

void MatchMech::MarkMatchedTile(const BoardCell& cell) {
    // The id is kept instead of a pointer, as the tile may no longer exist when the delay ends.
    const int id = cell.fixedTile->Id();
    _matchedTileIds.push_back(id);
    Api().ScheduleAction(MATCH_DELAY_TIME, [this, id] {
        // A tile marked by two waits has two entries and each action removes one, so it stays
        // marked until the later delay is over.
        const auto found = std::find(_matchedTileIds.begin(), _matchedTileIds.end(), id);
        if (found != _matchedTileIds.end()) _matchedTileIds.erase(found);
    });
}

bool MatchMech::IsMatchedTile(const Tile& tile) const {
    return std::find(_matchedTileIds.begin(), _matchedTileIds.end(), tile.Id()) != _matchedTileIds.end();
}

// --- Resolution

void MatchMech::Resolve() {
    StateOf(_detectionData.OriginCell()).deferredCount = NOT_DEFERRED;
    // Joins the origin to the match, as the last cell. This must come before the neighbours are
    // collected, or the origin would count as one of them.
    _detectionData.InvolveOrigin();
    const auto cells = _detectionData.InvolvedCells();
    for (BoardCell* cell : cells) Api().AddTemporaryCellLock(*cell, MATCHED_CELL_LOCK_TIME);
    const bool hasWeakHits = Api().HasWeakSenseMechs();
    if (hasWeakHits) PrepareWeakHits();
    // The event and the listener come before the hits, while the tiles are still in their cells.
    MatchInCellsEvent.Raise(cells);
    if (listener) listener->OnMatch(_detectionData);

    IHitMech& hitMech = Api().HitMech();
    const int hitSourceId = hitMech.GenerateHitSourceId();
    HitWave wave(EHitStrength::Strong, _detectionData.ColorId(), hitSourceId);
    for (BoardCell* cell : cells) {
        hitMech.HitCell(*cell, wave);
        // One wave serves all cells, so a stop caused by one of them must not carry over to the
        // next.
        wave.UnStop();
        StateOf(*cell).isSwapCell = false;
    }
    // Comes after the strong hits, because a bonus tile needs a cell that they have emptied.
    TryCreateBoostTile();
    // Uses the source id of the strong hits, so both belong to one hit source.
    if (hasWeakHits) MakeWeakHits(hitSourceId);
    if (listener) listener->OnMatchEnded();
}

void MatchMech::TryCreateBoostTile() {
    const MatchType type = _detectionData.BestDetectedType();
    const auto creator = std::find_if(_tileCreators.begin(), _tileCreators.end(),
                                      [type](const auto* mech) { return mech->CanCreateBonusTileForMatch(type); });
    // A plain row of three never gives a bonus tile, even if a creator would accept it.
    const bool isBonus = type.Shape() != EMatchShape::Row3 && creator != _tileCreators.end();
    BoardCell* cell = isBonus ? FindCellForBoostTile() : nullptr;
    // The listener is also told with null when a creator was found but no cell is free.
    if (!cell) {
        if (listener) listener->OnMatchTriedToGenerateBoostTile(nullptr);
        return;
    }
    // Once all goals of the round are completed, bonus tiles are still made but no longer counted.
    if (!Api().GoalMech().TestAllRoundGoalsCompleted())
        ++(_detectionData.IsAutoMatch() ? _autoGeneratedBoostCount : _byUserGeneratedBoostCount);
    Api().AddTemporaryCellLock(*cell, BONUS_TILE_CELL_LOCK_TIME);
    Tile& tile = (*creator)->CreateTileForMatch(_detectionData);
    if (listener) listener->OnMatchTriedToGenerateBoostTile(&tile);
    // Locked before it is placed, because the weak hits and the repeated detection follow
    // directly.
    Api().HitMech().AddTileHitLock(tile);
    Api().ScheduleAction(BONUS_TILE_HIT_PROTECTION_PERIOD, [this, protectedTile = TileRef(tile)] {
        // The tile may have gone during the delay, so the reference is resolved again before
        // unlocking.
        if (Tile* alive = protectedTile.Get()) Api().HitMech().RemoveTileHitLock(*alive);
    });
    Api().AddTileOnBoard(tile);
    // Fixing the tile would start a detection in this cell while the current match still uses the
    // shared data.
    const Base::ScopedValue ignoring(_ignoreOnTileFixedInCell, true);
    Api().FixTileInCell(tile, *cell);
}

/// The origin if it is free, else the nearest free cell of the match; of equal ones the first found.
BoardCell* MatchMech::FindCellForBoostTile() const {
    const auto isGood = [this](const BoardCell& cell) {
        return !cell.fixedTile && Api().IsTileSpawnOrReplaceAllowedAtCell(&cell);
    };
    BoardCell& origin = _detectionData.OriginCell();
    if (isGood(origin)) return &origin;
    BoardCell* best = nullptr;
    int bestDistance = 0;
    for (BoardCell* cell : _detectionData.InvolvedCells()) {
        const int distance = (cell->Pos() - origin.Pos()).ManhattanMagnitude();
        // The strict order keeps the first of equally near cells: with free cells at distances 2,
        // 1 and 1, the second is taken.
        if ((best && distance >= bestDistance) || !isGood(*cell)) continue;
        best = cell;
        bestDistance = distance;
    }
    return best;
}

/// Which cells may pass the match on is settled before the strong hit changes them: mark 1.
void MatchMech::PrepareWeakHits() {
    // This lock is taken off at the end of MakeWeakHits, so the two must run as a pair.
    Api().AddCellsLock(_detectionData.GetAdjacentCells());
    for (BoardCell* cell : _detectionData.InvolvedCells())
        cell->matchMark2 = std::all_of(_matchWeakHitAffectMechs.begin(), _matchWeakHitAffectMechs.end(),
                                       [cell](const auto* mech) { return mech->AllowsMatchWeakHitFromCell(*cell); });
}

/// A neighbour feels each matched cell through its edge, but is hit itself only once.
void MatchMech::MakeWeakHits(int hitSourceId) {
    const auto adjCells = _detectionData.GetAdjacentCells();
    for (BoardCell* from : _detectionData.InvolvedCells()) {
        // On matched cells the mark means "may pass the hit on"; on neighbours it means "already
        // hit". The two lists share no cell, so one field can serve both.
        if (from->matchMark2 != 1) continue;
        for (BoardCell* to : adjCells) {
            if (!from->Pos().IsAdjTo(to->Pos())) continue;
            // Called for each touching pair even after a hit; the last argument tells that the
            // neighbour has already had its own.
            const bool isCellHit = Api().HitMech().MakeShortNearbyWeakHit(*from, *to, _detectionData.ColorId(),
                                                                          hitSourceId, to->matchMark2 == 1);
            if (isCellHit) to->matchMark2 = 1;
        }
    }
    // Both groups go back to 0, since a mark left on a cell would be read as a hit or a permission
    // by the next match.
    for (BoardCell* cell : _detectionData.InvolvedCells()) cell->matchMark2 = 0;
    for (BoardCell* cell : adjCells) cell->matchMark2 = 0;
    Api().RemoveCellsLock(adjCells);
}

// --- Answers to other mechs

bool MatchMech::IsWillAffectTileOnSwapResult(Tile* tile, BoardCell& hypotheticalCell) {
    return TryDetectHypotheticalMatch(Api().UnhiddenCells(), hypotheticalCell, tile);
}

void MatchMech::PerformAffectTileOnSwapResult(Tile& tile, BoardCell& cell) {
    // Marked before the tile is fixed, as fixing it can start the detection that reads the mark to
    // tell a swap from an automatic match.
    StateOf(cell).isSwapCell = true;
    Api().FixTileInCell(tile, cell);
}

bool MatchMech::BlocksGravityMovingTemporary(const Tile*, const BoardCell& from, const BoardCell& to) const {
    return IsSwapCell(from) || IsSwapCell(to);
}

bool MatchMech::BlocksNearbyPosActionTemporary(const Tile&, const BoardCell& from, const BoardCell& to) const {
    return IsSwapCell(from) || IsSwapCell(to);
}

bool MatchMech::BlocksNearbyPosActionFromCellTemporary(const Tile&, const BoardCell& from) const {
    return IsSwapCell(from);
}

bool MatchMech::AllowsKiteLifting(const BoardCell& from) const {
    // More than MATCH_DELAY_TIME + 1 must have passed since the last match here, so a match
    // waiting for its retry keeps its tiles.
    return from.lastMatchStamp < Api().LevelRoundPassedTime() - KITE_LIFT_DELAY;
}

bool MatchMech::AllowsKiteLifting(const BoardCell& from, const BoardCell& to) const {
    return AllowsKiteLifting(from) && AllowsKiteLifting(to);
}

bool MatchMech::TestBlocksBoostTrigger(const BoardCell& cell) const {
    // Covers a new bonus tile during its protection period, when it carries a hit lock.
    return cell.fixedTile && cell.fixedTile->hitLockCount > 0;
}

// --- Matches that might be

bool MatchMech::TryDetectHypotheticalMatch(const CellSet& availableCells, BoardCell& origin, const Tile* tile,
                                           const BoardCell* fakeCell, const Tile* fakeTile) {
    // Returns before the load, so the shared detection data stays untouched in this case.
    if (!tile || !tile->hasColor || tile->colorLockCount != 0) return false;
    _detectionData.LoadFromTile(availableCells, origin, *tile, fakeCell, fakeTile);
    return _detectionData.Detect();
}

std::optional<HypotheticalMatchData> MatchMech::GetBestHypotheticalMatchOnField() {
    const CellSet& fieldCells = Api().UnhiddenCells();
    const SwapPatterns patterns(Api(), fieldCells);
    std::optional<HypotheticalMatchData> best;
    // Returns false on every path and collects its choice in `best`, so the patterns are compared
    // with one another.
    const auto consider = [&](const SwapPattern& pattern) {
        if (!pattern.HasOneColor() || !patterns.IsSwapAllowed(pattern)) return false;
        Tile* tile = pattern.swapCell->fixedTile;
        // Tries the swap without touching the board: the moving tile is taken to be in `outCell`
        // and the tile from there in `swapCell`.
        if (!TryDetectHypotheticalMatch(fieldCells, *pattern.outCell, tile, pattern.swapCell,
                                        pattern.outCell->fixedTile))
            return false;
        const MatchType type = _detectionData.BestDetectedType();
        const auto cells = _detectionData.InvolvedCells();
        const bool usesOldPlace = std::find(cells.begin(), cells.end(), pattern.swapCell) != cells.end();
        // A match that needs the cell the tile came from is left out. A smaller enum value is
        // stronger, so Row5 replaces Row3, while an equal shape keeps the first one found.
        if (!usesOldPlace && (!best || type.Shape() < best->type.Shape()))
            best = HypotheticalMatchData{{cells.begin(), cells.end()}, tile, pattern.outCell, type};
        return false;
    };
    patterns.Visit(ESwapPatterns::Squares, consider);
    patterns.Visit(ESwapPatterns::Rows, consider);
    return best;
}

// --- Snapshots

void MatchMech::KeepState(StateKeeper& keeper) { keeper.Keep(_byUserGeneratedBoostCount, _autoGeneratedBoostCount); }

} // namespace Quillmont::Match3

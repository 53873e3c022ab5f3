/*
 * Carries hits to whatever stands in a cell or on an edge. A hit on a cell passes the reactors
 * with order 0 or less, then the tile, then the other reactors; a hit on an edge passes the edge
 * reactors, then tiles moving near it. Each step may stop the hit, and the later ones then see
 * nothing of it. The question and marking calls follow the cell's path with a hypothetical wave,
 * so reactors must honour IsHypo. Load has to fill the lists first.
 */
#include "engine/mechs/moves/HitMech.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind HIT_MECH = MechKindOf<HitMech>;

Hit::Hit(HitWave& parentWave) : _parentWave(parentWave) {
    // A caller that keeps a wave over several cells has to test IsStopped or call UnStop before
    // the next hit.
    if (parentWave.IsStopped()) throw M3Exception(parentWave, "can't get hit from wave which is stopped");
}

/// Keeps the mech unstable while a hit runs. Hits nest: only the outermost is told.
class HitMech::Busy {
public:
    explicit Busy(HitMech& mech) : _mech(mech) {
        // The count goes up before the call, so IsStable is already false for those who are told.
        if (_mech._instabilityCount++ == 0) _mech.HasBecomeUnstable();
    }
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;
    /// An error on its way out ends the round: nobody is told then.
    ~Busy() noexcept(false) {
        // The count goes down even during an error. Comparing with the number of exceptions at the
        // start, not with 0, still reports a hit that ran to its end while an older exception was
        // being unwound. HasBecomeStable may throw, hence noexcept(false).
        if (--_mech._instabilityCount == 0 && std::uncaught_exceptions() == _exceptionCount) _mech.HasBecomeStable();
    }

private:
    HitMech& _mech;
    int _exceptionCount = std::uncaught_exceptions();
};

void HitMech::Load(Level&) {
    const auto byOrder = [](const auto* a, const auto* b) { return a->HitReactOrder() < b->HitReactOrder(); };
    // The sign of the order picks the side of the tile: -5 and 0 react before it, 3 after it.
    for (ICellHitReactMech* mech : Api().GetMechsOfType<ICellHitReactMech>())
        (mech->HitReactOrder() <= 0 ? _beforeTileReactMechs : _afterTileReactMechs).push_back(mech);
    // Lowest order first, unlike the priorities of the move mechs; equal orders keep the order in
    // which the Api gave them.
    std::stable_sort(_beforeTileReactMechs.begin(), _beforeTileReactMechs.end(), byOrder);
    std::stable_sort(_afterTileReactMechs.begin(), _afterTileReactMechs.end(), byOrder);
    const auto edgeMechs = Api().GetMechsOfType<IDirectionHitReactMech>();
    _edgeReactMechs.assign(edgeMechs.begin(), edgeMechs.end());
    std::stable_sort(_edgeReactMechs.begin(), _edgeReactMechs.end(), byOrder);
    _tileHitAffectMechs = Api().GetMechsOfType<ITileHitAffectMech>();
}

int HitMech::GenerateHitSourceId() {
    // Ids start at 1, which leaves 0, the default of HitWave, for hits without a source of their
    // own.
    if (_nextHitSourceId < 1) _nextHitSourceId = 1;
    return _nextHitSourceId++;
}

// --- Cells

void HitMech::HitCell(BoardCell& target, HitWave& wave, GotHitTiles* gotHitTiles) {
    // Tested before the Hit is made, so a stopped wave raises no error for a cell off the page.
    if (!target.IsOnActivePage()) return;
    const Busy busy(*this);
    Hit hit(wave);
    const auto react = [&](const std::vector<ICellHitReactMech*>& mechs) {
        for (ICellHitReactMech* mech : mechs) {
            // Checked before each mech, so once the tile or an earlier mech has stopped the hit,
            // the whole list behind the tile is skipped too.
            if (hit.IsStopped()) return;
            mech->ReactOnCellHit(target, hit);
        }
    };
    react(_beforeTileReactMechs);
    if (!hit.IsStopped()) HitCellTile(target, hit, gotHitTiles);
    react(_afterTileReactMechs);
}

void HitMech::HitCellTile(const BoardCell& cell, Hit& hit, GotHitTiles* gotHitTiles) {
    // A tile at rest in the cell wins; the search among moving tiles runs only without one.
    HitFoundTile(cell.fixedTile ? cell.fixedTile : FindTileInCell(cell), hit, gotHitTiles);
}

void HitMech::HitFoundTile(Tile* tile, Hit& hit, GotHitTiles* gotHitTiles) {
    // A null list means no memory of earlier hits. The tile is noted before HitTile checks its
    // locks, so a locked one is not tried again by the same wave.
    if (tile && (!gotHitTiles || gotHitTiles->Add(*tile))) HitTile(*tile, hit);
}

/// A tile that is just passing.
Tile* HitMech::FindTileInCell(const BoardCell& cell) {
    constexpr float REACH = 0.15f;
    const auto row = static_cast<float>(cell.Pos().row), col = static_cast<float>(cell.Pos().col);
    for (Tile* tile : Api().UnfixedTiles()) {
        // Positions of moving tiles are brought up to date before they are read. For the cell at
        // row 2, column 3, a tile at (2.1, 3) is found and one at (2.2, 3) is not.
        Api().RefreshTilePos(*tile);
        if (M3Math::Abs(tile->Pos().row - row) < REACH && M3Math::Abs(tile->Pos().col - col) < REACH) return tile;
    }
    return nullptr;
}

void HitMech::HitTile(Tile& target, Hit& hit) {
    // A locked tile or one without an owner ignores the hit and does not stop it, so it goes on to
    // the reactors behind.
    if (!TestTileHitAllowed(&target) || !target.Owner()) return;
    const Busy busy(*this);
    target.Owner()->ReactOnOwnTileHit(target, hit);
}

bool HitMech::TestTileHitAllowed(const Tile* tile) const {
    // Callers must rule out an empty cell first; null is an error here, not a plain no.
    if (!tile) throw M3Exception(*this, "TestTileHitAllowed error2!");
    return tile->hitLockCount == 0 && std::all_of(_tileHitAffectMechs.begin(), _tileHitAffectMechs.end(),
                                                  [tile](const auto* mech) { return mech->TestAllowsTileHit(*tile); });
}

void HitMech::RemoveTileHitLock(Tile& tile) {
    // Each removal must match one AddTileHitLock; locks are counted, so the tile can be hit again
    // only when the last holder has let go.
    if (--tile.hitLockCount < 0) throw M3Exception(*this, "wrong hitLockCount!");
}

// --- Edges

void HitMech::HitCellEdge(BoardCell& from, BoardCell& to, HitWave& wave, float tileDetectorSizeDelta,
                          GotHitTiles* gotHitTiles) {
    if (!to.IsOnActivePage()) return;
    const Busy busy(*this);
    // Tested before IsEnabled, so a wrong pair of cells is reported even when the target is
    // disabled.
    if (!from.Pos().IsAdjTo(to.Pos()))
        throw M3Exception("DirectionHitHelper", "Направленный удар не может быть выполнен между ячейками, которые "
                                                "расположены не рядом");
    if (!to.IsEnabled()) return;
    Hit hit(wave);
    for (IDirectionHitReactMech* mech : _edgeReactMechs) {
        mech->ReactOnDirectionHit(from, to, hit);
        // A stop by an edge mech shields both the moving tiles and the reactors still to come.
        if (hit.IsStopped()) return;
    }
    HitFoundTile(FindTileAlongHit(from, to, tileDetectorSizeDelta), hit, gotHitTiles);
    // Two searches, since a tile may be travelling along the hit's line or crossing it at one of
    // the two cells.
    if (!hit.IsStopped()) HitFoundTile(FindTileAcrossHit(from, to, tileDetectorSizeDelta), hit, gotHitTiles);
}

namespace {

/// A tile's place as a hit sees it: along its own line and across it.
struct Line {
    bool isVertical;
    float along(GridPoint p) const { return isVertical ? p.row : p.col; }
    float across(GridPoint p) const { return isVertical ? p.col : p.row; }
};

} // namespace

/// A tile moving between the two cells.
Tile* HitMech::FindTileAlongHit(const BoardCell& from, const BoardCell& to, float sizeDelta) {
    // Cells in the same column make a vertical line, where rows run along it and columns across.
    const Line line{from.Pos().col == to.Pos().col};
    const GridPoint start = from.Pos().TopLeftNode(), end = to.Pos().TopLeftNode();
    // The stretch between the two nodes, widened at both ends: nodes at 2 and 3 with a sizeDelta
    // of 0.25 give 1.75 to 3.25.
    const float low = M3Math::Min(line.along(start), line.along(end)) - sizeDelta;
    const float high = M3Math::Max(line.along(start), line.along(end)) + sizeDelta;
    for (Tile* tile : Api().UnfixedTiles()) {
        Api().RefreshTilePos(*tile);
        // The place across must match exactly, so a tile even slightly off the line is left to
        // FindTileAcrossHit. The first match is taken, not the nearest.
        if (line.across(tile->Pos()) == line.across(start) && M3Math::IsInRange(line.along(tile->Pos()), low, high))
            return tile;
    }
    return nullptr;
}

/// The tile that crosses the hit's line nearest to the cell it goes to.
Tile* HitMech::FindTileAcrossHit(const BoardCell& from, const BoardCell& to, float sizeDelta) {
    constexpr float REACH = 0.52f;
    const Line line{from.Pos().col == to.Pos().col};
    const GridPoint start = from.Pos().TopLeftNode(), end = to.Pos().TopLeftNode();
    Tile* best = nullptr;
    float bestScore = 0;
    for (Tile* tile : Api().UnfixedTiles()) {
        Api().RefreshTilePos(*tile);
        const float along = line.along(tile->Pos());
        // The tile has to be level with one of the two cells, within sizeDelta; with 0 it must be
        // exactly level.
        if (M3Math::Abs(along - line.along(end)) > sizeDelta && M3Math::Abs(along - line.along(start)) > sizeDelta)
            continue;
        // Closer means a higher score: 0.1 off the line gives 0.42 and beats 0.3 off, which gives
        // 0.22. As bestScore starts at 0, a tile 0.52 or more away never counts, and of two equal
        // ones the first stays.
        const float score = REACH - M3Math::Abs(line.across(end) - line.across(tile->Pos()));
        if (score <= bestScore) continue;
        best = tile;
        bestScore = score;
    }
    return best;
}

// --- Single hits

void HitMech::HitOneCellOnly(BoardCell& target, EHitStrength strength, int colorId, int sourceId) {
    const Busy busy(*this);
    HitWave wave(strength, colorId, sourceId);
    HitCell(target, wave, nullptr);
}

void HitMech::HitOneCellEdgeOnly(BoardCell& from, BoardCell& to, EHitStrength strength, int colorId, int sourceId) {
    const Busy busy(*this);
    HitWave wave(strength, colorId, sourceId);
    HitCellEdge(from, to, wave, 0, nullptr);
}

bool HitMech::MakeShortNearbyWeakHit(BoardCell& from, BoardCell& to, int colorId, int sourceId, bool edgeOnly) {
    // Held over both hits, so that the mech does not report itself stable between the edge and the
    // cell.
    const Busy busy(*this);
    HitWave wave(EHitStrength::Weak, colorId, sourceId);
    HitCellEdge(from, to, wave, 0, nullptr);
    // A stop of the single hit on the edge does not save the cell; only a stopped wave does, and
    // going on with one would throw in Hit.
    if (edgeOnly || wave.IsStopped()) return false;
    HitCell(to, wave, nullptr);
    return true;
}

// --- Questions

bool HitMech::TestSomeEffectWillOccurOnCellStrongHit(BoardCell& target) {
    // No Busy is taken, as a hypothetical hit must leave the board as it is.
    HitWave wave(EHitStrength::Strong, 0, 0, false, true);
    Hit hit(wave);
    const auto hasEffect = [&](const std::vector<ICellHitReactMech*>& mechs) {
        for (ICellHitReactMech* mech : mechs) {
            // The mech is asked about its own effect before the hit is passed to it: one that both
            // changes and stops the hit still counts as an effect.
            if (mech->WillHaveEffectOnCellStrongHit(target)) return true;
            mech->ReactOnCellHit(target, hit);
            if (hit.IsStopped()) return false;
        }
        return false;
    };
    if (hasEffect(_beforeTileReactMechs)) return true;
    if (hit.IsStopped()) return false;
    // Only a tile at rest counts here; passing ones are not searched for.
    if (Tile* tile = target.fixedTile; tile && tile->Owner()) {
        if (tile->Owner()->WillHaveEffectOnOwnTileStrongHit(*tile)) return true;
        if (TestTileHitAllowed(tile)) tile->Owner()->ReactOnOwnTileHit(*tile, hit);
        if (hit.IsStopped()) return false;
    }
    return hasEffect(_afterTileReactMechs);
}

void HitMech::MarkJetHitCellsForCellHitReaction(IJetHitCellMarker& marker, BoardCell& reactCell,
                                                const ICellHitReactMech& reactMech, int hitCount, int colorId,
                                                int sourceId) {
    if (!reactCell.IsOnActivePage()) return;
    HitWave wave(EHitStrength::Strong, colorId, sourceId, false, true);
    Hit hit(wave);
    /// True when the walk is over.
    const auto walk = [&](const std::vector<ICellHitReactMech*>& mechs) {
        for (ICellHitReactMech* mech : mechs) {
            // Reaching reactMech means that nothing before it stops the hit, so the cell itself is
            // worth marking.
            if (mech == &reactMech) {
                marker.MarkHitCell(&reactCell, hitCount);
                return true;
            }
            mech->ReactOnCellHit(reactCell, hit);
            if (!hit.IsStopped()) continue;
            // This mech stands in the way, so it marks what would remove it instead; reactMech is
            // not reached by this walk.
            mech->MarkJetHitCellsForCellHitStopReactionRemoval(marker, reactCell, hit);
            return true;
        }
        return false;
    };
    if (walk(_beforeTileReactMechs)) return;
    if (Tile* tile = reactCell.fixedTile; tile && tile->Owner() && TestTileHitAllowed(tile)) {
        tile->Owner()->ReactOnOwnTileHit(*tile, hit);
        // The same for a tile that shields the reactors behind it: its owner does the marking.
        if (hit.IsStopped()) return tile->Owner()->MarkJetHitCellsForOwnTileHitStopReactionRemoval(marker, *tile, hit);
    }
    walk(_afterTileReactMechs);
}

void HitMech::MarkJetHitCellsForOwnTileHitReactionInCell(IJetHitCellMarker& marker, BoardCell& tileCell, int hitCount,
                                                         int colorId, int sourceId) {
    if (!tileCell.IsOnActivePage()) return;
    HitWave wave(EHitStrength::Strong, colorId, sourceId, false, true);
    Hit hit(wave);
    for (ICellHitReactMech* mech : _beforeTileReactMechs) {
        mech->ReactOnCellHit(tileCell, hit);
        if (hit.IsStopped()) return mech->MarkJetHitCellsForCellHitStopReactionRemoval(marker, tileCell, hit);
    }
    // The cell must hold a fixed tile by now, since TestTileHitAllowed throws on null.
    if (TestTileHitAllowed(tileCell.fixedTile) && tileCell.fixedTile->Owner()) marker.MarkHitCell(&tileCell, hitCount);
}

// --- Snapshots

void HitMech::KeepState(StateKeeper& keeper) { keeper.Keep(_nextHitSourceId); }

} // namespace Quillmont::Match3

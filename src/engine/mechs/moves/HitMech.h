/*
 * Offers the calls that deal damage and those that only ask what damage would do. Callers own the
 * waves and the lists of tiles already hit, while this class owns the order of reactors, the
 * source ids and a count of hits in progress. Real hits raise that count through Busy, and
 * IsStable reads it. Reactors are held as plain pointers and are not owned.
 */
#pragma once
#include "engine/mechs/moves/Hit.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// All damage goes through here: it walks each hit through what stands in a cell or on an edge, in the order that the
/// mechs declare, and to the tile among them. Every call is over when all have reacted.
class HitMech final : public BaseMech, public IHitMech, public IStabilizableMech {
public:
    static constexpr int ID = MechId::HIT;

    void Load(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    // Gives a new positive id with each call; a spreader passes the same one to all its hits that
    // should count as one source.
    int GenerateHitSourceId() override;
    void HitCell(BoardCell& target, HitWave& wave, GotHitTiles* gotHitTiles) override;
    void HitCellEdge(BoardCell& from, BoardCell& to, HitWave& wave, float tileDetectorSizeDelta,
                     GotHitTiles* gotHitTiles) override;
    void HitTile(Tile& target, Hit& hit) override;
    bool TestTileHitAllowed(const Tile* tile) const override;
    // Locks add up, so several holders can protect one tile at once; pair each with
    // RemoveTileHitLock.
    void AddTileHitLock(Tile& tile) override { ++tile.hitLockCount; }
    void RemoveTileHitLock(Tile& tile) override;
    void HitOneCellOnly(BoardCell& target, EHitStrength strength, int colorId, int sourceId) override;
    void HitOneCellEdgeOnly(BoardCell& from, BoardCell& to, EHitStrength strength, int colorId, int sourceId) override;
    bool MakeShortNearbyWeakHit(BoardCell& from, BoardCell& to, int colorId, int sourceId, bool edgeOnly) override;
    bool TestSomeEffectWillOccurOnCellStrongHit(BoardCell& target) override;
    void MarkJetHitCellsForCellHitReaction(IJetHitCellMarker& marker, BoardCell& reactCell,
                                           const ICellHitReactMech& reactMech, int hitCount, int colorId,
                                           int sourceId) override;
    void MarkJetHitCellsForOwnTileHitReactionInCell(IJetHitCellMarker& marker, BoardCell& tileCell, int hitCount,
                                                    int colorId, int sourceId) override;
    bool IsStable() const override { return _instabilityCount == 0; }

private:
    // Nested so that it can reach the private count and the stability calls.
    class Busy;

    void HitCellTile(const BoardCell& cell, Hit& hit, GotHitTiles* gotHitTiles);
    // The three searches refresh the tiles' positions, so they are not const.
    Tile* FindTileInCell(const BoardCell& cell);
    Tile* FindTileAlongHit(const BoardCell& from, const BoardCell& to, float sizeDelta);
    Tile* FindTileAcrossHit(const BoardCell& from, const BoardCell& to, float sizeDelta);
    void HitFoundTile(Tile* tile, Hit& hit, GotHitTiles* gotHitTiles);

    std::vector<ICellHitReactMech*> _beforeTileReactMechs; ///< by order
    std::vector<ICellHitReactMech*> _afterTileReactMechs;
    std::vector<IDirectionHitReactMech*> _edgeReactMechs;
    // A view of a list held elsewhere, which must outlive its use here.
    std::span<ITileHitAffectMech* const> _tileHitAffectMechs;
    int _nextHitSourceId = 1;
    // Depth of nested hits; 0 means that none is running.
    int _instabilityCount = 0;
};

} // namespace Quillmont::Match3

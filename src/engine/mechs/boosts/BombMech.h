#pragma once
#include "engine/mechs/boosts/BaseBoostTileMech.h"

namespace Quillmont::Match3 {

class BombMech;

class BombTile final : public Tile {};

/// Hits the 5 x 5 cells around a bomb, without the corners, in rings. It goes on past whatever stops a hit, and holds
/// the cells it has reached until it is over.
class BombWaveProcess final : public IBoostTileMechProcess {
public:
    /// The cells that it reaches, from the epicenter: ring by ring, in the order of hits.
    static constexpr std::array<GridVector, 21> OFFSETS = {
        {{0, 0},  {-1, 0}, {1, 0},   {0, -1}, {0, 1},   {-1, -1}, {-1, 1}, {1, -1}, {1, 1},  {-2, 0}, {2, 0},
         {0, -2}, {0, 2},  {-2, -1}, {-2, 1}, {-1, -2}, {1, -2},  {2, -1}, {2, 1},  {-1, 2}, {1, 2}}};

    void Load(BombMech& mech, BoardCell& epicenter, const IParquetCarryProcess* parentParquetCarryProcess,
              bool includeEpicenter);
    void Release() override;
    /// A tile that takes the place of one hit already counts as hit.
    void OnTileExchanged(const Tile& srcTile, const Tile& destTile);

    BoardCell& StartCell() const override { return *_cells[0]; }
    const IParquetCarryProcess* ParentParquetCarryProcess() const override { return _parentParquetCarryProcess; }

private:
    void PerformStep(int ring);
    void PerformLastStep();
    void PerformDirectionHit(BoardCell* fromCell, BoardCell* toCell);
    void PerformCellHit(BoardCell* cell);

    BombMech* _mech = nullptr;
    std::array<BoardCell*, OFFSETS.size()> _cells{}; ///< the epicenter first; none beyond the board
    const IParquetCarryProcess* _parentParquetCarryProcess = nullptr;
    HitWave _hitWave;
    GotHitTiles _gotHitTiles;
};

struct IBombMechListener {
    virtual void OnBombWaveStarted(BoardCell& epicenter) = 0;
    virtual void OnBombWaveProcessHitCell(BoardCell& cell) = 0;
};

/// Tiles that clear what lies around them.
class BombMech final : public BoostTileMechOf<BombTile, BoostEffectOptions, BombWaveProcess>,
                       public ITileExchangeListenMech {
public:
    static constexpr int ID = MechId::BOMB;
    IBombMechListener* listener = nullptr;

    void Load(Level& level) override;

    int NearbyPosActionReactPriority() const override { return ActionPriority::BOMB; }
    int BoostTriggerActionReactPriority() const override { return ActionPriority::BOMB; }
    bool CanCreateBonusTileForMatch(const MatchType& matchType) const override;
    Tile& CreateTileForMatch(const MatchDetectionData&) override { return CreateTile(); }
    void OnTileExchanged(Tile& srcTile, Tile& destTile) override;

private:
    void TriggerEffect(BoostEffectOptions& options) override;
    void StartWaveProcess(BoardCell& epicenter, const BoostEffectOptions& options);
};

} // namespace Quillmont::Match3

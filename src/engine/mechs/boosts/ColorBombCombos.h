#pragma once
#include "engine/mechs/boosts/ColorTargets.h"
#include "engine/mechs/boosts/ComboProcess.h"

namespace Quillmont::Match3 {

struct IDoubleColorBombComboListener {
    virtual void OnBlowProcessStarted(ComboProcess& process) = 0;
    virtual void OnCellHint(BoardCell& cell) = 0; ///< it is about to be hit
};

/// A wave over the whole page, ring by ring, while the board stands still.
class DoubleColorBombComboProcess final : public ComboProcessOf<DoubleColorBombComboProcess> {
public:
    using IListener = IDoubleColorBombComboListener;
    static bool TestTileTypesAcceptableForStart(int mechId1, int mechId2) {
        return mechId1 == MechId::COLOR_BOMB && mechId2 == MechId::COLOR_BOMB;
    }

private:
    void PerformStart() override;
    void PerformFirstStep();
    void PerformAnotherStep();
    void PerformLastStep();
    /// All three answer whether there was something to hit.
    bool HitRingEdges();
    bool TryHitEdge(GridVector nearOffset, GridVector farOffset);
    bool TryHitCell(GridVector offset);
    void PerformCellHit(BoardCell& cell);

    int _waveRadius = 0; ///< of the ring that is being hit
    HitWave _hitWave;
    std::vector<BoardCell*> _lockedCells;
};

class ColorBombAndBoostTileComboProcess;

struct IColorBombAndBoostTileComboListener {
    virtual void OnBombAndBoostTileProcessStarted(ColorBombAndBoostTileComboProcess& process) = 0;
    /// Milliseconds until the projectile leaves `toCell`, and of its flight.
    virtual void OnColorBombAndBoostTileProcessProjectileStart(Tile& targetTile, int startDelay, int flyDuration,
                                                               BoardCell& toCell) = 0;
    virtual void OnGeneratedBoostTile(Tile& tile) = 0;
    virtual void OnCompleteAnim(ColorBombAndBoostTileComboProcess& process) = 0; ///< the two tiles are gone
};

/// Turns all tiles of the most common colour into boost tiles of the partner's kind, then sets them off one by one.
class ColorBombAndBoostTileComboProcess final : public ComboProcessOf<ColorBombAndBoostTileComboProcess> {
public:
    using IListener = IColorBombAndBoostTileComboListener;
    /// Two colour bombs make another combo, which is asked first.
    static bool TestTileTypesAcceptableForStart(int mechId1, int mechId2) {
        return mechId1 == MechId::COLOR_BOMB || mechId2 == MechId::COLOR_BOMB;
    }

    Tile* SourceTile() const { return _colorBombTile.Get(); } ///< none once they are gone
    Tile* TargetTile() const { return _boostTile.Get(); }
    /// The cells that got a boost tile, in the order of the hits.
    std::span<BoardCell* const> TransformTargets() const { return InvolvedCells().subspan(2); }

    bool TestAllowsTileHit(const Tile& tile) const override;
    void OnSomeTileFixedInCell() override;
    void OnBeforeTileKill(const Tile& tile) override;
    void Release() override;

private:
    void PerformStart() override;
    void Prepare();
    void StartProjectilesLaunching();
    void HitTarget(Tile& target);
    /// None where nothing may be put.
    Tile* TrySpawnBoostTile(BoardCell& cell);
    void TriggerBoosts();
    void TriggerBoost(BoardCell& cell);
    void PreFinish();
    void Finish();
    bool TestAllowPostComboHitToBoostCell(const BoardCell& cell) const;

    TileRef _colorBombTile;
    TileRef _boostTile;
    IBoostTileMech* _boostTileMech = nullptr;
    ColorTargets _targets;
    std::vector<BoardCell*> _lockedCells;
    HitWave _hitWave;
};

} // namespace Quillmont::Match3

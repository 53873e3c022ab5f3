/*
 * Declares the line boost: its tile, the options of one blow, the wave that carries it out and the
 * mech that joins them. A tile's orientation is copied into the options, and from there it decides
 * the directions of the two waves. Waves are pooled objects: Load must run before anything else is
 * asked of them, and Release hands them back to the mech. What happens on the way is reported
 * through ILineMechListener.
 */
#pragma once
#include "engine/mechs/boosts/BaseBoostTileMech.h"
#include "engine/mechs/shared/StraightWave.h"

namespace Quillmont::Match3 {

class LineMech;

class LineTile final : public Tile {
public:
    GridOrient orient;

protected:
    // Resets the orientation so that a tile that is used again does not keep the old one;
    // CreateTileWithOrient then sets it anew.
    void PerformClear() override { orient = {}; }
};

class LineBoostEffectOptions final : public BoostEffectOptions {
public:
    GridOrient lineOrient;
    bool maulMode = false; ///< it comes from the player's maul, not from a tile
};

/// One of the two waves of a line.
class LineWaveProcess final : public IBoostTileMechProcess, public StraightWave {
public:
    // Must come first in each use of the object, since the pointers below are null before the
    // first Load and stale after a Release.
    void Load(LineMech& mech, BoardCell& epicenter, GridDir direction,
              const IParquetCarryProcess* parentParquetCarryProcess, bool includeEpicenter);
    void Release() override;

    // Dereferences without a check, so it may be called only once Load has set the cell.
    BoardCell& StartCell() const override { return *_startCell; }
    const IParquetCarryProcess* ParentParquetCarryProcess() const override { return _parentParquetCarryProcess; }

private:
    void OnReachedCell(BoardCell& cell) override;
    void OnHitCell(BoardCell& cell) override;
    void OnWaveDone() override;
    bool MakeStep() override;

    LineMech* _mech = nullptr;
    BoardCell* _startCell = nullptr;
    const IParquetCarryProcess* _parentParquetCarryProcess = nullptr;
};

// For one blow OnLineTileBlow comes first. After the delay OnLineWaveProcessStarted follows for
// each of the two waves, then the hit cells as the waves reach them, and OnLineWaveProcessDone
// when a wave is released.
struct ILineMechListener {
    virtual void OnLineWaveProcessStarted(BoardCell& epicenter, LineWaveProcess& process) = 0;
    virtual void OnLineTileBlow(GridCell epicenter, bool maulMode) = 0;
    virtual void OnLineWaveProcessDone(LineWaveProcess& process, BoardCell& endCell) = 0;
    virtual void OnLineWaveProcessHitCell(BoardCell& hitCell, GridDir dir, LineWaveProcess& process) = 0;
};

/// Tiles that clear the rest of their row or column.
class LineMech final : public BoostTileMechOf<LineTile, LineBoostEffectOptions, LineWaveProcess> {
public:
    static constexpr int ID = MechId::LINE;
    // May stay null; the mech and its waves test it before each call.
    ILineMechListener* listener = nullptr;

    void Load(Level& level) override;

    Tile& CreateTile() override; ///< lies either way: one draw
    Tile& CreateTileWithOrient(GridOrient orient) override;
    TileGenerationSource& GetOwnTileGenerationSource(int ownTileVariantSubId) override;
    int GetOwnTileSubId(const Tile& ownTile) const override;

    using BoostTileMechOf::GetEffectOptions;
    // Builds on the base overload that takes only a position. The using declaration above keeps
    // that one visible, as the overloads declared here would otherwise hide it.
    LineBoostEffectOptions& GetEffectOptions(GridCell pos, GridOrient orient, bool maulMode);
    BoostEffectOptions* GetEffectOptions(Tile& sourceTile,
                                         const IParquetCarryProcess* parentParquetCarryProcess) override;
    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;

    int NearbyPosActionReactPriority() const override { return ActionPriority::LINE; }
    int BoostTriggerActionReactPriority() const override { return ActionPriority::LINE; }
    bool CanCreateBonusTileForMatch(const MatchType& matchType) const override;
    Tile& CreateTileForMatch(const MatchDetectionData& detectionData) override; ///< across the row that made it

private:
    // The wave sets _activeWaveProcess during its step and calls back into members of the mech
    // that are not public.
    friend class LineWaveProcess;

    void TriggerEffect(LineBoostEffectOptions& options) override;
    void StartProcesses(LineBoostEffectOptions& options);
    void StartLineProcess(BoardCell& epicenter, GridDir direction, const LineBoostEffectOptions& options,
                          bool includeEpicenter);

    // One source for each orientation; GetOwnTileGenerationSource picks between them by sub id.
    BoostTileGenerationSource _horTileGenerationSource{*this, GridOrient::HOR};
    BoostTileGenerationSource _verTileGenerationSource{*this, GridOrient::VER};
    const LineWaveProcess* _activeWaveProcess = nullptr; ///< the one that is just hitting something
};

} // namespace Quillmont::Match3

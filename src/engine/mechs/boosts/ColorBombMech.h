/*
 * Declares the boost that clears one colour of tiles, together with the process that carries out a
 * single blow and the interface that reports its stages. Each blow keeps its own targets in a
 * ColorTargets, and the mech keeps one list for all running blows next to them. A target that is
 * hit or dies therefore has to leave both. The blow is a friend of the mech, so it can reach that
 * shared list and the other private parts directly.
 */
#pragma once
#include "engine/mechs/boosts/BaseBoostTileMech.h"
#include "engine/mechs/boosts/ColorTargets.h"

namespace Quillmont::Match3 {

class ColorBombMech;

class ColorBombTile final : public Tile {};

class ColorBombEffectOptions final : public BoostEffectOptions {
public:
    int colorId = 0;
};

/// Holds all tiles of one colour, then sends a projectile to each of them.
class ColorBombBlowProcess final : public IBoostTileMechProcess {
public:
    void Load(ColorBombMech& mech, BoardCell& startCell, int targetColorId);
    void Start();
    void Release() override;
    // Says only that some tile has settled, not which one. ColorTargets::TestAllTilesFixed goes
    // over the whole list anyway.
    void OnTileFixed();
    void OnTileKilled(const Tile& tile);

    // Hands out the live list, which shrinks as targets are forgotten. Copy it before a loop whose
    // body can hit or kill tiles.
    const std::vector<Tile*>& TargetTiles() const { return _targets.Tiles(); } ///< until the last of them is hit
    // Dereferences a pointer that is null at first, so it may be called only once a start cell has
    // been set.
    BoardCell& StartCell() const override { return *_startCell; }
    const IParquetCarryProcess* ParentParquetCarryProcess() const override { return nullptr; }
    std::string SenderTitle() const { return "ColorBombBlowProcess"; }

private:
    void StartProjectilesLaunching();
    void HitTarget(TileRef target, BoardCell& cell);

    ColorBombMech* _mech = nullptr;
    BoardCell* _startCell = nullptr;
    int _targetColorId = 0;
    ColorTargets _targets;
    HitWave _hitWave;
};

// There is no virtual destructor, so an implementation must not be deleted through a pointer to
// this interface.
struct IColorBombMechListener {
    virtual void OnColorBombBlowProcessStart(ColorBombBlowProcess& process) = 0;
    virtual void OnColorBombBlowProcessProjectilesStart(ColorBombBlowProcess& process) = 0;
    /// `startDelay`: milliseconds from now until it leaves.
    virtual void OnColorBombBlowProcessProjectileStart(Tile& targetTile, int startDelay, int flyDuration,
                                                       BoardCell& startCell) = 0;
    virtual void OnColorBombBlowProcessHitsStart(ColorBombBlowProcess& process) = 0;
    virtual void OnColorBombBlowProcessTileHitStart(Tile& targetTile) = 0;
    virtual void OnColorBombBlowProcessTileHitDone(int targetTileId) = 0;
};

/// Tiles that clear a colour: the one of the tile they are swapped with. Nothing else sets them off.
class ColorBombMech final : public BoostTileMechOf<ColorBombTile, ColorBombEffectOptions, ColorBombBlowProcess>,
                            public IGravityMovingTemporaryAffectMech,
                            public INearbyPosActionTemporaryAffectMech,
                            public ITileFixStateReactMech {
public:
    static constexpr int ID = MechId::COLOR_BOMB;
    // Null until somebody sets it, and a raw pointer, so whoever sets it keeps the listener alive.
    IColorBombMechListener* listener = nullptr;

    void Load(Level& level) override;

    /// Takes the most common colour, or another when a blow has that one already.
    void TryTriggerTileWithoutSwap(Tile& tile);
    // A plain trigger brings no swap partner to take a colour from, so it goes the way that
    // chooses one itself.
    void TryTriggerTile(Tile& tile) override { TryTriggerTileWithoutSwap(tile); }
    /// Those of all running blows that are not hit yet, in the order in which they were taken.
    const std::vector<Tile*>& AllTargetTiles() const { return _allTargetTiles; }

    int NearbyPosActionReactPriority() const override { return ActionPriority::COLOR_BOMB; }
    int BoostTriggerActionReactPriority() const override { return ActionPriority::COLOR_BOMB_DOUBLE_TAP; }
    // Declines for every cell, so this action never sets the tile off, whatever the priority above
    // says.
    bool TryPerformBoostTriggerAction(BoardCell&) override { return false; }
    bool CanCreateBonusTileForMatch(const MatchType& matchType) const override;
    // The match data is ignored because the tile stores no colour of its own: ColorBombTile adds
    // nothing to Tile, and the colour travels in the effect options instead.
    Tile& CreateTileForMatch(const MatchDetectionData&) override { return CreateTile(); }

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;
    bool WillHaveEffectOnOwnTileStrongHit(const Tile&) const override { return false; }
    void MarkJetHitCellsForOwnTileRemovalFromCell(IJetHitCellMarker&, Tile&) override {}
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;

    bool BlocksGravityMovingTemporary(const Tile* tile, const BoardCell& from, const BoardCell& to) const override;
    bool BlocksNearbyPosActionTemporary(const Tile& tile, const BoardCell& from, const BoardCell& to) const override;
    bool BlocksNearbyPosActionFromCellTemporary(const Tile& tile, const BoardCell& from) const override;
    void OnTileFixedInCell(Tile& tile, BoardCell& cell) override;
    // Nothing to do here: TestAllTilesFixed reads fixedCell afresh at each check, so a target that
    // has left its cell holds up the start without being reported.
    void OnTileUnfixedFromCell(Tile&, BoardCell&) override {}

private:
    friend class ColorBombBlowProcess;

    void OnSwapProcessDone(BoostSwapProcess& boostSwap, SwapProcess& swap) override;
    void OnBackSwapDone(SwapProcess& backSwap);
    void TriggerEffect(ColorBombEffectOptions& options) override;
    void StartBlowProcess(BoardCell& cell, int colorId);
    void HandleOnWaveProcessDone(ColorBombBlowProcess& process) override;
    int ChooseColorId() const;
    bool IsTargetTile(const Tile* tile) const;
    bool IsBlowingFrom(const BoardCell& cell) const;
    // Compares addresses only and keeps the order of the rest. A tile that is not in the list
    // changes nothing, so calling it twice for one tile is harmless.
    void ForgetTargetTile(const Tile& tile) { std::erase(_allTargetTiles, &tile); }

    // Points to tiles without owning them, so an entry has to go before its tile does.
    std::vector<Tile*> _allTargetTiles;
};

} // namespace Quillmont::Match3

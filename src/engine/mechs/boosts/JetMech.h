#pragma once
#include "engine/mechs/boosts/JetFlightProcess.h"

namespace Quillmont::Match3 {

class JetTile final : public Tile {
public:
    bool createdByColorBombCombo = false; ///< only for the view

protected:
    void PerformClear() override { createdByColorBombCombo = false; }
};

struct IJetMechListener {
    virtual void OnJetProcessStart(JetFlightProcess& process) = 0;
    /// `isTemporary`: it wanders, or waits; otherwise it flies to a target.
    virtual void OnJetProcessFlightStart(JetFlightProcess& process, GridPoint toPoint, int duration,
                                         bool isTemporary) = 0;
    virtual void OnJetProcessEnd(JetFlightProcess& process) = 0; ///< before what it does there
    virtual void OnJetWaveProcessHitCell(BoardCell& cell) = 0;   ///< of the hits at its start
    virtual void OnJetLaunchHits(EJetStart start, BoardCell& startCell) = 0;
    virtual void OnDoubleJetFlightActivate() = 0;
};

/// Tiles that fly to where a hit helps most.
class JetMech final : public BoostTileMechOf<JetTile, JetBoostEffectOptions, JetFlightProcess>, public IJetMech {
public:
    static constexpr int ID = MechId::JET;
    IJetMechListener* listener = nullptr;

    /// In milliseconds; a flight takes coef1 for each cell and coef2 once.
    struct FlightTiming {
        int durationCoef1;
        int durationCoef2;
        int maxTotalDuration1; ///< a flight takes between this and the next before it stops waiting
        int maxTotalDuration2;
    };

    void Load(Level& level) override;
    const FlightTiming& Timing() const { return _timing; }
    JetTargetChoice& TargetChoice() { return _targetChoice; }

    void KeepState(StateKeeper& keeper) override;
    void SetDoubleSpawn() override;
    void TriggerEffectForDebug(BoardCell& startCell) override;

    using BoostTileMechOf::GetEffectOptions;
    BoostEffectOptions* GetEffectOptions(Tile& sourceTile,
                                         const IParquetCarryProcess* parentParquetCarryProcess) override;
    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;

    int NearbyPosActionReactPriority() const override { return ActionPriority::JET; }
    int BoostTriggerActionReactPriority() const override { return ActionPriority::JET; }
    bool CanCreateBonusTileForMatch(const MatchType& matchType) const override;
    Tile& CreateTileForMatch(const MatchDetectionData&) override { return CreateTile(); }

private:
    struct SingleJetFinishController final : IJetFinishController {
        void PerformJetFinalEffect(BoardCell& targetCell, MechApi& api) override;
        AffectedCells EnumerateAffectedCells(BoardCell& centerCell) const override;
    };

    void TriggerEffect(JetBoostEffectOptions& options) override;
    void CreateAndStartProcess(JetBoostEffectOptions& options);
    void HandleOnWaveProcessDone(JetFlightProcess& process) override;
    void PerformLaunchHits(JetFlightProcess& process, BoardCell& center, EJetStart start, bool includeEpicenter);

    FlightTiming _timing{};
    bool _isDoubleSpawn = false;
    JetTargetChoice _targetChoice;
    SingleJetFinishController _singleFinishController;
};

} // namespace Quillmont::Match3

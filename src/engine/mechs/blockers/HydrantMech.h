/*
 * Declares the hydrant, its water wave and the mech that owns both. Hits reach ReactOnCellHit,
 * which charges the hydrant until it strikes; the waves then pass their own hits and their end
 * back to the mech that started them. Nothing takes a hydrant off its cell, so the functions for
 * opening or marking one do nothing.
 */
#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/StraightWave.h"

namespace Quillmont::Match3 {

class Hydrant {
public:
    BoardCell* cell = nullptr;
    std::vector<GridDir> outletDirs;
    // Stays at its maximum through the strike and drops to zero together with isBusy.
    int chargeCount = 0;
    bool isBusy = false; ///< from the last charge until it can be charged again
};

class HydrantMech;

/// Water that shoots out of one outlet.
class HydrantWaveProcess final : public StraightWave, public IParquetCarryProcess {
public:
    // Stores the mech before the wave starts, as the callbacks below use it unchecked.
    void Start(HydrantMech& mech, BoardCell& cell, GridDir direction);
    // The wave starts a carry process of its own, so it has no parent.
    const IParquetCarryProcess* ParentParquetCarryProcess() const override { return nullptr; }

private:
    void OnReachedCell(BoardCell& cell) override;
    void OnHitCell(BoardCell& cell) override;
    void OnWaveDone() override;

    HydrantMech* _mech = nullptr;
};

struct IHydrantMechListener {
    virtual void OnHydrantTriggered(Hydrant& hydrant) = 0;
    virtual void OnHydrantStrike(Hydrant& hydrant) = 0;
    virtual void OnHydrantWaveProcessStarted(BoardCell& cell, HydrantWaveProcess& process) = 0;
    // Last chance to let go of the process: it returns to the pool right after and may serve
    // another wave.
    virtual void OnHydrantWaveProcessDone(HydrantWaveProcess& process, BoardCell& lastCell) = 0;
    virtual void OnHydrantWaveProcessHitCell(BoardCell& cell, GridDir direction) = 0;
};

/// Hydrants stay where they are. The third hit makes one shoot water out of all its outlets, over all that lies there.
class HydrantMech final : public BaseMech,
                          public Occupier<HydrantMech>,
                          public BeltVeto<HydrantMech, EVeto::Either>,
                          public RobotVeto<HydrantMech>,
                          public ICellHitReactMech,
                          public IWeakHitSenseMech,
                          public IParquetCarryMech,
                          public IStabilizableMech {
public:
    static constexpr int ID = MechId::HYDRANT;
    IHydrantMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    const std::vector<Hydrant*>& Hydrants() const { return _hydrants; }

    int HitReactOrder() const override { return HitOrder::SHIELD; }
    void ReactOnCellHit(BoardCell& cell, Hit& hit) override;
    bool WillHaveEffectOnCellStrongHit(const BoardCell& cell) const override { return Closes(cell); }
    // A hydrant stops hits for good, so there is no reaction a jet could clear away.
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker&, BoardCell&, Hit&) override {}

    // For CellAnswers: nothing removes it.
    bool Closes(const BoardCell& cell) const { return cell.Find<Hydrant>(); }
    void Open(BoardCell&) {}
    void MarkToOpen(IJetHitCellMarker&, BoardCell&) const {}
    void MarkAll(IJetHitCellMarker&, bool) const {}
    bool WillDamageHindranceOnStrongCellHit(const BoardCell&) const override { return false; }

    // Looks at the waves alone; a hydrant that is busy but has not shot yet leaves this true.
    bool IsStable() const override { return _waves.empty(); }
    void OnWaveDone(HydrantWaveProcess& wave);

    void KeepState(StateKeeper& keeper) override;

private:
    void StartStrike(Hydrant& hydrant);
    void StartWaves(Hydrant& hydrant);

    M3Pool<Hydrant> _pool; ///< keeps the hydrants to the end of the round
    M3Pool<HydrantWaveProcess> _wavePool;
    std::vector<Hydrant*> _hydrants;
    // Shared by all hydrants, so the mech is stable only once the water of every one has run out.
    std::vector<HydrantWaveProcess*> _waves; ///< under way
};

} // namespace Quillmont::Match3

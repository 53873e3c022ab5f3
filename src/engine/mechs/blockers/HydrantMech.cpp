/*
 * Reads hydrants from the level, charges them with hits and sends out their water. The third hit
 * makes a hydrant busy; after a delay StartWaves launches one pooled wave per outlet, and each
 * wave reports back through OnWaveDone, which recycles it. All hydrants share the list of running
 * waves, and its first and last entry decide when the mech counts as unstable and stable again.
 */
#include "engine/mechs/blockers/HydrantMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {
namespace {

class HydrantLevelMech : public BaseLevelMech {
public:
    struct Hydrant {
        GridCell pos;
        std::vector<GridDir> outletDirs;
    };
    std::vector<Hydrant> hydrants;
};

void Read(HydrantLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& data : block.List("hydrants")) {
        HydrantLevelMech::Hydrant& hydrant = mech.hydrants.emplace_back(block.ToCell(data["p"]));
        for (const Base::Json& id : data["od"].Items()) {
            hydrant.outletDirs.push_back(block.ToDir(id));
            // Water only shoots along the main directions, so any other outlet is refused while
            // reading.
            if (!hydrant.outletDirs.back().IsMain()) block.Refuse("invalid dir");
        }
    }
}

constexpr BlockReader READERS[] = {{70, ReadBlock<Read>}};

} // namespace

extern const MechKind HYDRANT_MECH = MechKindOf<HydrantMech>;
extern const LevelDataKind HYDRANT_DATA{MakeLevelMech<HydrantLevelMech>, READERS};

void HydrantMech::Load(Level& level) {
    for (const auto& [pos, outletDirs] : level.GetMech<HydrantLevelMech>().hydrants) {
        Hydrant& hydrant = *_hydrants.emplace_back(&_pool.GetItem());
        hydrant.cell = Api().GetBoardCell(pos);
        hydrant.outletDirs = outletDirs;
        hydrant.cell->Put(&hydrant);
    }
}

int HydrantMech::TryPostLoad(Level&) {
    if (std::ranges::any_of(_hydrants, [](const Hydrant* hydrant) { return hydrant->outletDirs.empty(); }))
        return LevelLoadingResultCode::HYDRANT_OUTLETS_NOT_DEFINED;
    return LevelLoadingResultCode::OK;
}

/// A busy one lets hits pass.
void HydrantMech::ReactOnCellHit(BoardCell& cell, Hit& hit) {
    constexpr int MAX_CHARGE_COUNT = 3;
    Hydrant* hydrant = cell.Find<Hydrant>();
    if (!hydrant || hydrant->isBusy) return;
    // Stopped before the hypothetical check, so that a trial hit is blocked just as a real one
    // would be but adds no charge.
    hit.Stop();
    if (hit.IsHypo()) return;
    ++hydrant->chargeCount;
    if (listener) listener->OnHydrantTriggered(*hydrant);
    // Equality is enough, because the busy flag set here keeps further hits from raising the count
    // past three.
    if (hydrant->chargeCount == MAX_CHARGE_COUNT) StartStrike(*hydrant);
}

void HydrantMech::StartStrike(Hydrant& hydrant) {
    constexpr int WAVES_DELAY = 875;
    hydrant.isBusy = true;
    if (listener) listener->OnHydrantStrike(hydrant);
    Api().ScheduleAction(WAVES_DELAY, [this, &hydrant] { StartWaves(hydrant); });
}

void HydrantMech::StartWaves(Hydrant& hydrant) {
    constexpr int RESET_DELAY = 850;
    for (const GridDir direction : hydrant.outletDirs) {
        HydrantWaveProcess& wave = _wavePool.GetItem();
        wave.Start(*this, *hydrant.cell, direction);
        _waves.push_back(&wave);
        // Only the step from no waves to one is reported, to pair with the empty list in
        // OnWaveDone; a second hydrant firing meanwhile reports nothing.
        if (_waves.size() == 1) Api().HandleMechDestabilized();
        ParquetCarryProcessStartEvent(wave);
        if (listener) listener->OnHydrantWaveProcessStarted(*hydrant.cell, wave);
    }
    // The reset runs on its own clock and does not wait for the waves: the hydrant takes charges
    // again 875 + 850 = 1725 after its third hit.
    Api().ScheduleAction(RESET_DELAY, [&hydrant] {
        hydrant.chargeCount = 0;
        hydrant.isBusy = false;
    });
}

void HydrantMech::OnWaveDone(HydrantWaveProcess& wave) {
    std::erase(_waves, &wave);
    ParquetCarryProcessDoneEvent(wave);
    if (listener) listener->OnHydrantWaveProcessDone(wave, wave.CurrentCell());
    // Released last, since the listener and the parquet event still use the wave.
    _wavePool.ReleaseItem(wave);
    if (_waves.empty()) Api().HandleMechStabilized();
}

void HydrantWaveProcess::Start(HydrantMech& mech, BoardCell& cell, GridDir direction) {
    _mech = &mech;
    StartWave(mech.Api(), cell, direction, false, false);
}
void HydrantWaveProcess::OnReachedCell(BoardCell& cell) {
    if (_mech->listener) _mech->listener->OnHydrantWaveProcessHitCell(cell, Direction());
}
void HydrantWaveProcess::OnHitCell(BoardCell& cell) { _mech->CellHitMadeFromParquetCarryProcessEvent(*this, cell); }
void HydrantWaveProcess::OnWaveDone() { _mech->OnWaveDone(*this); }

// --- Snapshots

void HydrantMech::KeepState(StateKeeper& keeper) { keeper.KeepObjects(_hydrants); }

} // namespace Quillmont::Match3

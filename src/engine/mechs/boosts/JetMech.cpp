/*
 * Turns a jet tile that is hit or triggered into a flight, or into two while double spawn is on.
 * The options pass from GetEffectOptions through TriggerEffect to CreateAndStartProcess, which
 * starts a process from them and then releases them. The hits around the start cell are scheduled
 * apart from the flight itself. On arrival HandleOnWaveProcessDone has the finish controller of
 * that process act on the chosen cell. Load must come first, since it sets the timing and prepares
 * the target choice.
 */
#include "engine/mechs/boosts/JetMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/boosts/BoostTileLevelMech.h"
#include "engine/mechs/moves/MatchDetection.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

// Without extern a const at namespace scope has internal linkage unless it was declared extern
// before.
extern const MechKind JET_MECH = MechKindOf<JetMech>;

namespace {

constexpr int HIT_TILE_CELL_LOCK_TIME = 150;

/// The second coefficient is taken only together with the first.
JetMech::FlightTiming GetTiming(const JetLevelMech& level) {
    // A tuned value of 0 counts as not set.
    const auto orDefault = [](int tuned, int usual) { return tuned == 0 ? usual : tuned; };
    // A level with coefficients 0 and 300 gets 85 and 800, the 300 being ignored; one with 60 and
    // 0 gets 60 and 0.
    return {orDefault(level.durationCoef1, 85), level.durationCoef1 == 0 ? 800 : level.durationCoef2,
            orDefault(level.maxTotalDuration1, 2500), orDefault(level.maxTotalDuration2, 3500)};
}

} // namespace

void JetMech::Load(Level& level) {
    BoostTileMechOf::Load(level);
    _targetChoice.Load(Api());
    const JetLevelMech& levelMech = level.GetMech<JetLevelMech>();
    _timing = GetTiming(levelMech);
    for (const GridCell pos : levelMech.tilePoses) Api().LoadTileInCell(CreateTile(), pos);
}

bool JetMech::CanCreateBonusTileForMatch(const MatchType& matchType) const {
    return matchType.Shape() == EMatchShape::Square;
}

void JetMech::SetDoubleSpawn() {
    _isDoubleSpawn = true;
    if (listener) listener->OnDoubleJetFlightActivate();
}

// --- Setting off

BoostEffectOptions* JetMech::GetEffectOptions(Tile& tile, const IParquetCarryProcess* parentParquetCarryProcess) {
    BoostEffectOptions* options = BoostTileMechOf::GetEffectOptions(tile, parentParquetCarryProcess);
    // There may be no options. The tile loses its flag when it is cleared, so the options carry it
    // on.
    if (options)
        static_cast<JetBoostEffectOptions*>(options)->createdByColorBombCombo =
            static_cast<const JetTile&>(tile).createdByColorBombCombo;
    return options;
}

void JetMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) { ReactOnHitWithCellLock(tile, hit, HIT_TILE_CELL_LOCK_TIME); }

void JetMech::TriggerEffectForDebug(BoardCell& startCell) {
    Api().AddTemporaryCellLock(startCell, HIT_TILE_CELL_LOCK_TIME);
    JetBoostEffectOptions& options = GetEffectOptions(startCell.Pos());
    // An empty start schedules no launch hits, so only the flight is left.
    options.start = EJetStart::Empty;
    TriggerEffect(options);
}

void JetMech::TriggerEffect(JetBoostEffectOptions& options) {
    // Both values are copied now because CreateAndStartProcess releases the options before the
    // second jet is set up.
    const GridCell epicenterPos = options.epicenterPos;
    const bool createdByColorBombCombo = options.createdByColorBombCombo;
    CreateAndStartProcess(options);
    if (!_isDoubleSpawn) return;
    JetBoostEffectOptions& secondOptions = GetEffectOptions(epicenterPos);
    // Only the first jet hits the surroundings; otherwise they would be hit twice.
    secondOptions.start = EJetStart::Empty;
    secondOptions.createdByColorBombCombo = createdByColorBombCombo;
    CreateAndStartProcess(secondOptions);
}

void JetMech::CreateAndStartProcess(JetBoostEffectOptions& options) {
    constexpr int LAUNCH_HITS_DELAY = 75;
    // Without a cell no process starts, yet the options are still released at the end.
    if (BoardCell* startCell = Api().GetBoardCell(options.epicenterPos)) {
        // The process holds its controller by pointer, so one given by a caller has to live until
        // the jet lands.
        if (!options.finishController) options.finishController = &_singleFinishController;
        JetFlightProcess& process = TakeProcess();
        process.Load(*this, *startCell, options);
        OnStartNewProcess(process);
        if (listener) listener->OnJetLaunchHits(options.start, *startCell);
        // Start and includeEpicenter are captured by value, as the options are already released
        // when the action runs. The process is captured by reference and must still be valid then.
        if (options.start != EJetStart::Empty)
            Api().ScheduleAction(LAUNCH_HITS_DELAY, [this, &process, startCell, start = options.start,
                                                     includeEpicenter = options.includeEpicenterInProcess] {
                PerformLaunchHits(process, *startCell, start, includeEpicenter);
            });
        _processes.push_back(&process);
        process.Start();
    }
    ReleaseEffectOptions(options);
}

// Works outwards from the centre, hitting the edges before the cells behind them. Plus reaches
// four cells, Quad those and the four corners.
void JetMech::PerformLaunchHits(JetFlightProcess& process, BoardCell& center, EJetStart start, bool includeEpicenter) {
    constexpr int HIT_CELL_LOCK_TIME = 100;
    HitWave wave;
    const auto hitCell = [&](BoardCell* cell) {
        if (!cell || !cell->IsEnabled()) return;
        if (listener) listener->OnJetWaveProcessHitCell(*cell);
        Api().AddTemporaryCellLock(*cell, HIT_CELL_LOCK_TIME);
        CellHitEventInvokeFromProcess(process, *cell);
        Api().HitMech().HitCell(*cell, wave);
        // The same wave serves the next hits, so a stop from this one must not carry over to them.
        wave.UnStop();
    };
    struct Edge {
        GridVector from, to;
    };
    const auto hitEdge = [&](Edge edge) {
        BoardCell *from = Api().GetBoardCell(center.Pos() + edge.from),
                  *to = Api().GetBoardCell(center.Pos() + edge.to);
        // An edge is hit only if the cells on both of its sides exist and are enabled.
        if (!from || !to || !from->IsEnabled() || !to->IsEnabled()) return;
        Api().HitMech().HitCellEdge(*from, *to, wave, 0);
        wave.UnStop();
    };
    constexpr GridVector UP{-1, 0}, DOWN{1, 0}, LEFT{0, -1}, RIGHT{0, 1};
    // The flag concerns the centre cell alone; the edges around it are hit either way.
    if (includeEpicenter) hitCell(&center);
    for (const GridVector offset : {UP, DOWN, LEFT, RIGHT}) hitEdge({GridVector::ZERO, offset});
    for (const GridVector offset : {UP, DOWN, LEFT, RIGHT}) hitCell(Api().GetBoardCell(center.Pos() + offset));
    if (start != EJetStart::Quad) return;
    // Each corner is reached across two edges, the upper right one from UP and from RIGHT, which
    // makes eight edges for four corners.
    for (const Edge edge : {Edge{UP, UP + RIGHT},
                            {UP, UP + LEFT},
                            {LEFT, UP + LEFT},
                            {LEFT, DOWN + LEFT},
                            {DOWN, DOWN + LEFT},
                            {DOWN, DOWN + RIGHT},
                            {RIGHT, UP + RIGHT},
                            {RIGHT, DOWN + RIGHT}})
        hitEdge(edge);
    for (const GridVector offset : {UP + RIGHT, UP + LEFT, DOWN + LEFT, DOWN + RIGHT})
        hitCell(Api().GetBoardCell(center.Pos() + offset));
}

// --- Arriving

void JetMech::HandleOnWaveProcessDone(JetFlightProcess& process) {
    if (listener) listener->OnJetProcessEnd(process);
    // The target is dereferenced untested, so a process may come here only after it has chosen
    // one.
    CellHitEventInvokeFromProcess(process, *process.DestCell());
    process.FinishController().PerformJetFinalEffect(*process.DestCell(), Api());
    BoostTileMechOf::HandleOnWaveProcessDone(process);
}

void JetMech::SingleJetFinishController::PerformJetFinalEffect(BoardCell& targetCell, MechApi& api) {
    api.HitMech().HitOneCellOnly(targetCell, EHitStrength::Strong, 0, 0);
}

// Has to name the same cells that PerformJetFinalEffect hits, because targets are ranked by the
// marks on them.
AffectedCells JetMech::SingleJetFinishController::EnumerateAffectedCells(BoardCell& centerCell) const {
    AffectedCells cells;
    cells.Add(&centerCell);
    return cells;
}

void JetMech::KeepState(StateKeeper& keeper) {
    BoostTileMechOf::KeepState(keeper);
    // The timing is read from the level at load, whereas this flag is switched on by
    // SetDoubleSpawn and so belongs to the kept state.
    keeper.Keep(_isDoubleSpawn);
}

} // namespace Quillmont::Match3

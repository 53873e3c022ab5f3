/*
 * Fires a line boost as a pair of waves that run in opposite directions from one cell.
 * TriggerEffect fixes the direction, tells the listener and locks the cell; after a delay
 * StartProcesses launches both waves through StartLineProcess and gives the options back. Each
 * wave reports to the mech cell by cell and returns itself to the pool in Release. The mech and
 * its waves share _activeWaveProcess, which tells a newly hit line which wave is hitting it.
 */
#include "engine/mechs/boosts/LineMech.h"
#include "base/ScopeGuard.h"
#include "engine/core/Level.h"
#include "engine/mechs/boosts/BoostTileLevelMech.h"
#include "engine/mechs/moves/MatchDetection.h"

namespace Quillmont::Match3 {

// A const at namespace scope is private to its source file unless it is declared extern, so the
// keyword is what lets other files link to this object.
extern const MechKind LINE_MECH = MechKindOf<LineMech>;

namespace {

// Counted in wave steps: the pause before the waves start is ten times StraightWave::STEP_DELAY,
// so it grows and shrinks with the speed of the wave.
constexpr int BEFORE_WAVE_START_FACTOR = 10;
constexpr int HIT_TILE_CELL_LOCK_TIME = 700;
// Vertical tiles have sub id 2 and horizontal ones 1. GetOwnTileGenerationSource treats any id
// other than 2 as horizontal, so a third variant would need a branch of its own there.
constexpr int VER_SUB_ID = 2;

} // namespace

void LineMech::Load(Level& level) {
    BoostTileMechOf::Load(level);
    for (const LineLevelMech::Tile& tile : level.GetMech<LineLevelMech>().tiles)
        Api().LoadTileInCell(CreateTileWithOrient(tile.orient), tile.pos);
}

// --- Tiles

Tile& LineMech::CreateTileWithOrient(GridOrient orient) {
    // The cast below relies on CreateConcreteTile making a LineTile, the tile type this mech hands
    // to its base.
    Tile& tile = CreateConcreteTile();
    static_cast<LineTile&>(tile).orient = orient;
    return tile;
}

Tile& LineMech::CreateTile() {
    return CreateTileWithOrient(Api().Random().ChooseOneOf(GridOrient::HOR, GridOrient::VER));
}

TileGenerationSource& LineMech::GetOwnTileGenerationSource(int subId) {
    return subId == VER_SUB_ID ? _verTileGenerationSource : _horTileGenerationSource;
}

int LineMech::GetOwnTileSubId(const Tile& tile) const {
    return static_cast<const LineTile&>(tile).orient == GridOrient::VER ? VER_SUB_ID : 1;
}

bool LineMech::CanCreateBonusTileForMatch(const MatchType& matchType) const {
    return matchType.Shape() == EMatchShape::Row4;
}

// The first two cells of the match give its direction, and the tile gets the other one: a
// horizontal row of four makes a VER tile. At least two cells are needed, which a Row4 match has.
Tile& LineMech::CreateTileForMatch(const MatchDetectionData& detectionData) {
    const auto cells = detectionData.BestMatchCells();
    return CreateTileWithOrient(GridOrient::From(cells[0]->Pos(), cells[1]->Pos()).OrthoOrient());
}

// --- Setting off

LineBoostEffectOptions& LineMech::GetEffectOptions(GridCell pos, GridOrient orient, bool maulMode) {
    LineBoostEffectOptions& options = GetEffectOptions(pos);
    options.lineOrient = orient;
    options.maulMode = maulMode;
    return options;
}

BoostEffectOptions* LineMech::GetEffectOptions(Tile& tile, const IParquetCarryProcess* parentParquetCarryProcess) {
    // A tile of another mech gets null, and this check must come before the cast to LineTile
    // below.
    if (!IsOwn(&tile)) return nullptr;
    LineBoostEffectOptions& options =
        GetEffectOptions(tile.NearestGridCell(), static_cast<LineTile&>(tile).orient, false);
    options.parentParquetCarryProcess = parentParquetCarryProcess;
    return &options;
}

void LineMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) { ReactOnHitWithCellLock(tile, hit, HIT_TILE_CELL_LOCK_TIME); }

// The direction has to be settled here and not in StartProcesses: _activeWaveProcess is set just
// while a wave makes its step, and that step is over when the delayed start runs.
void LineMech::TriggerEffect(LineBoostEffectOptions& options) {
    constexpr int DELAY = StraightWave::STEP_DELAY * BEFORE_WAVE_START_FACTOR;
    // A line that another line hits fires across it.
    if (_activeWaveProcess) options.lineOrient = _activeWaveProcess->Direction().Orient().OrthoOrient();
    if (listener) listener->OnLineTileBlow(options.epicenterPos, options.maulMode);
    // The action holds a reference to the options, so they must stay taken until StartProcesses
    // releases them.
    Api().ScheduleAction(DELAY, [this, &options] { StartProcesses(options); });
    // The lock lasts exactly as long as the wait for the waves. An epicentre that is off the board
    // gets no lock and later no waves, though the listener has been told of the blow.
    if (BoardCell* cell = Api().GetBoardCell(options.epicenterPos)) Api().AddTemporaryCellLock(*cell, DELAY);
}

void LineMech::StartProcesses(LineBoostEffectOptions& options) {
    if (BoardCell* epicenter = Api().GetBoardCell(options.epicenterPos)) {
        const bool isHor = options.lineOrient == GridOrient::HOR;
        // Just this first wave may include the epicentre. The second passes false, or the cell
        // they share would be hit twice.
        StartLineProcess(*epicenter, isHor ? GridDir::RIGHT : GridDir::UP, options, options.includeEpicenterInProcess);
        StartLineProcess(*epicenter, isHor ? GridDir::LEFT : GridDir::DOWN, options, false);
    }
    // Release comes last because both starts read the options, and it stands outside the if so
    // that options without a board cell go back as well.
    ReleaseEffectOptions(options);
}

void LineMech::StartLineProcess(BoardCell& epicenter, GridDir direction, const LineBoostEffectOptions& options,
                                bool includeEpicenter) {
    LineWaveProcess& process = TakeProcess();
    // Loading comes before the process is listed and announced, so whoever sees it there finds its
    // start cell and mech already filled in.
    process.Load(*this, epicenter, direction, options.parentParquetCarryProcess, includeEpicenter);
    _processes.push_back(&process);
    OnStartNewProcess(process);
    if (listener) listener->OnLineWaveProcessStarted(epicenter, process);
}

// --- The wave

void LineWaveProcess::Load(LineMech& mech, BoardCell& epicenter, GridDir direction,
                           const IParquetCarryProcess* parentParquetCarryProcess, bool includeEpicenter) {
    // The wave callbacks go through _mech, so the fields must be set before StartWave can call any
    // of them.
    _mech = &mech;
    _startCell = &epicenter;
    _parentParquetCarryProcess = parentParquetCarryProcess;
    StartWave(mech.Api(), epicenter, direction, true, includeEpicenter);
}

void LineWaveProcess::Release() {
    // The listener comes first, while the parent process can still be read. Returning to the pool
    // comes last, since the object may be handed out again after that.
    if (_mech->listener) _mech->listener->OnLineWaveProcessDone(*this, CurrentCell());
    _parentParquetCarryProcess = nullptr;
    _mech->ReturnToPool(*this);
}

void LineWaveProcess::OnReachedCell(BoardCell& cell) {
    if (_mech->listener) _mech->listener->OnLineWaveProcessHitCell(cell, Direction(), *this);
}

void LineWaveProcess::OnHitCell(BoardCell& cell) { _mech->CellHitEventInvokeFromProcess(*this, cell); }

void LineWaveProcess::OnWaveDone() { _mech->OnWaveProcessDone(*this); }

bool LineWaveProcess::MakeStep() {
    // Marks this wave as the active one for the length of a single step. A line tile hit within
    // the step reads the mark in TriggerEffect and turns across this wave's direction.
    const Base::ScopedValue<const LineWaveProcess*> active(_mech->_activeWaveProcess, this);
    return StraightWave::MakeStep();
}

} // namespace Quillmont::Match3

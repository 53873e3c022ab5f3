#include "engine/mechs/boosts/LineMech.h"
#include "base/ScopeGuard.h"
#include "engine/core/Level.h"
#include "engine/mechs/boosts/BoostTileLevelMech.h"
#include "engine/mechs/moves/MatchDetection.h"

namespace Quillmont::Match3 {

extern const MechKind LINE_MECH = MechKindOf<LineMech>;

namespace {

constexpr int WAVE_STEP_DELAY = 20;
constexpr int BEFORE_WAVE_START_FACTOR = 10;
constexpr int WAVE_STEP_LOCK_FACTOR = 25;
constexpr int HIT_CELL_LOCK_TIME = WAVE_STEP_DELAY * WAVE_STEP_LOCK_FACTOR;
constexpr int HIT_TILE_CELL_LOCK_TIME = 700;
/// How far beyond the two cells of an edge a passing tile is still reached.
constexpr float TILE_DETECTOR_SIZE_DELTA = 0.25f;
constexpr int VER_SUB_ID = 2;

} // namespace

void LineMech::Load(Level& level) {
    BoostTileMechOf::Load(level);
    for (const LineLevelMech::Tile& tile : level.GetMech<LineLevelMech>().tiles)
        Api().LoadTileInCell(CreateTileWithOrient(tile.orient), tile.pos);
}

// --- Tiles

Tile& LineMech::CreateTileWithOrient(GridOrient orient) {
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
    if (!IsOwn(&tile)) return nullptr;
    LineBoostEffectOptions& options =
        GetEffectOptions(tile.NearestGridCell(), static_cast<LineTile&>(tile).orient, false);
    options.parentParquetCarryProcess = parentParquetCarryProcess;
    return &options;
}

void LineMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (!hit.IsStrong() || hit.IsHypo()) return;
    BoardCell* cell = Api().GetBoardCell(tile.NearestGridCell());
    if (!cell) return;
    Api().AddTemporaryCellLock(*cell, HIT_TILE_CELL_LOCK_TIME);
    TriggerTile(tile, nullptr);
}

void LineMech::TriggerEffect(LineBoostEffectOptions& options) {
    constexpr int DELAY = WAVE_STEP_DELAY * BEFORE_WAVE_START_FACTOR;
    // A line that another line hits fires across it.
    if (_activeWaveProcess) options.lineOrient = _activeWaveProcess->Direction().Orient().OrthoOrient();
    if (listener) listener->OnLineTileBlow(options.epicenterPos, options.maulMode);
    Api().ScheduleAction(DELAY, [this, &options] { StartProcesses(options); });
    if (BoardCell* cell = Api().GetBoardCell(options.epicenterPos)) Api().AddTemporaryCellLock(*cell, DELAY);
}

void LineMech::StartProcesses(LineBoostEffectOptions& options) {
    if (BoardCell* epicenter = Api().GetBoardCell(options.epicenterPos)) {
        const bool isHor = options.lineOrient == GridOrient::HOR;
        StartLineProcess(*epicenter, isHor ? GridDir::RIGHT : GridDir::UP, options, options.includeEpicenterInProcess);
        StartLineProcess(*epicenter, isHor ? GridDir::LEFT : GridDir::DOWN, options, false);
    }
    ReleaseEffectOptions(options);
}

void LineMech::StartLineProcess(BoardCell& epicenter, GridDir direction, const LineBoostEffectOptions& options,
                                bool includeEpicenter) {
    LineWaveProcess& process = TakeProcess();
    process.Load(*this, epicenter, direction, options.parentParquetCarryProcess, includeEpicenter);
    _processes.push_back(&process);
    OnStartNewProcess(process);
    if (listener) listener->OnLineWaveProcessStarted(epicenter, process);
}

// --- The wave

void LineWaveProcess::Load(LineMech& mech, BoardCell& epicenter, GridDir direction,
                           const IParquetCarryProcess* parentParquetCarryProcess, bool includeEpicenter) {
    _mech = &mech;
    _startCell = _currentCell = &epicenter;
    _direction = direction;
    _parentParquetCarryProcess = parentParquetCarryProcess;
    _isNextHitDirectional = !includeEpicenter;
    _hitWave = HitWave(EHitStrength::Strong, 0, mech.Api().HitMech().GenerateHitSourceId(), true);
    if (includeEpicenter) mech.Api().AddTemporaryCellLock(epicenter, HIT_CELL_LOCK_TIME);
    mech.Api().ScheduleAction(includeEpicenter ? WAVE_STEP_DELAY / 2 : WAVE_STEP_DELAY, [this] { PerformWaveStep(); });
}

void LineWaveProcess::Release() {
    if (_mech->listener) _mech->listener->OnLineWaveProcessDone(*this, *_currentCell);
    _parentParquetCarryProcess = nullptr;
    _gotHitTiles.Clear();
    _mech->ReturnToPool(*this);
}

/// Cells and the edges between them in turn.
void LineWaveProcess::PerformWaveStep() {
    bool goesOn;
    {
        const Base::ScopedValue<const LineWaveProcess*> active(_mech->_activeWaveProcess, this);
        goesOn = _isNextHitDirectional ? PerformDirectionHit() : PerformCellHit();
    }
    _isNextHitDirectional = !_isNextHitDirectional;
    if (goesOn) _mech->Api().ScheduleAction(WAVE_STEP_DELAY, [this] { PerformWaveStep(); });
    else _mech->OnWaveProcessDone(*this);
}

bool LineWaveProcess::PerformCellHit() {
    if (_mech->listener) _mech->listener->OnLineWaveProcessHitCell(*_currentCell, _direction, *this);
    _mech->Api().AddTemporaryCellLock(*_currentCell, HIT_CELL_LOCK_TIME);
    const TileRef tile(_currentCell->fixedTile);
    _mech->CellHitEventInvokeFromProcess(*this, *_currentCell);
    _mech->Api().HitMech().HitCell(*_currentCell, _hitWave, &_gotHitTiles);
    if (_hitWave.IsStopped()) return false;
    if (const Tile* alive = tile.Get()) _gotHitTiles.Add(*alive);
    return true;
}

bool LineWaveProcess::PerformDirectionHit() {
    BoardCell* next = _currentCell->GetAdjCell(_direction);
    if (!next) return false;
    _mech->Api().HitMech().HitCellEdge(*_currentCell, *next, _hitWave, TILE_DETECTOR_SIZE_DELTA, &_gotHitTiles);
    if (_hitWave.IsStopped()) return false;
    _currentCell = next;
    return true;
}

} // namespace Quillmont::Match3

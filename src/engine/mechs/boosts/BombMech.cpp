/*
 * Runs a bomb's blast as a pooled process that hits the cells around it ring by ring.
 * TriggerEffect takes a process, Load fills its cell table and schedules the first ring, and each
 * PerformStep schedules the next until PerformLastStep ends the process. Two tables drive this:
 * OFFSETS in the header places the cells and RINGS here groups them, so both must keep the same
 * order. The hit wave and the record of hit tiles are shared by the whole blast, and
 * OnTileExchanged adds to that record from outside.
 */
#include "engine/mechs/boosts/BombMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/boosts/BoostTileLevelMech.h"
#include "engine/mechs/moves/MatchDetection.h"

namespace Quillmont::Match3 {

extern const MechKind BOMB_MECH = MechKindOf<BombMech>;

namespace {

constexpr int WAVE_STEP_DELAY = 40;
constexpr int EPICENTER_HIT_DELAY = 10;

/// The cells of the wave, in the order of OFFSETS, by the way from the epicenter: UUL lies two up, one left.
enum EPlace : std::uint8_t { E, U, D, L, R, UL, UR, DL, DR, UU, DD, LL, RR, UUL, UUR, LLU, LLD, DDL, DDR, RRU, RRD };

struct Edge {
    EPlace from, to;
};
constexpr Edge EDGES_1[] = {{E, U}, {E, D}, {E, L}, {E, R}};
constexpr Edge EDGES_2[] = {{U, UL}, {U, UR}, {D, DL}, {D, DR}, {L, UL}, {L, DL}, {R, UR}, {R, DR}};
constexpr Edge EDGES_3[] = {{U, UU}, {D, DD}, {L, LL}, {R, RR}};
// Each outer cell is entered over two edges, one from the straight arm and one from the diagonal:
// UUL from UU and from UL.
constexpr Edge EDGES_4[] = {{UU, UUL}, {DD, DDL}, {LL, LLU}, {RR, RRU}, {UU, UUR}, {DD, DDR}, {LL, LLD}, {RR, RRD},
                            {UL, UUL}, {UR, UUR}, {UL, LLU}, {DL, LLD}, {DL, DDL}, {DR, DDR}, {UR, RRU}, {DR, RRD}};

struct Ring {
    EPlace first, last;
    std::span<const Edge> edges; ///< hit before the cells
};
const Ring RINGS[] = {{E, E, {}}, {U, R, EDGES_1}, {UL, DR, EDGES_2}, {UU, RR, EDGES_3}, {UUL, RRD, EDGES_4}};

} // namespace

void BombMech::Load(Level& level) {
    BoostTileMechOf::Load(level);
    for (const GridCell pos : level.GetMech<BoostTileLevelMech>(ID).tilePoses) Api().LoadTileInCell(CreateTile(), pos);
}

bool BombMech::CanCreateBonusTileForMatch(const MatchType& matchType) const {
    return matchType.Shape() == EMatchShape::ShapeL || matchType.Shape() == EMatchShape::ShapeT;
}

void BombMech::TriggerEffect(BoostEffectOptions& options) {
    BoardCell* epicenter = Api().GetBoardCell(options.epicenterPos);
    if (epicenter) StartWaveProcess(*epicenter, options);
    // StartWaveProcess has read the options by now; after this line only the cell may be used. An
    // epicenter that is not on the board just releases them.
    ReleaseEffectOptions(options);
    if (epicenter && listener) listener->OnBombWaveStarted(*epicenter);
}

void BombMech::StartWaveProcess(BoardCell& epicenter, const BoostEffectOptions& options) {
    BombWaveProcess& process = TakeProcess();
    process.Load(*this, epicenter, options.parentParquetCarryProcess, options.includeEpicenterInProcess);
    _processes.push_back(&process);
    OnStartNewProcess(process);
}

void BombMech::OnTileExchanged(Tile& srcTile, Tile& destTile) {
    for (BombWaveProcess* process : _processes) process->OnTileExchanged(srcTile, destTile);
}

// --- The wave

void BombWaveProcess::Load(BombMech& mech, BoardCell& epicenter, const IParquetCarryProcess* parentParquetCarryProcess,
                           bool includeEpicenter) {
    _mech = &mech;
    _parentParquetCarryProcess = parentParquetCarryProcess;
    _hitWave = HitWave(EHitStrength::Strong, 0, mech.Api().HitMech().GenerateHitSourceId());
    // Places off the board stay in the table as null so that the indexes of EPlace still fit; the
    // steps below test for it.
    for (std::size_t i = 0; i < _cells.size(); ++i) _cells[i] = mech.Api().GetBoardCell(epicenter.Pos() + OFFSETS[i]);
    mech.Api().AddCellLock(epicenter);
    // With the epicenter, rings 0 to 4 run at 10, 50, 90, 130 and 170 and the end comes at 210.
    // Without it, ring 1 runs at 40 and the end comes at 200.
    mech.Api().ScheduleAction(includeEpicenter ? EPICENTER_HIT_DELAY : WAVE_STEP_DELAY,
                              [this, ring = includeEpicenter ? 0 : 1] { PerformStep(ring); });
}

void BombWaveProcess::Release() {
    _parentParquetCarryProcess = nullptr;
    _gotHitTiles.Clear();
    _mech->ReturnToPool(*this);
}

void BombWaveProcess::PerformStep(int ring) {
    const Ring& step = RINGS[ring];
    // Both ends belong to the ring, hence the + 1: ring 2 runs from UL = 5 to DR = 8, which is
    // four cells.
    const std::span cells(_cells.begin() + step.first, _cells.begin() + step.last + 1);
    // Load has already locked the epicenter. A second lock would outlast the blast, since
    // PerformLastStep takes just one off each cell.
    if (ring > 0)
        for (BoardCell* cell : cells)
            if (cell) _mech->Api().AddCellLock(*cell);
    for (const Edge edge : step.edges) PerformDirectionHit(_cells[edge.from], _cells[edge.to]);
    for (BoardCell* cell : cells) PerformCellHit(cell);
    _mech->Api().ScheduleAction(WAVE_STEP_DELAY, [this, next = ring + 1] {
        if (next < static_cast<int>(std::size(RINGS))) PerformStep(next);
        else PerformLastStep();
    });
}

void BombWaveProcess::PerformLastStep() {
    for (BoardCell* cell : _cells)
        if (cell) _mech->Api().RemoveCellLock(*cell);
    _mech->OnWaveProcessDone(*this);
}

void BombWaveProcess::PerformDirectionHit(BoardCell* fromCell, BoardCell* toCell) {
    if (!fromCell || !toCell || !toCell->IsEnabled()) return;
    _mech->Api().HitMech().HitCellEdge(*fromCell, *toCell, _hitWave, 0, &_gotHitTiles);
    // The next edge or cell uses the same wave, so a stop must not carry over to it.
    _hitWave.UnStop();
}

void BombWaveProcess::PerformCellHit(BoardCell* cell) {
    if (!cell || !cell->IsEnabled()) return;
    if (_mech->listener) _mech->listener->OnBombWaveProcessHitCell(*cell);
    _mech->CellHitEventInvokeFromProcess(*this, *cell);
    _mech->Api().HitMech().HitCell(*cell, _hitWave, &_gotHitTiles);
    _hitWave.UnStop();
}

void BombWaveProcess::OnTileExchanged(const Tile& srcTile, const Tile& destTile) {
    if (_gotHitTiles.Contains(srcTile)) _gotHitTiles.Add(destTile);
}

} // namespace Quillmont::Match3

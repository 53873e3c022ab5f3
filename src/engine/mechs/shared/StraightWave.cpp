/*
 * Walks a chain of scheduled steps that hit a cell and an edge in turn, one step at a time. Each
 * step decides whether the next is scheduled; otherwise OnWaveDone ends the chain. The scheduled
 * actions hold this object's address, so it must stay in place until then.
 */
#include "engine/mechs/shared/StraightWave.h"

namespace Quillmont::Match3 {
namespace {

constexpr int HIT_CELL_LOCK_TIME = 500;
/// How far beyond the two cells of an edge a passing tile is still reached.
constexpr float TILE_DETECTOR_SIZE_DELTA = 0.25f;

} // namespace

void StraightWave::StartWave(MechApi& api, BoardCell& startCell, GridDir direction, bool isLine,
                             bool includeStartCell) {
    _api = &api;
    _currentCell = &startCell;
    _direction = direction;
    _isNextHitDirectional = !includeStartCell;
    _hitWave = HitWave(EHitStrength::Strong, 0, api.HitMech().GenerateHitSourceId(), isLine);
    _gotHitTiles.Clear();
    if (includeStartCell) api.AddTemporaryCellLock(startCell, HIT_CELL_LOCK_TIME);
    // With the start cell, the cell is hit at 10 ms and its edge at 30; without it, the edge at 20
    // and the next cell at 40.
    api.ScheduleAction(includeStartCell ? STEP_DELAY / 2 : STEP_DELAY, [this] { PerformWaveStep(); });
}

void StraightWave::PerformWaveStep() {
    const bool goesOn = MakeStep();
    _isNextHitDirectional = !_isNextHitDirectional;
    if (goesOn) _api->ScheduleAction(STEP_DELAY, [this] { PerformWaveStep(); });
    else OnWaveDone();
}

bool StraightWave::MakeStep() { return _isNextHitDirectional ? PerformDirectionHit() : PerformCellHit(); }

bool StraightWave::PerformCellHit() {
    OnReachedCell(*_currentCell);
    _api->AddTemporaryCellLock(*_currentCell, HIT_CELL_LOCK_TIME);
    // Taken before the hit, which may remove the tile; only one that outlives it is added below.
    const TileRef tile(_currentCell->fixedTile);
    OnHitCell(*_currentCell);
    _api->HitMech().HitCell(*_currentCell, _hitWave, &_gotHitTiles);
    if (_hitWave.IsStopped()) return false;
    if (const Tile* alive = tile.Get()) _gotHitTiles.Add(*alive);
    return true;
}

bool StraightWave::PerformDirectionHit() {
    BoardCell* next = _currentCell->GetAdjCell(_direction);
    if (!next) return false;
    _api->HitMech().HitCellEdge(*_currentCell, *next, _hitWave, TILE_DETECTOR_SIZE_DELTA, &_gotHitTiles);
    if (_hitWave.IsStopped()) return false;
    // Moves on only after an edge hit that did not stop the wave, so CurrentCell never names a
    // cell that was not reached.
    _currentCell = next;
    return true;
}

} // namespace Quillmont::Match3

/*
 * Plays out the combos of two lines, of a line and a bomb, and of two bombs. Each PerformStart
 * locks cells, kills both tiles and schedules the rest, so later steps work without the tiles. The
 * line combos leave the hitting along the lines to LineMech, while the double bomb spreads its own
 * wave ring by ring from ToCell. Each process reports itself done from a scheduled action, after
 * its last launch or ring.
 */
#include "engine/mechs/boosts/LineAndBombCombos.h"
#include "engine/mechs/boosts/LineMech.h"

namespace Quillmont::Match3 {

// --- Two lines

void DoubleLineComboProcess::PerformStart() {
    // The lock outlasts the launch of the cross by 100, and the process is done 70 after that
    // launch.
    constexpr int CELL_LOCK_TIME = 700, START_DELAY = 600, DONE_DELAY = 670;
    Tile &fromTile = *FromCell().fixedTile, &toTile = *ToCell().fixedTile;
    if (Listener()) Listener()->OnDoubleLineComboProcessStarted(fromTile, toTile);
    AddTemporaryLock(CELL_LOCK_TIME);
    // The direction is read before the tiles are killed and captured by value; the tile on ToCell
    // decides which line goes first.
    const GridOrient mainOrient = static_cast<const LineTile&>(toTile).orient;
    Api().ScheduleAction(START_DELAY, [this, mainOrient] { TriggerCrossEffect(mainOrient); });
    Api().ScheduleAction(DONE_DELAY, [this] { SetIsDone(); });
    KillBoostTile(&fromTile);
    KillBoostTile(&toTile);
}

void DoubleLineComboProcess::TriggerCrossEffect(GridOrient mainOrient) {
    // Only the first line includes the epicenter, so the crossing cell is not taken by both.
    TriggerLineEffect(mainOrient, true);
    TriggerLineEffect(mainOrient.OrthoOrient(), false);
}

void DoubleLineComboProcess::TriggerLineEffect(GridOrient orient, bool includeEpicenter) {
    LineMech& lineMech = *Api().FindMech<LineMech>();
    LineBoostEffectOptions& options = lineMech.GetEffectOptions(ToCell().Pos(), orient, false);
    options.includeEpicenterInProcess = includeEpicenter;
    lineMech.TriggerBoostEffect(options);
}

// --- A line and a bomb

void LineAndBombComboProcess::PerformStart() {
    constexpr int CELL_LOCK_TIME = 600, PRIMARY_LAUNCH_DELAY = 600, SECONDARY_LAUNCH_DELAY = 1100, DONE_DELAY = 1170;
    if (Listener()) Listener()->OnLineAndBombComboProcessStarted(*FromCell().fixedTile, *ToCell().fixedTile);
    // Either cell may hold the line, so the tiles are told apart by their mech and not by their
    // place.
    Tile *lineTile = SelectTileFromStartCells(MechId::LINE), *bombTile = SelectTileFromStartCells(MechId::BOMB);
    const GridOrient orient = static_cast<const LineTile*>(lineTile)->orient;
    Api().AddTemporaryCellLock(ToCell(), CELL_LOCK_TIME);
    Api().AddTemporaryCellLock(FromCell(), CELL_LOCK_TIME);
    Api().ScheduleAction(PRIMARY_LAUNCH_DELAY, [this, orient] { LaunchEffectsBatch(orient); });
    // The second batch runs across the first and starts 500 after it.
    Api().ScheduleAction(SECONDARY_LAUNCH_DELAY, [this, orient] { LaunchEffectsBatch(orient.OrthoOrient()); });
    Api().ScheduleAction(DONE_DELAY, [this] { SetIsDone(); });
    KillBoostTile(bombTile);
    KillBoostTile(lineTile);
}

void LineAndBombComboProcess::LaunchEffectsBatch(GridOrient orient) {
    constexpr int START_CELL_LOCK_TIME = 100;
    LineMech& lineMech = *Api().FindMech<LineMech>();
    const GridCell center = ToCell().Pos();
    const bool isVer = orient == GridOrient::VER;
    // The start cells lie side by side across the line: for a vertical one in column 4 they are in
    // columns 4, 3 and 5 of the same row.
    for (const GridCell pos :
         {center, isVer ? center.LeftCell() : center.UpCell(), isVer ? center.RightCell() : center.DownCell()}) {
        BoardCell* cell = Api().GetBoardCell(pos);
        // At the border of the board a neighbour may be missing, and then fewer than three lines
        // start.
        if (!cell) continue;
        LineBoostEffectOptions& options = lineMech.GetEffectOptions(pos, orient, false);
        TellCellHit(*cell);
        lineMech.TriggerBoostEffect(options);
        Api().AddTemporaryCellLock(*cell, START_CELL_LOCK_TIME);
        Api().HitMech().HitOneCellOnly(*cell, EHitStrength::Strong, 0, 0);
    }
}

// --- Two bombs

namespace {

// Counts the rings around the centre. They follow the centre's hit at 770 with hits at 810, 850,
// 890 and 930, and the process is done at 970.
constexpr int EXPLOSION_SIZE = 4;
constexpr int STEP_DELAY = 40;

} // namespace

void DoubleBombComboProcess::PerformStart() {
    constexpr int BEFORE_EXPLOSION_DELAY = 800, FIRST_STEP_DELAY = 770;
    Tile &fromTile = *FromCell().fixedTile, &toTile = *ToCell().fixedTile;
    if (Listener()) Listener()->OnDoubleBombComboProcessStarted(fromTile, toTile);
    _hitWave = HitWave(EHitStrength::Strong, 0, Api().HitMech().GenerateHitSourceId());
    // The centre counts as visited from the start, so the wave does not come back to it;
    // PerformFirstStep hits it.
    _alreadyVisitedPositions.push_back(ToCell().Pos());
    _lastStepFrontierPositions.push_back(ToCell().Pos());
    Api().AddTemporaryCellLock(ToCell(), BEFORE_EXPLOSION_DELAY);
    Api().AddTemporaryCellLock(FromCell(), BEFORE_EXPLOSION_DELAY);
    KillBoostTile(&fromTile);
    KillBoostTile(&toTile);
    _doneStepCount = 0;
    Api().ScheduleAction(FIRST_STEP_DELAY, [this] { PerformFirstStep(); });
}

void DoubleBombComboProcess::PerformCellHit(GridCell pos) {
    constexpr int HIT_CELL_LOCK_TIME = 150;
    // Positions other than the centre have passed the board test in TryAddPosToFrontier, so the
    // cell is dereferenced without a check.
    BoardCell& cell = *Api().GetBoardCell(pos);
    // A disabled cell is not hit, but its position stays in the frontier and the wave spreads on
    // through it.
    if (!cell.IsEnabled()) return;
    TellCellHit(cell);
    Api().AddTemporaryCellLock(cell, HIT_CELL_LOCK_TIME);
    Api().HitMech().HitCell(cell, _hitWave);
    _hitWave.UnStop();
    if (Listener()) Listener()->OnDoubleBombWaveProcessHitCell(cell);
}

void DoubleBombComboProcess::PerformFirstStep() {
    PerformCellHit(ToCell().Pos());
    _doneStepCount = 1;
    Api().ScheduleAction(STEP_DELAY, [this] { PerformAnotherStep(); });
}

void DoubleBombComboProcess::PerformAnotherStep() {
    for (const GridCell pos : _lastStepFrontierPositions)
        for (const GridCell next : {pos.DownCell(), pos.UpCell(), pos.LeftCell(), pos.RightCell()})
            TryAddPosToFrontier(next);
    for (const GridCell pos : _currentStepFrontierPositions) {
        // A cell may be reached from several cells of the last ring, and each shared edge is hit
        // before the cell itself. The one diagonally below and right of the centre has two such
        // edges, yet is hit once.
        for (const GridCell last : _lastStepFrontierPositions) {
            if (!last.IsAdjTo(pos)) continue;
            Api().HitMech().HitCellEdge(*Api().GetBoardCell(last), *Api().GetBoardCell(pos), _hitWave, 0);
            _hitWave.UnStop();
        }
        PerformCellHit(pos);
    }
    // The new ring becomes the source of the next step, and the list for that step starts empty.
    _lastStepFrontierPositions.swap(_currentStepFrontierPositions);
    _currentStepFrontierPositions.clear();
    ++_doneStepCount;
    Api().ScheduleAction(STEP_DELAY, [this] {
        // The test comes after the delay, so the last ring also gets its full step before the end.
        if (_doneStepCount > EXPLOSION_SIZE) SetIsDone();
        else PerformAnotherStep();
    });
}

void DoubleBombComboProcess::TryAddPosToFrontier(GridCell pos) {
    if (!Api().IsPosOnBoard(pos)) return;
    // Positions added in this same step are found here too, so none enters the ring twice.
    if (std::ranges::find(_alreadyVisitedPositions, pos) != _alreadyVisitedPositions.end()) return;
    // At the fourth ring only the cells straight up, down, left and right of the centre are 4 away
    // on one axis; one at 3 and 1 has magnitude 3 and stays.
    const bool isTip = (pos - ToCell().Pos()).ChessboardMagnitude() == EXPLOSION_SIZE;
    if (_doneStepCount == EXPLOSION_SIZE && isTip) return;
    _alreadyVisitedPositions.push_back(pos);
    _currentStepFrontierPositions.push_back(pos);
}

void DoubleBombComboProcess::Release() {
    // PerformStart appends to these lists without clearing them, so leftovers would distort the
    // next explosion.
    _alreadyVisitedPositions.clear();
    _lastStepFrontierPositions.clear();
    _currentStepFrontierPositions.clear();
    ComboProcessOf::Release();
}

} // namespace Quillmont::Match3

/*
 * Flies a jet in a chain of flights, each of which schedules the step that decides on the next.
 * After a short first hop it asks for a target and gets either a cell to fly to or a time to wait,
 * which it spends on random flights. On reaching a cell it asks again, and it finishes only when
 * the answer is that same cell; otherwise it turns to the new one. Marks on the aimed cells tell
 * others about the choice, and each mark set has to be lifted exactly once.
 */
#include "engine/mechs/boosts/JetFlightProcess.h"
#include "engine/mechs/boosts/JetMech.h"
#include "engine/mechs/flow/ProgressionMech.h"

namespace Quillmont::Match3 {

void JetBoostEffectOptions::Init(GridCell newEpicenterPos, const IParquetCarryProcess* newParentParquetCarryProcess) {
    BoostEffectOptions::Init(newEpicenterPos, newParentParquetCarryProcess);
    // Puts back the defaults, so options used before carry nothing over. Special settings
    // therefore have to be made after Init.
    start = EJetStart::Plus;
    finishController = nullptr;
    createdByColorBombCombo = false;
}

void JetFlightProcess::Load(JetMech& mech, BoardCell& startCell, const JetBoostEffectOptions& options) {
    _mech = &mech;
    _startCell = &startCell;
    // No target yet, so the first choice has no marks to lift and cannot be mistaken for an
    // arrival.
    _destCell = nullptr;
    // Must be set by the time the first flight ends, because aiming and choosing both dereference
    // it, while Init leaves it null.
    _finishController = options.finishController;
    _parentParquetCarryProcess = options.parentParquetCarryProcess;
    _isCreatedByColorBombCombo = options.createdByColorBombCombo;
}

void JetFlightProcess::Start() {
    MechApi& api = _mech->Api();
    _timeout = 0;
    _startStamp = api.LevelRoundPassedTime();
    _maxTotalDuration = api.Random().GetInt(_mech->Timing().maxTotalDuration1, _mech->Timing().maxTotalDuration2);
    if (_mech->listener) _mech->listener->OnJetProcessStart(*this);
    // Set ahead of StartFlight because GenerateInitialTargetPoint, evaluated as its argument,
    // reads it.
    _flightFromPoint = _startCell->Pos().CenterPoint();
    StartFlight(_flightFromPoint, GenerateInitialTargetPoint(), &JetFlightProcess::OnFlightDoneOrTimeoutDone, true, 1);
}

void JetFlightProcess::Release() { _mech->ReturnToPool(*this); }

// --- The ways it flies

void JetFlightProcess::StartFlight(GridPoint from, GridPoint to, Step onDone, bool isTemporary, float speedCoef) {
    const JetMech::FlightTiming& timing = _mech->Timing();
    _flightFromPoint = from;
    _flightToPoint = to;
    // A higher speedCoef shortens the flight: 1.2 brings it down to about 83% of the time.
    _flightDuration = M3Math::ToInt(((to - from).EuclideanMagnitude() * static_cast<float>(timing.durationCoef1) +
                                     static_cast<float>(timing.durationCoef2)) /
                                    speedCoef);
    if (_mech->listener) _mech->listener->OnJetProcessFlightStart(*this, to, _flightDuration, isTemporary);
    // The action holds a bare pointer to this process, so it must not return to the pool while a
    // flight is pending.
    _mech->Api().ScheduleAction(_flightDuration, [this, onDone] { (this->*onDone)(); });
}

/// A few cells away, mirrored where that would leave the board.
GridPoint JetFlightProcess::GenerateInitialTargetPoint() {
    M3Randomizer& random = _mech->Api().Random();
    const GridRect area = _mech->Api().FindMech<ProgressionMech>()->CurrentBoardArea();
    const float distance = random.GetFloat(2, 3), angle = random.GetFloat(0, 2 * M3Math::PI);
    // Turns the shift round instead of cutting it at the edge. From 1 with a shift of -2.5 and a
    // low edge of 0, the end would be -1.5, so the shift becomes 2.5 and the end 3.5.
    const auto mirrorBack = [](float start, float delta, int low, int high) {
        const float end = start + delta;
        const bool isOutside = delta < 0 ? end < static_cast<float>(low) : end > static_cast<float>(high);
        return isOutside ? -delta : delta;
    };
    const float deltaCol = distance * M3Math::Cos(angle), deltaRow = distance * M3Math::Sin(angle);
    return _flightFromPoint + GridVectorF{mirrorBack(_flightFromPoint.row, deltaRow, area.row, area.BottomRow()),
                                          mirrorBack(_flightFromPoint.col, deltaCol, area.col, area.RightCol())};
}

/// Somewhere in the half of the board, cut one way or the other, where the last flight began.
GridPoint JetFlightProcess::GenerateTemporaryTargetPoint() {
    M3Randomizer& random = _mech->Api().Random();
    const GridRect area = _mech->Api().FindMech<ProgressionMech>()->CurrentBoardArea();
    // Leaves out a border one cell wide: 9 rows from row 0 become 7 rows from row 1.
    const GridRect inner{area.row + 1, area.col + 1, area.rowCount - 2, area.colCount - 2};
    const GridPoint center = inner.CenterPoint();
    struct Range {
        float low, high;
    } rows{static_cast<float>(inner.row), static_cast<float>(inner.BottomRow())},
        cols{static_cast<float>(inner.col), static_cast<float>(inner.RightCol())};
    // Keeps the half that `side` lies in. For 1 to 7 with the middle at 4, a side of 2 leaves 1 to
    // 4 and a side of 6 leaves 4 to 7. A side exactly in the middle gets the upper half.
    const auto halve = [](Range& range, float middle, float side) {
        (middle > side ? range.high : range.low) = middle;
    };
    if (random.GetBool()) halve(cols, center.col, _flightFromPoint.col);
    else halve(rows, center.row, _flightFromPoint.row);
    // Drawn in a statement of its own, so the random numbers are used in a fixed order, row before
    // column.
    const float row = random.GetFloat(rows.low, rows.high);
    return {row, random.GetFloat(cols.low, cols.high)};
}

void JetFlightProcess::StartTemporaryFlightForTimeout() {
    constexpr float SPEED_COEF = 1.2f;
    // The new target is worked out before StartFlight overwrites _flightFromPoint, so it still
    // depends on where the finished flight began.
    StartFlight(_flightToPoint, GenerateTemporaryTargetPoint(), &JetFlightProcess::OnTemporaryFlightDone, true,
                SPEED_COEF);
    // StartFlight has just set _flightDuration, so this has to follow it. With 500 ms left and a
    // flight of 300, 200 remain and one more flight follows; if that takes 300 too, the rest is 0
    // and a target is asked for again.
    _timeout = M3Math::Max(0, _timeout - _flightDuration);
}

void JetFlightProcess::OnTemporaryFlightDone() {
    if (_timeout < 1) OnFlightDoneOrTimeoutDone();
    else StartTemporaryFlightForTimeout();
}

// --- Where it flies

/// Others see what it aims at, and leave it alone.
void JetFlightProcess::AimAt(BoardCell& cell, int delta) {
    // The controller has to name the same cells for +1 and for -1, or some marks would never go
    // away.
    for (const BoardCell* affected : _finishController->EnumerateAffectedCells(cell))
        affected->jetCell->aimMarkCount += delta;
}

void JetFlightProcess::OnFlightDoneOrTimeoutDone() {
    constexpr float SPEED_COEF = 1.1f;
    // Lifted before the choice, so that the jet's own marks do not count against the cell it is
    // heading for.
    if (_destCell) AimAt(*_destCell, -1);
    const bool isTimeUp = _mech->Api().LevelRoundPassedTime() >= _startStamp + _maxTotalDuration;
    const auto [cell, timeout] =
        _mech->TargetChoice().ChooseDestCellOrTimeout({*this, *_finishController, _destCell, isTimeUp});
    _timeout = timeout;
    if (_timeout >= 1) {
        // The marks are gone already; without this they would be lifted a second time after the
        // wait.
        _destCell = nullptr;
        return StartTemporaryFlightForTimeout();
    }
    // The same cell chosen again means that the jet has reached it and it is still wanted. No
    // marks are left at this point, so the process can end.
    if (_destCell == cell) return _mech->OnWaveProcessDone(*this);
    _destCell = cell;
    AimAt(*_destCell, 1);
    // Leaves from the end of the last flight, which is where the jet is now. On arrival the same
    // step runs again, so a target that is no longer wanted can still be exchanged.
    StartFlight(_flightToPoint, _destCell->Pos().CenterPoint(), &JetFlightProcess::OnFlightDoneOrTimeoutDone, false,
                SPEED_COEF);
}

} // namespace Quillmont::Match3

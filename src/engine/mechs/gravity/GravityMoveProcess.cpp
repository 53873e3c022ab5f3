#include "engine/mechs/gravity/GravityMoveProcess.h"
#include "engine/core/M3Math.h"
#include "engine/mechs/gravity/GravityMech.h"
#include "engine/mechs/gravity/PortalMech.h"

namespace Quillmont::Match3 {

void GravityKinematics::Setup(float maxVel, float acc) {
    _maxVel = maxVel == 0 ? 0.012f : maxVel;
    _acc = maxVel == 0 ? 0.0001f : acc;
    _accPhaseTime = _maxVel / _acc;
    _accDiv2 = _acc * 0.5f;
    _accPhaseDist = _accDiv2 * (_accPhaseTime * _accPhaseTime);
    for (std::size_t i = 0; i < _timesByCells.size(); ++i) _timesByCells[i] = CalcTime(static_cast<float>(i));
}

float GravityKinematics::CalcPassedDistByPassedTime(float totalTime) const {
    return totalTime < _accPhaseTime ? (totalTime * totalTime) * _accDiv2
                                     : _accPhaseDist + _maxVel * (totalTime - _accPhaseTime);
}

float GravityKinematics::CalcTime(float totalDist) const {
    return totalDist < _accPhaseDist ? M3Math::Sqrt(totalDist / _accDiv2)
                                     : _accPhaseTime + (totalDist - _accPhaseDist) / _maxVel;
}

void GravityMoveProcess::Load(GravityMech& mech, Tile& tileToMove, GravityCell* from, GravityCell& dest,
                              int fallStartTime) {
    _mech = &mech;
    _loadId = mech.NewLoadId();
    tile = &tileToMove;
    fromCell = from;
    destCell = &dest;
    direction = GridDir::FromTo(tileToMove.NearestGridCell(), dest.boardCell->Pos());
    _startTime = fallStartTime == START_NOW ? mech.Api().LevelRoundPassedTime() : fallStartTime;
    SetPassedTime();
    _phaseStartPoint = tileToMove.Pos();
    _completeDist = 0;
    _targetDist = 0;
    FindPortal(from, dest);
    if (_portal) return StartPortalPhase();

    const GridVectorF delta = GridPoint(dest.boardCell->Pos().TopLeftNode()) - _phaseStartPoint;
    const bool isStraight = delta.deltaRow == 0 || delta.deltaCol == 0;
    if (!from)
        _completeDist = _targetDist = mech.Kinematics().CalcPassedDistByPassedTime(static_cast<float>(_passedTime));
    StartPlainPhase(delta, isStraight ? M3Math::Abs(delta.deltaRow + delta.deltaCol) : M3Math::SQRT_2);
}

void GravityMoveProcess::ProlongToCell(GravityCell& nextDestCell) {
    GravityCell& reached = *destCell;
    SetPassedTime();
    _phaseStartPoint = reached.boardCell->Pos().TopLeftNode();
    _completeDist = _targetDist;
    FindPortal(&reached, nextDestCell);
    fromCell = &reached;
    destCell = &nextDestCell;
    if (_portal) return StartPortalPhase();
    const GridVector delta = nextDestCell.boardCell->Pos() - reached.boardCell->Pos();
    StartPlainPhase(delta, delta.deltaRow != 0 && delta.deltaCol != 0 ? M3Math::SQRT_2 : 1.0f);
}

void GravityMoveProcess::StartPlainPhase(GridVectorF delta, float dist) {
    _phaseDelta = delta;
    _phaseDist = dist;
    _targetDist += dist;
    ScheduleAtDist<&GravityMoveProcess::PerformTargetDistReachedStep>(_targetDist);
}

/// A passage counts as one cell: half of it into the entry, half of it out of the exit.
void GravityMoveProcess::StartPortalPhase() {
    const PortalGatewayLayout& entry = PortalMech::GetPortalGatewayLayoutFromPos(*_portal, fromCell->boardCell->Pos());
    const GridPoint end = entry.pos.TopLeftNode() + entry.dir.Vector() * 0.5f;
    _phaseDelta = end - _phaseStartPoint;
    _phaseDist = 0.5f;
    _targetDist += 1;
    ScheduleAtDist<&GravityMoveProcess::PerformPortalMidStep>(_targetDist - 0.5f);
}

void GravityMoveProcess::PerformPortalMidStep() {
    SetPassedTime();
    const GridCell dest = destCell->boardCell->Pos();
    const PortalGatewayLayout& exit = PortalMech::GetPortalGatewayLayoutFromPos(*_portal, dest);
    _phaseStartPoint = dest.GetAdjCell(exit.dir).TopLeftNode();
    _phaseDelta = GridPoint(dest.TopLeftNode()) - _phaseStartPoint;
    _phaseDist = 1;
    ScheduleAtDist<&GravityMoveProcess::PerformTargetDistReachedStep>(_targetDist);
}

void GravityMoveProcess::PerformTargetDistReachedStep() {
    tile->Move(_phaseStartPoint + _phaseDelta);
    _mech->OnProcessReachedDestCell(*this);
}

void GravityMoveProcess::FindPortal(const GravityCell* from, const GravityCell& to) {
    const PortalMech* portalMech = _mech->FindPortalMech();
    const bool crosses =
        from && portalMech && from->primaryDest && portalMech->HasGravityCellPortalToAnotherCellInOutDir(*from, to);
    _portal = crosses ? portalMech->FindPortal(from->boardCell->Pos().GetEdge(from->outDir)) : nullptr;
}

void GravityMoveProcess::SetPassedTime() { _passedTime = _mech->Api().LevelRoundPassedTime() - _startTime; }

template<void (GravityMoveProcess::*Step)()>
void GravityMoveProcess::ScheduleAtDist(float dist) {
    const float time = _mech->Kinematics().CalcPassedTimeByPassedDist(dist) - static_cast<float>(_passedTime);
    _mech->Api().ScheduleAction(M3Math::Max(M3Math::Ceil(time), 1), [this, loadId = _loadId] {
        if (loadId == _loadId) (this->*Step)();
    });
}

void GravityMoveProcess::RefreshTilePos() {
    tile->Move(GetExpectedTilePosition(static_cast<float>(_mech->Api().LevelRoundPassedTime())));
}

GridPoint GravityMoveProcess::GetExpectedTilePosition(float levelRoundPassedTime) const {
    const float dist =
        _mech->Kinematics().CalcPassedDistByPassedTime(levelRoundPassedTime - static_cast<float>(_startTime));
    return _phaseStartPoint + _phaseDelta * ((dist - _completeDist) / _phaseDist);
}

} // namespace Quillmont::Match3

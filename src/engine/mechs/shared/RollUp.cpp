/*
 * Converts between time and rolled distance, so that a mech can schedule each step for the moment
 * when the roll has covered that cell. Distance runs on from Start through all prolonged steps, so
 * the speed gained is kept from cell to cell.
 */
#include "engine/mechs/shared/RollUp.h"

namespace Quillmont::Match3 {
namespace {

constexpr float ACC_DIV_2 = 5e-5f;

} // namespace

float RollUp::GetPassedDist(int time) const {
    const auto t = static_cast<float>(time);
    return time <= _speed->accPhaseEnd ? ACC_DIV_2 * (t * t)
                                       : (t - _speed->accPhaseTime) * _speed->maxVel + _speed->accPhaseDist;
}

float RollUp::GetPassedTime(float dist) const {
    return dist < _speed->accPhaseDist ? M3Math::Sqrt(dist / ACC_DIV_2)
                                       : (dist - _speed->accPhaseDist) / _speed->maxVel + _speed->accPhaseTime;
}

float RollUp::GetDynamicLength(int levelRoundPassedTime) const {
    if (!_isRolling) return static_cast<float>(_length);
    return static_cast<float>(_startLength) - GetPassedDist(levelRoundPassedTime - _startTime);
}

void RollUp::Start(int levelRoundPassedTime) {
    _isRolling = true;
    _startTime = levelRoundPassedTime;
    _startLength = _length;
    _targetLength = _length - 1;
}

bool RollUp::TryProlong() {
    if (_targetLength <= 1) return false;
    --_targetLength;
    return true;
}

int RollUp::GetNextStepDelay(int levelRoundPassedTime) const {
    // The last step may be shorter than a cell: RULER with 2 cells left goes 2 - 1.116 = 0.884.
    const float stepDist = M3Math::Min(static_cast<float>(_length) - TargetLength(), 1.0f);
    // Cells already rolled are added, since time counts from Start: TOWEL from 5 cells, with 4
    // left and more to go, needs distance 2, about 363 ms after Start.
    const float dist = stepDist + static_cast<float>(_startLength) - static_cast<float>(_length);
    return _startTime + M3Math::ToInt(GetPassedTime(dist)) + 1 - levelRoundPassedTime;
}

bool RollUp::TryStop() {
    _isRolling = _targetLength < _length;
    return !_isRolling;
}

} // namespace Quillmont::Match3

#pragma once
#include "engine/core/M3Math.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

/// Something long that rolls up from its far end, a cell a hit. It speeds up evenly, and hits that come while it rolls
/// let it go on without a stop. Its mech waits for the steps:
///     element.roll.Start(now);
///     Api().ScheduleAction(element.roll.GetNextStepDelay(now), [this, &element] { FinishStep(element); });
/// and in FinishStep calls EndStep, frees the cell, and waits again unless TryStop.
class RollUp {
public:
    /// Every figure is rounded to single precision; when the steps come rests on the last bit.
    struct Speed {
        float maxVel; ///< cells a millisecond
        int accPhaseEnd;
        float accPhaseTime;
        float accPhaseDist;
        float minLength; ///< it does not roll beyond that
    };
    static constexpr Speed RULER{0.012f, 120, 120.00001f, 0.72000009f, 1.116f};
    static constexpr Speed TOWEL{0.006f, 60, 60.000004f, 0.18000002f, 1.0f};

    RollUp(const Speed& speed, int length) : _speed(&speed), _length(length) {}

    int Length() const { return _length; }
    bool IsRolling() const { return _isRolling; }
    /// What views show; it may be a hair shorter than where it will stop.
    float GetDynamicLength(int levelRoundPassedTime) const;

    void Start(int levelRoundPassedTime);
    /// One more hit while it rolls; false when it goes down to the last cell already.
    bool TryProlong();
    int GetNextStepDelay(int levelRoundPassedTime) const;
    /// One cell less. It rolls on until TryStop, so that hits which the free cell brings about still prolong it.
    void EndStep() { --_length; }
    /// False when there is further to go.
    bool TryStop();

private:
    float GetPassedDist(int time) const;
    float GetPassedTime(float dist) const;
    float TargetLength() const { return M3Math::Max(static_cast<float>(_targetLength), _speed->minLength); }

    const Speed* _speed;
    int _length;
    bool _isRolling = false;
    int _startTime = 0;
    int _startLength = 0;
    int _targetLength = 0;
};

} // namespace Quillmont::Match3

#pragma once
#include "engine/core/M3Math.h"
#include <string>

namespace Quillmont::Match3Core {

/// A count against a total: turns, progress of goals, balances.
class M3CountRelation {
public:
    M3CountRelation() = default;
    /// With `tryShiftToZeroRatio` a count that is under way starts afresh, with what is left as its total.
    explicit M3CountRelation(int totalCount, int currentCount = 0, bool tryShiftToZeroRatio = false) {
        Load(totalCount, currentCount, tryShiftToZeroRatio);
    }
    void Load(int totalCount, int currentCount = 0, bool tryShiftToZeroRatio = false) {
        const bool isShifted = tryShiftToZeroRatio && currentCount > 0 && currentCount < totalCount;
        _totalCount = isShifted ? totalCount - currentCount : totalCount;
        _currentCount = isShifted ? 0 : currentCount;
    }

    int CurrentCount() const { return _currentCount; }
    int TotalCount() const { return _totalCount; }
    int LeftCount() const { return _totalCount - _currentCount; }
    float Ratio() const {
        return _totalCount == 0 ? 1.0f : static_cast<float>(_currentCount) / static_cast<float>(_totalCount);
    }
    float NormalRatio() const { return M3Math::Clamp(Ratio(), 0.0f, 1.0f); }
    bool IsComplete() const { return _totalCount == 0 || _currentCount >= _totalCount; }

    void Increment(int delta = 1) { _currentCount += delta; }
    void Decrement(int delta = 1) { _currentCount -= delta; }
    void ResetCurrentCount(int currentCount = 0) { _currentCount = currentCount; }
    void ShiftTotalCount(int delta) { _totalCount += delta; }
    void SetComplete() { _currentCount = _totalCount; }

    std::string Text() const; ///< (3/10;0.3)

private:
    int _currentCount = 0;
    int _totalCount = 0;
};

} // namespace Quillmont::Match3Core

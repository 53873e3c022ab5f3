#pragma once
#include "base/ListSort.h"
#include "engine/core/GridVector.h"
#include "engine/core/M3Randomizer.h"

/// Objects that collect tiles: which one is served first, and how long a tile flies to it.
namespace Quillmont::Match3 {

/// Group by group, those without a group (0) last; chance decides within a group. One draw less than there are targets.
/// `T` has a `groupId`.
template<class T>
void OrderTargetsByGroup(std::vector<T*>& targets, M3Randomizer& random) {
    random.ShuffleList(targets);
    Base::ListSort(targets, [](const T* a, const T* b) {
        if (a->groupId != 0 && b->groupId != 0) return a->groupId - b->groupId;
        return (a->groupId == 0) - (b->groupId == 0);
    });
}

/// In milliseconds: so much for each cell of the way, and so much for any way at all.
struct TransferCoefs {
    float perCell;
    float base;

    /// `factor` is drawn by the caller, just before.
    int GetDuration(GridVectorF way, float factor) const {
        return M3Math::ToInt((way.EuclideanMagnitude() * perCell + base) * factor);
    }
};

/// Tiles rise fast and fall slowly to their place.
inline const TransferCoefs& GetTransferCoefs(GridVectorF way) {
    static constexpr TransferCoefs HOR{60, 600}, BOTTOM_UP{100, 450}, TOP_DOWN{80, 900};
    if (M3Math::Abs(way.deltaCol) >= M3Math::Abs(way.deltaRow)) return HOR;
    return way.deltaRow <= 0 ? BOTTOM_UP : TOP_DOWN;
}

} // namespace Quillmont::Match3

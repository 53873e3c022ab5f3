/*
 * Keeps a running count of one mech's tiles on the active page and compares it with a limit.
 */
#include "engine/rules/ActivePageTileCountBalanceHelper.h"
#include "engine/core/M3Exception.h"

namespace Quillmont::Match3 {

void ActivePageTileCountBalanceHelper::Load(int maxOnBoard) {
    // No limit becomes the largest int, so later comparisons need no special case.
    _balance.Load(maxOnBoard < 1 ? std::numeric_limits<int>::max() : maxOnBoard);
}

void ActivePageTileCountBalanceHelper::OnTileEnteredActivePage(const Tile& tile) {
    if (tile.ParentMech() == &_ownerMech) _balance.Increment();
}

void ActivePageTileCountBalanceHelper::OnTileLeftActivePage(const Tile& tile) {
    if (tile.ParentMech() != &_ownerMech) return;
    _balance.Decrement();
    // Below 0 means more tiles left than were counted in.
    if (_balance.CurrentCount() < 0)
        throw M3Exception(_ownerMech, "Нарушен учет тайлов " + std::string(_ownerMech.Name()) + " на доске!");
}

bool ActivePageTileCountBalanceHelper::IsCompleteWithAddition(int additionalCurrentCount) const {
    // With a limit of 5 and 3 on the page, an addition of 2 answers true.
    return _balance.TotalCount() == 0 || _balance.CurrentCount() + additionalCurrentCount >= _balance.TotalCount();
}

} // namespace Quillmont::Match3

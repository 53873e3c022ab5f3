#include "engine/mechs/shared/Aiming.h"

namespace Quillmont::Match3 {

void AimingArea::Load(const MechApi& api, std::span<const GridCell> preferred, std::span<const GridCell> prohibited,
                      std::span<BoardCell* const> ownCells) {
    for (const GridCell pos : preferred) highPriorityCells.Add(*api.GetBoardCell(pos));
    for (BoardCell* cell : api.EnabledBoardCells()) lowPriorityCells.Add(*cell);
    for (const GridCell pos : prohibited) lowPriorityCells.Remove(*api.GetBoardCell(pos));
    for (const BoardCell& cell : highPriorityCells) lowPriorityCells.Remove(cell);
    for (const BoardCell* cell : ownCells) lowPriorityCells.Remove(*cell);
}

int AimingTarget::Compare(const AimingTarget& a, const AimingTarget& b) {
    if (a.withBubble != b.withBubble) return a.withBubble ? 1 : -1;
    if (a.isUgly != b.isUgly) return a.isUgly ? 1 : -1;
    if (a.hasHighPriorityMark != b.hasHighPriorityMark) return a.hasHighPriorityMark ? -1 : 1;
    return 0;
}

} // namespace Quillmont::Match3

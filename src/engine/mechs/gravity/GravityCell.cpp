#include "engine/mechs/gravity/GravityCell.h"
#include "engine/core/M3Exception.h"
#include <algorithm>

namespace Quillmont::Match3 {

std::string RouteLink::Text() const {
    return sourceCell->Text() + " >> " + destCell->Text() + " - " +
           (priority == EPriority::Primary ? "Primary" : "Secondary") + " - " +
           (strength == EStrength::Strong ? "Strong" : "Weak");
}

void RouteLinkList::Add(RouteLink& link) {
    if (_count == CAPACITY) throw M3Exception("RouteLinkList", "too many links at " + link.Text());
    _links[static_cast<std::size_t>(_count++)] = &link;
}

bool RouteLinkList::Remove(const RouteLink& link) {
    RouteLink** const last = _links.data() + _count;
    RouteLink** const found = std::find(_links.data(), last, &link);
    if (found == last) return false;
    std::copy(found + 1, last, found);
    --_count;
    return true;
}

GravityCell*& GravityCell::PassageCell(GridDir mainDir) {
    const auto at = std::find(PASSAGE_DIRS.begin(), PASSAGE_DIRS.end(), mainDir);
    if (at == PASSAGE_DIRS.end()) throw M3Exception(*this, "invalid dir");
    return passageCells[static_cast<std::size_t>(at - PASSAGE_DIRS.begin())];
}

bool GravityCell::HasStrongSource() const {
    return HasStrongPrimarySource() || std::any_of(secondarySources.begin(), secondarySources.end(), IsStrong);
}

std::array<GravityCell*, 4> GravityCell::EnumerateDiagonalAdjCells() const {
    const auto beside = [](const BoardCell* row, GridDir side) -> GravityCell* {
        const BoardCell* cell = !row ? nullptr : side == GridDir::LEFT ? row->LeftCell() : row->RightCell();
        return cell ? cell->gravityCell : nullptr;
    };
    const BoardCell* const up = boardCell->UpCell();
    const BoardCell* const down = boardCell->DownCell();
    return {beside(up, GridDir::LEFT), beside(up, GridDir::RIGHT), beside(down, GridDir::LEFT),
            beside(down, GridDir::RIGHT)};
}

} // namespace Quillmont::Match3

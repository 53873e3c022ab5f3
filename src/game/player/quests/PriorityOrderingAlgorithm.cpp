/*
 * Answers which chapter or other item comes at a place, with the lowest priority number first. The
 * constructor sorts once, while the completed ids are read anew through a pointer at each
 * question, so the list behind it must outlive this object.
 */
#include "game/player/quests/PriorityOrderingAlgorithm.h"
#include <algorithm>

namespace Quillmont::Game {

PriorityOrderingAlgorithm::PriorityOrderingAlgorithm(std::vector<Item> allItems, const std::vector<int>& completed)
    : _allItems(std::move(allItems)), _completed(&completed) {
    std::ranges::stable_sort(_allItems, {}, &Item::second);
}

bool PriorityOrderingAlgorithm::IsCompleted(int id) const {
    return std::ranges::find(*_completed, id) != _completed->end();
}

std::optional<int> PriorityOrderingAlgorithm::GetByOrder(int order, std::optional<int> ignoreId) const {
    if (order < 0 || std::cmp_greater_equal(order, _allItems.size())) return std::nullopt;
    const auto at = _allItems.begin() + order;
    if (!IsCompleted(at->first) && ignoreId != at->first) return at->first;
    // The search stops before the place asked for, so without an open item it ends on that item
    // itself.
    const auto open =
        std::find_if(_allItems.begin(), at, [this](const Item& item) { return !IsCompleted(item.first); });
    return open->first;
}

} // namespace Quillmont::Game

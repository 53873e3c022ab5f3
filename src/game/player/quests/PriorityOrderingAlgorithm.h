#pragma once
#include <optional>
#include <utility>
#include <vector>

namespace Quillmont::Game {

/// Tells which item comes at a place of a list ordered by priority, of which some are completed already.
class PriorityOrderingAlgorithm {
public:
    using Item = std::pair<int, int>; ///< id and priority; lower comes first

    PriorityOrderingAlgorithm() = default;
    /// The completed ids stay the caller's, who may add to them.
    PriorityOrderingAlgorithm(std::vector<Item> allItems, const std::vector<int>& completed);

    /// The item at that place. When it is completed or ignored: the first before it that is not completed, and the
    /// item itself when there is none. Nothing beyond the end.
    std::optional<int> GetByOrder(int order, std::optional<int> ignoreId = {}) const;

private:
    bool IsCompleted(int id) const;

    std::vector<Item> _allItems;
    const std::vector<int>* _completed = nullptr;
};

} // namespace Quillmont::Game

#pragma once
#include "core/logging/Debug.h"
#include <span>
#include <unordered_map>

namespace Quillmont::Game {

/// Whether no two items stand at one place. The message tells the ids of the later and the earlier of two that do.
template<class TItem>
bool HaveDistinctScenePaths(std::span<TItem> items, std::string_view message) {
    std::unordered_map<std::string_view, int> ids;
    bool areDistinct = true;
    for (const TItem& item : items) {
        if (item.scenePath.empty()) continue;
        const auto [earlier, isNew] = ids.emplace(item.scenePath, item.id);
        if (!isNew) Core::Debug::LogErrorFormat(message, item.id, earlier->second);
        areDistinct &= isNew;
    }
    return areDistinct;
}

} // namespace Quillmont::Game

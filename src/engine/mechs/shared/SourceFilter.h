#pragma once
#include <algorithm>
#include <vector>

namespace Quillmont::Match3 {

/// For objects of several cells, which a wave may reach more than once: each hit source counts once until the round has
/// come to rest.
class SourceFilter {
public:
    /// False when the source has been here. 0 is no source, and always passes.
    bool TryAccept(int sourceId) {
        if (sourceId == 0) return true;
        if (std::ranges::find(_sourceIds, sourceId) != _sourceIds.end()) return false;
        _sourceIds.push_back(sourceId);
        return true;
    }
    /// From ReactOnSystemStabilization.
    void Clear() { _sourceIds.clear(); }

private:
    std::vector<int> _sourceIds;
};

} // namespace Quillmont::Match3

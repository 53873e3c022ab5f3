#pragma once
#include "core/process/CompositeProcess.h"
#include <limits>

namespace Quillmont::Core {

class ParallelItem : public CompositeItem<ParallelItem> {
    using CompositeItem::CompositeItem;
    friend class CompositeOf<ParallelItem>;
};

/// Starts its items in order, lets them run side by side and completes when all of them have.
class ParallelProcess final : public CompositeOf<ParallelItem> {
public:
    using Item = ParallelItem;
    explicit ParallelProcess(bool perfDebugEnabled = false, std::string debugTag = {})
        : CompositeOf({"P-Proc", "FF2288"}, perfDebugEnabled, std::move(debugTag)) {}

    /// At most this many run at once; no limit unless set.
    void SetMaxActiveItemCount(int maxActiveItemCount);

protected:
    void RunItems() override;
    void OnItemComplete() override;

private:
    std::size_t _nextItemToExecIndex = 0;
    int _activeItemCount = 0;
    int _maxActiveItemCount = std::numeric_limits<int>::max();
};

} // namespace Quillmont::Core

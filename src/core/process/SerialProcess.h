#pragma once
#include "core/process/CompositeProcess.h"

namespace Quillmont::Core {

class SerialItem : public CompositeItem<SerialItem> {
    using CompositeItem::CompositeItem;
    friend class CompositeOf<SerialItem>;
};

/// Runs its items one after another. Those that complete at once are passed in one loop, however many there are.
class SerialProcess final : public CompositeOf<SerialItem> {
public:
    using Item = SerialItem;
    explicit SerialProcess(bool perfDebugEnabled = false, std::string debugTag = {})
        : CompositeOf({"S-Proc", "FF8822"}, perfDebugEnabled, std::move(debugTag)) {}

protected:
    void RunItems() override;
    void OnItemComplete() override { RunItems(); }

private:
    std::size_t _nextItemToExecIndex = 0;
};

} // namespace Quillmont::Core

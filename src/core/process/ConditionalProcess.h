#pragma once
#include "core/process/CompositeProcess.h"
#include <initializer_list>

namespace Quillmont::Core {

class ConditionalItem : public CompositeItem<ConditionalItem> {
public:
    /// The item starts when all of these have completed. May be called again until it starts.
    ConditionalItem& AddRequirements(std::initializer_list<ConditionalItem> requiredFinishedItems);

private:
    using CompositeItem::CompositeItem;
    friend class CompositeOf<ConditionalItem>;
    friend class ConditionalProcess;
};

/// Runs a graph: each item starts as soon as those that it requires are complete, in the order of adding where several
/// are ready. Nothing tests the graph; items that require each other wait until the process is killed.
class ConditionalProcess final : public CompositeOf<ConditionalItem> {
public:
    using Item = ConditionalItem;
    explicit ConditionalProcess(bool perfDebugEnabled = false, std::string debugTag = {})
        : CompositeOf({"C-Proc", "FF4444"}, perfDebugEnabled, std::move(debugTag)) {}

    /// Takes an item out of the graph and kills it. What required it then requires what it required itself.
    void DisableItemForDebug(const Item& targetItem);

protected:
    void RunItems() override;
    void OnItemComplete() override { RunItems(); }

private:
    /// Starts everything that is ready, front to back; true when one of them completed at once.
    bool StartReadyItems();
};

} // namespace Quillmont::Core

#pragma once
#include "core/process/ProcessFactory.h"
#include "core/util/PerfDebugUtil.h"

namespace Quillmont::Core {

/// What the processes that are made of other processes share: their items, their weighted progress and their stamps.
/// Items are normally added first; one added while the composite runs is run in its turn. A composite that has ended
/// takes no more. An item that is killed never counts as done, so whatever waits for it waits until it is killed too.
class CompositeProcess : public Process {
public:
    bool IsEmpty() const { return _items.empty(); }
    int ItemCount() const { return static_cast<int>(_items.size()); }

protected:
    struct Node {
        explicit Node(std::shared_ptr<Process> process) : process(std::move(process)) {}

        std::shared_ptr<Process> process;
        std::vector<std::shared_ptr<Process>> requiredFinishedProcesses;
        float weight = 1;
        std::string debugTag;
        PerfStamp startStamp;
    };
    using NodeRef = std::shared_ptr<Node>;

    /// How the composite's stamps are marked in the log.
    struct StampStyle {
        const char* title;
        const char* color;
    };

    CompositeProcess(StampStyle style, bool perfDebugEnabled, std::string debugTag)
        : _stampStyle(style), _perfDebugEnabled(perfDebugEnabled), _debugTag(std::move(debugTag)) {}

    NodeRef Append(std::shared_ptr<Process> process);
    /// Runs the item's process unless it has ended; `OnItemComplete` hears of it when it completes later.
    /// The answer is its state after that.
    State ExecuteItem(const NodeRef& item);
    virtual void OnItemComplete() = 0;

    void PerformExecute() final;
    /// Starts whatever can start now, and completes the composite when all is done.
    virtual void RunItems() = 0;
    void CompleteAll();

    void PerformCleanup() final { _items.clear(); }
    void PerformProgressionAbort() final;
    float PerformGetInProgressRatio() final;
    /// Of the items that run now.
    std::vector<std::string> EnumerateDebugInfoExtraTextLines() const final;

    std::vector<NodeRef> _items;

private:
    PerfStamp Stamp(const std::string& message, const PerfStamp& earlier = {}) const;
    void StampItem(const Node& item, const char* event) const;

    std::optional<float> _totalWeight;
    StampStyle _stampStyle;
    bool _perfDebugEnabled;
    std::string _debugTag;
    PerfStamp _startStamp;

    template<class Composite>
    friend class CompositeItem;
    template<class Item>
    friend class CompositeOf;
};

/// Names one item of a composite; copies name the same one. `process.AddItem(x).SetWeight(3).SetDebugTag("x")`.
template<class Self>
class CompositeItem {
public:
    std::shared_ptr<Process> GetProcess() const { return _item->process; }
    /// Only the ratios of the weights matter.
    Self& SetWeight(float weight) {
        _item->weight = weight;
        return static_cast<Self&>(*this);
    }
    Self& SetDebugTag(std::string tag) {
        _item->debugTag = std::move(tag);
        return static_cast<Self&>(*this);
    }

protected:
    explicit CompositeItem(CompositeProcess::NodeRef item) : _item(std::move(item)) {}
    CompositeProcess::NodeRef _item;
};

/// The adding operations, which answer with the composite's own kind of item. See ProcessFactory for what they take.
template<class Item>
class CompositeOf : public CompositeProcess {
public:
    static constexpr float SYNC_ACTION_WEIGHT = 0.01f;

    Item AddItem(std::shared_ptr<Process> process) { return Item(Append(std::move(process))); }
    template<class Action, class... Args>
    Item AddSyncAction(Action action, Args... args) {
        return AddItem(ProcessFactory::FromSyncAction(std::move(action), std::move(args)...))
            .SetWeight(SYNC_ACTION_WEIGHT);
    }
    template<class Action, class... Args>
    Item AddAsyncAction(Action asyncAction, Args... args) {
        return AddItem(ProcessFactory::FromAsyncAction(std::move(asyncAction), std::move(args)...));
    }
    Item AddLazyItem(LazyProcess::CreationMethod processCreationMethod) {
        return AddItem(ProcessFactory::CreateLazy(std::move(processCreationMethod)));
    }
    Item AddRoutine(RoutineProcess::RoutineMethod routineMethod) {
        return AddItem(ProcessFactory::FromRoutine(std::move(routineMethod)));
    }
    Item AddAsyncOperation(std::function<AsyncOperationProcess::Operation()> asyncOperationCreationMethod) {
        return AddItem(ProcessFactory::FromAsyncOperation(std::move(asyncOperationCreationMethod)));
    }
    Item AddSequence(Platform::Sequence sequence) { return AddItem(ProcessFactory::FromSequence(sequence)); }

protected:
    using CompositeProcess::CompositeProcess;
};

} // namespace Quillmont::Core

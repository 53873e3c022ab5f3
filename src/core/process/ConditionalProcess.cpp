#include "core/process/ConditionalProcess.h"

namespace Quillmont::Core {
namespace {

using Processes = std::vector<std::shared_ptr<Process>>;

void AddOnce(Processes& to, const std::shared_ptr<Process>& process) {
    if (std::ranges::find(to, process) == to.end()) to.push_back(process);
}

bool AreComplete(const Processes& processes) {
    return std::ranges::all_of(processes,
                               [](const auto& process) { return process->CurrentState() == Process::State::Complete; });
}

} // namespace

ConditionalItem& ConditionalItem::AddRequirements(std::initializer_list<ConditionalItem> requiredFinishedItems) {
    for (const ConditionalItem& required : requiredFinishedItems)
        AddOnce(_item->requiredFinishedProcesses, required.GetProcess());
    return *this;
}

void ConditionalProcess::RunItems() {
    while (StartReadyItems()) {
    }
    if (CurrentState() != State::InProgress) return;
    const bool allComplete = std::ranges::all_of(
        _items, [](const NodeRef& item) { return item->process->CurrentState() == State::Complete; });
    if (allComplete) CompleteAll();
}

bool ConditionalProcess::StartReadyItems() {
    bool completedAtOnce = false;
    // What an item does may change the list, or end this process and with it the list.
    for (std::size_t i = 0; i < _items.size(); ++i) {
        const NodeRef item = _items[i];
        if (item->process->CurrentState() != State::Standby || !AreComplete(item->requiredFinishedProcesses)) continue;
        completedAtOnce |= ExecuteItem(item) == State::Complete;
    }
    return completedAtOnce;
}

void ConditionalProcess::DisableItemForDebug(const Item& targetItem) {
    const NodeRef target = targetItem._item;
    std::erase(_items, target);
    for (const NodeRef& item : _items) {
        if (std::erase(item->requiredFinishedProcesses, target->process) == 0) continue;
        for (const auto& required : target->requiredFinishedProcesses)
            AddOnce(item->requiredFinishedProcesses, required);
    }
    target->process->KillIfIncomplete();
}

} // namespace Quillmont::Core

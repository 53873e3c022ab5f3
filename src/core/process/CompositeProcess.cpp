#include "core/process/CompositeProcess.h"
#include "base/Error.h"

namespace Quillmont::Core {

CompositeProcess::NodeRef CompositeProcess::Append(std::shared_ptr<Process> process) {
    if (CurrentState() == State::Complete || CurrentState() == State::Aborted)
        throw Base::Error("can't add an item to a process that has ended!");
    _items.push_back(std::make_shared<Node>(std::move(process)));
    return _items.back();
}

void CompositeProcess::PerformExecute() {
    if (_perfDebugEnabled) _startStamp = Stamp("start");
    RunItems();
}

void CompositeProcess::CompleteAll() {
    if (_perfDebugEnabled) Stamp("complete", _startStamp);
    SetComplete();
}

Process::State CompositeProcess::ExecuteItem(const NodeRef& item) {
    if (_perfDebugEnabled) item->startStamp = Stamp("Item (" + item->debugTag + ") start");
    const auto self = std::static_pointer_cast<CompositeProcess>(shared_from_this());
    const State state = ExecuteInner(*item->process, [self, item] {
        self->StampItem(*item, "complete");
        self->OnItemComplete();
    });
    if (state == State::Complete) StampItem(*item, "sync-complete");
    return state;
}

void CompositeProcess::PerformProgressionAbort() {
    // By index: what hears of a kill may add or take items.
    for (std::size_t i = 0; i < _items.size(); ++i) _items[i]->process->KillIfIncomplete();
}

float CompositeProcess::PerformGetInProgressRatio() {
    if (!_totalWeight) {
        float total = 0;
        for (const NodeRef& item : _items) total += item->weight;
        _totalWeight = total;
    }
    float done = 0;
    for (const NodeRef& item : _items) done += item->process->GetProgress() * item->weight;
    return done / *_totalWeight;
}

std::vector<std::string> CompositeProcess::EnumerateDebugInfoExtraTextLines() const {
    std::vector<std::string> lines;
    for (const NodeRef& item : _items) {
        if (item->process->CurrentState() != State::InProgress) continue;
        for (std::string& line : item->process->EnumerateDebugInfoTextLines()) lines.push_back(std::move(line));
    }
    return lines;
}

PerfStamp CompositeProcess::Stamp(const std::string& message, const PerfStamp& earlier) const {
    return PerfDebugUtil::LogStamp(std::string(_stampStyle.title) + " (" + _debugTag + ") " + message,
                                   _stampStyle.color, earlier);
}

void CompositeProcess::StampItem(const Node& item, const char* event) const {
    if (_perfDebugEnabled) Stamp("Item (" + item.debugTag + ") " + event, item.startStamp);
}

} // namespace Quillmont::Core

#include "core/server/RequestQueue.h"
#include "base/Error.h"
#include <algorithm>

namespace Quillmont::Core {

using Base::Bind;

void RequestQueue::Push(RequestProcessRef process) {
    Join(*process);
    _requestQueue.push_back(std::move(process));
}

void RequestQueue::Unshift(RequestProcessRef process) {
    Join(*process);
    _requestQueue.push_front(std::move(process));
}

RequestProcessRef RequestQueue::Shift() {
    if (_requestQueue.empty()) return nullptr;
    RequestProcessRef process = std::move(_requestQueue.front());
    _requestQueue.pop_front();
    Leave(*process);
    return process;
}

void RequestQueue::RemoveRequest(IRequestProcess& process) {
    Leave(process);
    std::erase_if(_requestQueue, [&process](const RequestProcessRef& each) { return each.get() == &process; });
}

void RequestQueue::Join(IRequestProcess& process) {
    _logger->LogRequestQueued();
    process.OnAborted.Add(Bind(this, &RequestQueue::RemoveRequest));
}

void RequestQueue::Leave(IRequestProcess& process) {
    _logger->LogRequestUnqueued();
    process.OnAborted.Remove(Bind(this, &RequestQueue::RemoveRequest));
}

void RequestProcessor::SendRequest(RequestProcessRef process) {
    if (_currentProcess) throw Base::Error("RequestProcessor -> SendRequest: another request in process!");
    _currentProcess = process;
    process->OnAborted.Add(Bind(this, [this](IRequestProcess&) { OnEnded(); }));
    process->Handle(Bind(this, &RequestProcessor::OnEnded));
    _logger->LogRequestSended();
    process->Execute();
}

void RequestProcessor::OnEnded() {
    _currentProcess.reset();
    OnProcessorFree.Raise();
}

} // namespace Quillmont::Core

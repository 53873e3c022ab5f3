#pragma once
#include "core/process/OldProcess.h"
#include "core/server/RequestLogger.h"
#include <deque>

namespace Quillmont::Core {

/// A request on its way, as those see it who only care for whose turn it is.
class IRequestProcess : public virtual IProcessOld {
public:
    virtual bool IsAborted() const = 0;
    Base::Event<IRequestProcess&> OnAborted;
};
using RequestProcessRef = std::shared_ptr<IRequestProcess>;

/// Requests that wait for their turn. Those that are aborted leave it.
class RequestQueue final : public Base::Trackable {
public:
    explicit RequestQueue(std::shared_ptr<RequestLogger> logger) : _logger(std::move(logger)) {}

    void Push(RequestProcessRef process);
    void Unshift(RequestProcessRef process); ///< comes next
    RequestProcessRef Shift();               ///< takes the next; null when there is none
    void RemoveRequest(IRequestProcess& process);

private:
    void Join(IRequestProcess& process);
    void Leave(IRequestProcess& process);

    std::shared_ptr<RequestLogger> _logger;
    std::deque<RequestProcessRef> _requestQueue;
};

/// Runs one request at a time.
class RequestProcessor final : public Base::Trackable {
public:
    explicit RequestProcessor(std::shared_ptr<RequestLogger> logger) : _logger(std::move(logger)) {}

    bool HasRequestInProcess() const { return _currentProcess != nullptr; }
    void SendRequest(RequestProcessRef process); ///< throws while another one runs

    Base::Event<> OnProcessorFree;

private:
    void OnEnded();

    std::shared_ptr<RequestLogger> _logger;
    RequestProcessRef _currentProcess;
};

} // namespace Quillmont::Core

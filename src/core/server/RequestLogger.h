#pragma once
#include "core/server/RequestError.h"
#include <memory>

namespace Quillmont::Core {

/// Tells of failed requests, each with a number: how much had happened to requests before. Players' builds do not count
/// what only happens in the queue.
class RequestLogger {
public:
    explicit RequestLogger(bool countsQueue) : _countsQueue(countsQueue) {}
    /// As this build wants it.
    static std::shared_ptr<RequestLogger> Create();

    int GetRequestNumber() const { return _requestCounter; }
    void LogRequestAdded() { CountQueue(); }
    void LogRequestQueued() { CountQueue(); }
    void LogRequestUnqueued() { CountQueue(); }
    void LogRequestSended() { CountQueue(); }
    void LogRequestUrl() { ++_requestCounter; }
    void LogRedirectReceived() { ++_requestCounter; }
    void LogRequestAborted() { ++_requestCounter; }
    /// `info` names the request.
    void LogRequestError(const std::string& info, const RequestError& error);

private:
    void CountQueue() { _requestCounter += _countsQueue; }

    inline static int _requestCounter = 0;
    bool _countsQueue;
};

} // namespace Quillmont::Core

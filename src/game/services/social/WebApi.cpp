/*
 * Queues calls to the web page and lets one run at a time. Add puts a request at the end and
 * TryRunNext sends the front one; the page's answer enters through EventBus::CheckListener, which
 * removes that request, lets it read the text and then sends the next.
 */
#include "game/services/social/WebApi.h"

namespace Quillmont::Game::RestApi {
namespace {

std::unique_ptr<EventBus>& Current() {
    static std::unique_ptr<EventBus> current;
    return current;
}

} // namespace

void ResponseHandler::Parse(std::string_view result) {
    Valid = true;
    IsEmpty = result.empty();
    // Only the first "#" divides: "1#a#b" gives the code "1" and the content "a#b".
    const std::size_t end = result.find('#');
    Code = result.substr(0, end);
    Content = end == std::string_view::npos ? std::string_view() : result.substr(end + 1);
}

void Request::CheckListener(std::string_view result) {
    if (_disposed) return;
    _responseHandler->Parse(result);
    PerformCheckListener();
}

void Request::Dispose() {
    PerformDispose();
    _disposed = true;
}

EventBus& EventBus::Instance() {
    if (!Current()) Current() = std::make_unique<EventBus>();
    return *Current();
}

void EventBus::Add(std::shared_ptr<Request> request) {
    _requests.push(std::move(request));
    TryRunNext();
}

void EventBus::TryRunNext() {
    // The order matters: an empty queue returns before the flag is touched, otherwise the bus
    // would count as running with nothing sent.
    if (_requests.empty() || std::exchange(_isRunning, true)) return;
    const std::shared_ptr<Request> next = _requests.front(); // its answer may come at once
    next->Send();
}

void EventBus::CheckListener(const std::string& requestKey, const std::string& result) {
    if (!_isRunning) throw Base::Error("an answer came to no question: " + requestKey);
    const std::shared_ptr<Request> request = std::move(_requests.front());
    _requests.pop();
    _isRunning = false;
    if (request->Key() != requestKey)
        throw Base::Error("Callback got not for executing request. Key: " + request->Key());
    request->CheckListener(result);
    TryRunNext();
}

void EventBus::Dispose() {
    for (; !_requests.empty(); _requests.pop()) _requests.front()->Dispose();
    // This destroys the bus itself, so nothing may touch its members afterwards.
    Current().reset();
}

DECLARE_COMPONENT(ApiListener, Platform::Component) {}

} // namespace Quillmont::Game::RestApi

#include "core/server/RequestController.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/Debug.h"

namespace Quillmont::Core {

using Base::Bind;

RequestController::RequestController(std::string projectName, std::string serverKey, std::string platformId,
                                     std::string platform, std::string initialServerUrl)
    : _authData(std::make_shared<Core::AuthData>(std::move(projectName), std::move(serverKey), std::move(platformId),
                                                 std::move(platform), std::move(initialServerUrl))),
      _logger(RequestLogger::Create()),
      _requestQueue(_logger),
      _requestProcessor(_logger) {
    _urlBuilder = std::make_shared<RequestUrlBuilder>(_authData);
    _requestProcessor.OnProcessorFree.Add(Bind(this, &RequestController::TrySendNextRequest));
}

Base::Event<int>& RequestController::OnGetFatalError() {
    static Base::Event<int> event;
    return event;
}

void RequestController::Init(Base::Action<> onDone) {
    PerformInit(Bind(this, [this, onDone] {
        _isInitialized = true;
        onDone();
    }));
}

void RequestController::PerformSend(const Request&, Base::Action<> onDone) { onDone(); }

void RequestController::Admit(const Request& request, RequestProcessRef process, bool isHighPriority) {
    if (!IsExistsFatalError || request.canSendOnFatalError)
        return PerformSend(
            request, [self = shared_from_this(), process, isHighPriority] { self->Enqueue(process, isHighPriority); });
    process->Abort();
    Debug::LogWarningFormat("Request={0} aborted by fatal error with code {1}", request.Method(),
                            RequestErrorCode::REQUIRED_PARAM_ERROR_CODE);
}

void RequestController::Enqueue(RequestProcessRef process, bool isHighPriority) {
    if (process->IsAborted()) return; // while it was held back
    _logger->LogRequestAdded();
    if (!_requestProcessor.HasRequestInProcess()) _requestProcessor.SendRequest(std::move(process));
    else if (isHighPriority && !_isInitialized) _requestQueue.Unshift(std::move(process));
    else _requestQueue.Push(std::move(process));
}

void RequestController::TrySendNextRequest() {
    if (RequestProcessRef next = _requestQueue.Shift()) _requestProcessor.SendRequest(std::move(next));
}

std::string RequestController::GetFullStaticUrl(const std::string& partialUrl) {
    std::string& base = _authData->staticUrl;
    if (base.empty())
        base = "https://" + ConfigurationData::Instance().Server().StaticHost() + "/" + _authData->project;
    return (base.starts_with("https") ? "" : "https://") + base + "/" + partialUrl;
}

} // namespace Quillmont::Core

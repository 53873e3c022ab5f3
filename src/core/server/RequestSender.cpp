#include "core/server/RequestSender.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/logging/LogText.h"
#include "core/scheduler/Juggler.h"
#include "core/server/RequestController.h"
#include "platform/loop/Time.h"
#include "platform/net/WebRequest.h"

namespace Quillmont::Core {

using Base::Bind;
using Platform::Loop;
using Platform::WebRequest;

namespace {

RequestError NetworkError(const std::string& info, const std::string& reason) {
    return {false,
            RequestErrorCode::NETWORK_ERROR_CODE,
            RequestErrorType::CLIENT,
            "Network error",
            Base::Format("Request {0} handled network error {1}", info, reason),
            ""};
}

RequestError HttpError(const std::string& info, const std::string& reason) {
    return {false,
            RequestErrorCode::HTTP_ERROR_CODE,
            RequestErrorType::CLIENT,
            "HTTP error",
            Base::Format("Request {0} handled http error {1}", info, reason),
            ""};
}

RequestError ParseError(const std::string& info, const std::string& body, std::string stack) {
    return {true,
            RequestErrorCode::PARSE_ERROR_CODE,
            RequestErrorType::CLIENT,
            "Parse response error",
            Base::Format("Can't parse request {0} response: {1}", info, body),
            std::move(stack)};
}

RequestError TimeOutError(const std::string& info) {
    return {true,
            RequestErrorCode::TIME_OUT_ERROR_CODE,
            RequestErrorType::CLIENT,
            "Request timeout",
            Base::Format("Request {0} takes more than {1} seconds.", info, RequestSettings::timeout),
            ""};
}

RequestError ServerError(const Response::ErrorData& error) {
    std::string stack;
    for (const std::string& line : error.stack) stack += line + "\n";
    return {false, Base::ToText(error.code), RequestErrorType::SERVER, "Server error", error.message, std::move(stack)};
}

} // namespace

std::string RequestSender::Info() const { return Base::Format("id: {0} method: {1}", _id, _request.Method()); }

void RequestSender::Send(int id, OnDone onDone) {
    _id = id;
    _onDone = std::move(onDone);
    Transfer();
}

void RequestSender::Stop() {
    DropCallbacks();
    StopTimeOut();
    if (_transfer) _transfer->Abort();
    _transfer.reset();
    _onDone = nullptr;
    onServerError = nullptr;
}

void RequestSender::Transfer() {
    if (RequestSettings::patience == RequestSettings::EPatience::None)
        return FinishWithError(NetworkError(Info(), "the server keeps silent"));
    try {
        const std::string address = _urlBuilder->BuildURL(_request);
        _logger->LogRequestUrl();
        const bool hasForm = !_request.WwwFormData().IsEmpty();
        _transfer = hasForm ? WebRequest::Post(address, _request.WwwFormData()) : WebRequest::Get(address);
        _transfer->SetTimeout(static_cast<float>(RequestSettings::timeout));
        _transfer->SetChunked(true);
        _transfer->WhenDone(Bind(this, &RequestSender::OnTransferDone));
        _startTime = Platform::Time::RealNow();
        if (_enableTimeoutAction) _timeOut = Juggler::StartRoutine(WaitForTimeOut(*this));
        Syslog::LogRequest(_id, _transfer.get(), _request.WwwArgs());
        _transfer->Send();
    } catch (const std::exception& error) {
        StopTimeOut();
        FinishWithError(NetworkError(Info(), error.what()));
    }
}

/// The transfer has a limit of its own; this is for one that does not keep it.
Platform::Routine RequestSender::WaitForTimeOut(RequestSender& sender) {
    const double end = Platform::Time::RealNow() + RequestSettings::timeout + 1;
    while (Platform::Time::RealNow() < end) co_await Platform::NextFrame{};
    sender._timeOut = {};
    sender.OnTimeOut();
}

void RequestSender::StopTimeOut() {
    if (const auto timeOut = std::exchange(_timeOut, {})) Juggler::StopRoutine(timeOut);
}

void RequestSender::OnTimeOut() {
    _transfer->Abort();
    NoteDuration();
    FinishWithError(TimeOutError(Info()));
}

void RequestSender::NoteDuration() {
    using enum RequestSettings::EPatience;
    _requestDuration = static_cast<float>(Platform::Time::RealNow() - _startTime);
    if (_requestDuration >= static_cast<float>(RequestSettings::timeout) && RequestSettings::patience == Once)
        RequestSettings::patience = None;
}

void RequestSender::OnTransferDone() {
    StopTimeOut();
    NoteDuration();
    const bool hasFailed = _transfer->Result() != WebRequest::EResult::Success;
    Syslog::LogResponse(_id, _transfer.get(), hasFailed, _request.IncludeLogDetails());
    if (_transfer->IsNetworkError()) FinishWithError(NetworkError(Info(), _transfer->Fault()));
    else if (_transfer->IsHttpError()) FinishWithError(HttpError(Info(), _transfer->Fault()));
    else ReadAnswer();
}

/// A save or a list of libraries may be large.
void RequestSender::ReadAnswer() {
    struct Reading {
        std::shared_ptr<WebRequest> transfer;
        std::optional<Response> response;
        std::string stack;
    };
    const auto reading = std::make_shared<Reading>();
    reading->transfer = _transfer;
    const auto read = [reading, reader = _reader] {
        try {
            reading->response = reader(reading->transfer->Body());
        } catch (const Base::Error& error) {
            reading->stack = error.StackTrace();
        } catch (const std::exception& error) {
            reading->stack = error.what();
        }
    };
    const Base::Action<> handle = Bind(this, [this, reading] {
        if (reading->response) HandleAnswer(std::move(*reading->response));
        else FinishWithError(ParseError(Info(), _transfer->Body(), std::move(reading->stack)));
    });
    Loop::RunWorker(read, handle);
}

void RequestSender::HandleAnswer(Response response) {
    if (response.HasRedirect()) FollowRedirect(response.redirect);
    else if (response.HasError()) HandleServerError(response.error);
    else Finish({std::move(response), {}, true});
}

void RequestSender::FollowRedirect(const Response::RedirectData& redirect) {
    if (++_redirects > RequestSettings::MOST_REDIRECTS)
        return FinishWithError(NetworkError(Info(), "too many redirects"));
    _urlBuilder->HandleRedirect(redirect.pid, redirect.host);
    _logger->LogRedirectReceived();
    Transfer();
}

void RequestSender::HandleServerError(const Response::ErrorData& error) {
    if (error.code == RequestErrorCode::REQUIRED_PARAM_ERROR_CODE) {
        Debug::LogError("Response got with error: " + error.message);
        RequestController::IsExistsFatalError = true;
        Loop::Guard("fatal error of the server", [&] { RequestController::DispatchFatalError(error.code); });
    }
    if (error.code == RequestErrorCode::SESSION_ERROR_CODE) Loop::Guard("session error", onServerError);
    FinishWithError(ServerError(error));
}

/// Whoever hears of it may log it, and what a server answers may hold a session.
void RequestSender::FinishWithError(RequestError error) {
    error.Message = QuoteForLog(error.Message);
    error.Stack = QuoteForLog(error.Stack);
    _logger->LogRequestError(Info(), error);
    Finish({{}, std::move(error), false});
}

void RequestSender::Finish(Outcome outcome) {
    const Response::SystemData& system = outcome.response.system;
    RequestController::LastSendRequestInfo = {system.host, static_cast<std::uint32_t>(system.pid), _request.Method(),
                                              _requestDuration, system.generation};
    _onDone(std::move(outcome));
}

} // namespace Quillmont::Core

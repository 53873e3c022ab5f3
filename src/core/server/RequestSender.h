#pragma once
#include "core/server/Request.h"
#include "core/server/RequestLogger.h"
#include "core/server/RequestUrlBuilder.h"
#include "core/server/Response.h"
#include "platform/loop/Routine.h"

namespace Quillmont::Platform {
class WebRequest;
}

namespace Quillmont::Core {

struct RequestSettings {
    static constexpr int REQUEST_TIMEOUT = 10;   ///< seconds
    inline static int timeout = REQUEST_TIMEOUT; ///< tests have no time
    static constexpr int MOST_REDIRECTS = 5;

    /// A start waits for a silent server only once: after that request all others fail at once, until it is over.
    enum class EPatience { Usual, Once, None };
    inline static EPatience patience = EPatience::Usual;
};

/// Of the last request that ended; error reports tell it.
struct SendRequestInfo {
    std::string web; ///< host; this and what the server alone knows is empty after a failure
    std::uint32_t pid = 0;
    std::string method;
    float duration = 0, generation = 0; ///< seconds
};

/// Takes a request to the server, on to wherever it is sent from there, and reads the answer on a worker. Whatever
/// happens ends in one answer.
class RequestSender final : public Base::Trackable {
public:
    using Reader = Response (*)(std::string_view text);
    struct Outcome {
        Response response;
        RequestError error;
        bool isSuccess = false;
    };
    using OnDone = Base::Action<Outcome>;

    RequestSender(Request request, std::shared_ptr<RequestUrlBuilder> urlBuilder, std::shared_ptr<RequestLogger> logger,
                  bool enableTimeoutAction, Reader reader)
        : _request(std::move(request)),
          _urlBuilder(std::move(urlBuilder)),
          _logger(std::move(logger)),
          _enableTimeoutAction(enableTimeoutAction),
          _reader(reader) {}
    ~RequestSender() { Stop(); }

    void Send(int id, OnDone onDone); ///< the log knows it by this number
    void Stop();                      ///< nobody is answered any more

    const Request& GetRequest() const { return _request; }
    std::string Info() const;
    float RequestDuration() const { return _requestDuration; } ///< seconds; of the last transfer

    Base::Action<> onServerError; ///< when the session is not valid any more

private:
    void Transfer();
    static Platform::Routine WaitForTimeOut(RequestSender& sender);
    void StopTimeOut();
    void OnTimeOut();
    void OnTransferDone();
    void NoteDuration();
    void ReadAnswer();
    void HandleAnswer(Response response);
    void FollowRedirect(const Response::RedirectData& redirect);
    void HandleServerError(const Response::ErrorData& error);
    void FinishWithError(RequestError error);
    void Finish(Outcome outcome);

    Request _request;
    std::shared_ptr<RequestUrlBuilder> _urlBuilder;
    std::shared_ptr<RequestLogger> _logger;
    bool _enableTimeoutAction;
    Reader _reader;
    int _id = 0;
    OnDone _onDone;

    std::shared_ptr<Platform::WebRequest> _transfer;
    Platform::RoutineHandle _timeOut;
    double _startTime = 0;
    float _requestDuration = 0;
    int _redirects = 0;
};

} // namespace Quillmont::Core

#pragma once
#include "base/Instance.h"
#include "core/server/RequestSendProcess.h"

namespace Quillmont::Core {

/// The line to the game's server. Requests go out one at a time, in their order. One session has one line; what is on
/// its way when it is disposed still gets its answer.
class RequestController : public Base::Instance<RequestController>,
                          public Base::Trackable,
                          public std::enable_shared_from_this<RequestController> {
public:
    /// Make one with std::make_shared.
    RequestController(std::string projectName, std::string serverKey, std::string platformId, std::string platform,
                      std::string initialServerUrl);
    virtual ~RequestController() = default;
    virtual void Dispose() { ReleaseInstance(); }

    void Init(Base::Action<> onDone);

    struct SendOptions {
        Base::Action<> onServerError = {}; ///< the session is not valid any more
        bool enableTimeoutAction = true;   ///< ends a transfer that does not keep its time limit
        bool isHighPriority = false;       ///< comes next, while the line is not initialised
    };
    template<class T>
    std::shared_ptr<RequestSendProcess<T>> Send(Request request, SendOptions options);

    /// The address of a file that the server hands out to everybody.
    virtual std::string GetFullStaticUrl(const std::string& partialUrl = {});
    const Core::AuthData& AuthData() const { return *_authData; }

    Base::Event<const Response::SystemData&> OnSystemGet; ///< with every result, before anybody else hears it

    /// The server has told us something that we must not go on with: from then on only error reports are sent, and
    /// nobody else hears anything any more.
    static Base::Event<int>& OnGetFatalError();
    static void DispatchFatalError(int errorCode) { OnGetFatalError().Raise(errorCode); }
    inline static bool IsExistsFatalError = false;

    inline static SendRequestInfo LastSendRequestInfo;

protected:
    virtual void PerformInit(Base::Action<> onDone) { onDone(); }
    /// `onDone` lets the request into the queue, once.
    virtual void PerformSend(const Request& request, Base::Action<> onDone);

    Core::AuthData& Auth() { return *_authData; }
    std::shared_ptr<RequestUrlBuilder> _urlBuilder;
    const std::shared_ptr<Core::AuthData> _authData;

private:
    void Admit(const Request& request, RequestProcessRef process, bool isHighPriority);
    void Enqueue(RequestProcessRef process, bool isHighPriority);
    void TrySendNextRequest();

    std::shared_ptr<RequestLogger> _logger;
    RequestQueue _requestQueue;
    RequestProcessor _requestProcessor;
    bool _isInitialized = false;
};

template<class T>
std::shared_ptr<RequestSendProcess<T>> RequestController::Send(Request request, SendOptions options) {
    auto process =
        std::make_shared<RequestSendProcess<T>>(std::move(request), _urlBuilder, _logger, options.enableTimeoutAction);
    process->Sender().onServerError = std::move(options.onServerError);
    // Holds the line until the answer is there.
    process->Handle(
        [self = shared_from_this()](const RequestResult<T>& result) { self->OnSystemGet.Raise(result.system); });
    Admit(process->Sender().GetRequest(), process, options.isHighPriority);
    return process;
}

} // namespace Quillmont::Core

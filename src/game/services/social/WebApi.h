#pragma once
#include "base/Callback.h"
#include "core/scene/SceneExtensions.h"
#include <memory>
#include <queue>
#include <string>

/// A game in a web page reaches the page's social network through the page: it asks, and the page calls back later with
/// the name of the call and a text.
namespace Quillmont::Game::RestApi {

/// Reads answers: a code, "#", and whatever the network has to say.
class ResponseHandler {
public:
    explicit ResponseHandler(std::string requestKey) : _requestKey(std::move(requestKey)) {}
    virtual ~ResponseHandler() = default;

    // The codes of the network.
    virtual const std::string& SuccessCode() const = 0;
    virtual const std::string& ErrorCode() const = 0;
    virtual const std::string& NullCode() const = 0;
    virtual const std::string& CancelCode() const = 0;

    /// Without "#" all of it is the code.
    void Parse(std::string_view result);

    bool Valid = false; ///< an answer has come
    bool IsEmpty = true;
    std::string Code, Content;

protected:
    const std::string& RequestKey() const { return _requestKey; }

private:
    std::string _requestKey;
};

/// One call.
class Request {
public:
    explicit Request(std::unique_ptr<ResponseHandler> handler) : _responseHandler(std::move(handler)) {}
    virtual ~Request() = default;
    virtual const std::string& Key() const = 0; ///< by which the page names it

    void Send() { PerformSend(); }
    void CheckListener(std::string_view result);
    void Dispose(); ///< it still waits for its answer, and ignores it

protected:
    virtual void PerformCheckListener() = 0; ///< the answer has been read
    virtual void PerformSend() = 0;
    virtual void PerformDispose() = 0;
    ResponseHandler& Response() const { return *_responseHandler; }

private:
    std::unique_ptr<ResponseHandler> _responseHandler;
    bool _disposed = false;
};

/// Sends one call at a time, in their order.
class EventBus {
public:
    static EventBus& Instance(); ///< made when it is first needed
    void Add(std::shared_ptr<Request> request);
    /// What the page says. Fails for an answer to another call than the one that runs, which ends with it.
    void CheckListener(const std::string& requestKey, const std::string& result);
    void Dispose(); ///< and the next one is new

private:
    void TryRunNext();

    std::queue<std::shared_ptr<Request>> _requests; ///< the first one runs
    bool _isRunning = false;
};

/// Hears the page, which finds it by its name.
class ApiListener : public Platform::Component {
    COMPONENT(ApiListener)
public:
    static constexpr const char* API_LISTENER_NAME = "WebGLApiListener";
    template<class Listener>
    static Listener& Create() {
        return Core::ComponentUtility::FindOrCreateDontDestroyable<Listener>(API_LISTENER_NAME);
    }

protected:
    ApiListener() = default;
};

} // namespace Quillmont::Game::RestApi

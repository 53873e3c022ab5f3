#pragma once
#include "platform/loop/AsyncOperation.h"
#include "platform/net/WebForm.h"
#include <cstdint>
#include <memory>

namespace Quillmont::Platform {

struct WebTransfer;

/// One transfer over HTTP. Set it up, then Send it once: it keeps itself alive until it has ended, and WhenDone calls
/// exactly once, on the main thread; never after Abort. The address goes out as it is, braces and quotes too.
/// Certificates are always verified.
///
/// An address that is a path, or begins with "file://", reads a file of the shipped or the data folder inside Send.
class WebRequest final : public AsyncOperation, public std::enable_shared_from_this<WebRequest> {
public:
    enum class EResult { InProgress, Success, NetworkError, HttpError };

    static std::shared_ptr<WebRequest> Get(std::string address);
    static std::shared_ptr<WebRequest> Post(std::string address, const WebForm& form);
    static std::shared_ptr<WebRequest> Put(std::string address, std::string bytes);

    void SetHeader(const std::string& name, const std::string& value);
    void SetTimeout(float seconds);  ///< whole seconds, the rest is dropped; 0 waits for ever
    void SetPatience(float seconds); ///< gives up when nothing has come for so many whole seconds; 0 never does
    void SetChunked(bool chunked);   ///< sends the body in pieces, without telling its length
    /// The answer goes into this file, which appears when all of it has arrived.
    void SetTargetFile(std::string path);

    void Send();
    /// Without waiting for the next frame, for those who hold up the whole game: ends it now if all of it has arrived.
    /// True once it has ended.
    bool EndIfArrived();
    /// Stops the transfer; nobody is called any more.
    void Abort();
    static void AbortAll(); ///< for the end of the program

    const std::string& Address() const;
    const std::string& Method() const;

    EResult Result() const { return _result; }
    bool IsNetworkError() const { return _result == EResult::NetworkError; }
    bool IsHttpError() const { return _result == EResult::HttpError; } ///< status 400 and above
    int Status() const;                                                ///< 0 without an answer
    /// Also that of an error status; empty when it went into a file.
    const std::string& Body() const;
    std::string ResponseHeader(std::string_view name) const; ///< case is ignored

    std::uint64_t ReceivedBytes() const;
    float Progress() const override; ///< of the answer; 0 while its size is unknown

    /// One more authority whose certificates count, beside the system's: a file with certificates.
    static void SetAuthority(std::string certificateFile);
    static bool HasOwnAuthority(); ///< whoever named it may be the server himself

private:
    WebRequest(std::string method, std::string address);
    void End();

    std::shared_ptr<WebTransfer> _transfer;
    bool _isSent = false;
    EResult _result = EResult::InProgress;
};

} // namespace Quillmont::Platform

#pragma once
#include <string>

namespace Quillmont::Core {

struct RequestErrorCode {
    // The server's.
    static constexpr int USER_NOT_FOUND_CODE = 1;
    static constexpr int REQUIRED_PARAM_ERROR_CODE = 4; ///< nothing is sent after it but error reports
    static constexpr int SESSION_ERROR_CODE = 6;        ///< the session is not valid any more

    // Our own, that players may be shown.
    static constexpr int INTERNET_CONNECTION_FAILED = 10001;
    static constexpr int INIT_REQUEST_FAILED = 10002;
    static constexpr int AUTH_REQUEST_FAILED = 10003;
    static constexpr int SOCIAL_AUTH_FAILED = 10100;

    static constexpr const char* TIME_OUT_ERROR_CODE = "RequestTimeout";
    static constexpr const char* PARSE_ERROR_CODE = "ParseError";
    static constexpr const char* HTTP_ERROR_CODE = "HttpError";
    static constexpr const char* NETWORK_ERROR_CODE = "NetworkError";
};

struct RequestErrorType {
    static constexpr const char* CLIENT = "client";
    static constexpr const char* SERVER = "server";
};

/// Why a request has failed.
struct RequestError {
    bool IsInternal = false; ///< the game itself has noticed it
    std::string Code;        ///< a text of RequestErrorCode, or the server's number
    std::string Type;
    std::string Title;
    std::string Message;
    std::string Stack;

    std::string ToText() const; ///< for logs
};

} // namespace Quillmont::Core

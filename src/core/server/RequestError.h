#pragma once
#include <string>

namespace Quillmont::Core {

/// Why a request has failed.
struct RequestError {
    // Codes of the server.
    static constexpr int USER_NOT_FOUND_CODE = 1;
    static constexpr int REQUIRED_PARAM_ERROR_CODE = 4; ///< nothing is sent after it but error reports
    static constexpr int SESSION_ERROR_CODE = 6;        ///< the session is not valid any more

    // Codes of our own that players may be shown.
    static constexpr int INTERNET_CONNECTION_FAILED = 10001;
    static constexpr int INIT_REQUEST_FAILED = 10002;
    static constexpr int AUTH_REQUEST_FAILED = 10003;
    static constexpr int SOCIAL_AUTH_FAILED = 10100;

    static constexpr const char* TIME_OUT_ERROR_CODE = "RequestTimeout";
    static constexpr const char* PARSE_ERROR_CODE = "ParseError";
    static constexpr const char* HTTP_ERROR_CODE = "HttpError";
    static constexpr const char* NETWORK_ERROR_CODE = "NetworkError";

    static constexpr const char* CLIENT = "client"; ///< types
    static constexpr const char* SERVER = "server";

    bool isInternal = false; ///< the game itself has noticed it
    std::string code;        ///< one of the above, or the server's in digits
    std::string type;
    std::string title;
    std::string message;
    std::string stack;

    std::string ToText() const; ///< for logs
};

} // namespace Quillmont::Core

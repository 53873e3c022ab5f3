#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Quillmont::Platform {
class WebRequest;
}

namespace Quillmont::Core {

/// Two logs in memory that error reports carry: what the application did, and one line for each server request and
/// answer. A log that reaches its limit of lines is emptied. What is secret in addresses and answers is left out.
class Syslog {
public:
    using Arguments = std::vector<std::pair<std::string, std::string>>;

    static void LogInfo(std::string_view message);
    static void LogWarning(std::string_view message);
    static void LogError(std::string_view message);
    static void LogAppState(std::string_view state);

    static void LogRequest(int id, const Platform::WebRequest* request, const Arguments& arguments = {});
    /// With details the line holds the answer, else only whether it came.
    static void LogResponse(int id, const Platform::WebRequest* request, bool hasWebRequestError,
                            bool includeLogDetails);

    /// Limits of 0 and below change nothing.
    static void UpdateLogsLimit(int appLogsLimit, int requestsLogsLimit);

    static const std::string& AppLog();
    static const std::string& RequestsLog();
    /// Empties both and forgets the state, as at the start of the program; for tests.
    static void Reset();
};

} // namespace Quillmont::Core

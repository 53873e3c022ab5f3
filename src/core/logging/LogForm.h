#pragma once
#include "base/Json.h"
#include <cstdint>
#include <string>
#include <vector>

namespace Quillmont::Core {

class IErrorReportGame;

/// What is known when an error happens. The fields are also what is stored from one run to the next.
struct LogForm {
    std::string errorMessage, stackTrace;
    std::uint32_t elapsedTime = 0; ///< whole seconds since the start, times 1000
    std::string debugLog;          ///< the recent lines
    std::string type;              ///< "Error", "Exception" or a kind of the caller's own
    std::string platform;
    std::string social_id = "none";
    std::string uid = "none";
    std::uint32_t session_id = 0;
    std::uint32_t level = 0, event_level_id = 0;
    std::string current_scene = "null"; ///< the screen's name for logs
    std::uint32_t quest = 0;            ///< how many are completed
    std::int64_t registerStamp = 0;     ///< in milliseconds
    bool isOnline = false;
    std::string scene = "unknown";
    std::uint32_t used_memory = 0; ///< bytes
    std::int64_t clientStamp = 0;  ///< the game's time, in seconds
    std::string web;               ///< of the last request: address, id, method and how long it took
    std::uint32_t pid = 0;
    std::string method;
    float duration = 0, generation = 0;

    void Fields(Base::JsonFields& f);
    /// The document that goes to the server: this form, and logs, versions and device as they are now.
    std::string ToJson(const IErrorReportGame& game) const;
};

/// How forms are stored.
struct MessageList {
    std::vector<LogForm> messageList;
    void Fields(Base::JsonFields& f) { f("messageList", messageList); }
};

} // namespace Quillmont::Core

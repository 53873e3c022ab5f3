#include "core/logging/Syslog.h"
#include "base/Json.h"
#include "base/Text.h"
#include "core/logging/LogText.h"
#include "core/util/TimeUtil.h"
#include "platform/loop/Time.h"
#include "platform/net/WebRequest.h"

namespace Quillmont::Core {
namespace {

constexpr int DEFAULT_LIMIT = 1000;

struct BoundedLog {
    int limit = DEFAULT_LIMIT;
    int count = 0; ///< since the log was last emptied
    std::string text;

    /// True when this line found the log full.
    bool CountLine() {
        if (++count < limit) return false;
        count = 0;
        text.clear();
        return true;
    }
    void Append(std::string_view line) { (text += line) += '\n'; }
};

struct State {
    BoundedLog app, requests;
    std::string currentAppState;
};

/// Never destroyed: some have their last word when the program has all but ended.
State& Shared() {
    static State& state = *new State;
    return state;
}

std::string ClockTime() {
    const DateTime now = TimeUtil::Local();
    return Base::Format("{0:D2}:{1:D2}:{2:D2}", now.hour, now.minute, now.second);
}

std::string MessageLine(char type, std::string_view message) {
    return Base::Format("[{0}] {1} [{2:0.00}s] {3}", type, ClockTime(), Platform::Time::RealNow(),
                        QuoteForLog(message));
}

void AppendApp(std::string_view line) {
    BoundedLog& log = Shared().app;
    if (log.CountLine()) {
        log.Append(MessageLine('i', "log has been truncated"));
        log.count = 1;
    }
    log.Append(line);
}

void AppendRequest(std::string_view line) {
    Shared().requests.CountLine();
    Shared().requests.Append(line);
}

std::string FormText(const Syslog::Arguments& arguments) {
    Base::Json list = Base::Json::Array();
    for (const auto& [key, value] : arguments) {
        Base::Json argument;
        argument.Set("key", key);
        argument.Set("value", IsSecretName(key) ? "***" : value);
        list.Add(std::move(argument));
    }
    Base::Json form;
    form.Set("wwwArgs", std::move(list));
    return form.Write();
}

} // namespace

void Syslog::LogInfo(std::string_view message) { AppendApp(MessageLine('i', message)); }
void Syslog::LogWarning(std::string_view message) { AppendApp(MessageLine('w', message)); }
void Syslog::LogError(std::string_view message) { AppendApp(MessageLine('e', message)); }

void Syslog::LogAppState(std::string_view state) {
    std::string& current = Shared().currentAppState;
    AppendApp(Base::Format("[s] {0} [{1:0.00}s] {2}=>{3}", ClockTime(), Platform::Time::RealNow(), current, state));
    current = state;
}

void Syslog::LogRequest(int id, const Platform::WebRequest* request, const Arguments& arguments) {
    if (!request) return;
    std::string line =
        Base::Format("[{0}] [{1}] [{2}] [{3}]", id, ClockTime(), request->Method(), QuoteForLog(request->Address()));
    if (!arguments.empty()) line += " [" + QuoteForLog(FormText(arguments)) + "]";
    AppendRequest(line);
}

void Syslog::LogResponse(int id, const Platform::WebRequest* request, bool hasWebRequestError, bool includeLogDetails) {
    if (!request) return;
    const std::string result = includeLogDetails ? QuoteForLog(request->Body()) : hasWebRequestError ? "error" : "done";
    AppendRequest(Base::Format("[{0}] [{1}] [{2}] [{3}]", id, ClockTime(), request->Method(), result));
}

void Syslog::UpdateLogsLimit(int appLogsLimit, int requestsLogsLimit) {
    if (appLogsLimit > 0) Shared().app.limit = appLogsLimit;
    if (requestsLogsLimit > 0) Shared().requests.limit = requestsLogsLimit;
}

const std::string& Syslog::AppLog() { return Shared().app.text; }
const std::string& Syslog::RequestsLog() { return Shared().requests.text; }
void Syslog::Reset() { Shared() = State(); }

} // namespace Quillmont::Core

/*
 * Sends log entries to the standard error stream and to the registered sinks. The public logging
 * functions build an entry and hand it to Write, which prints it and copies the sink list under
 * one mutex, then calls the sinks with the mutex released. A per-thread chain of running sinks
 * keeps a sink from receiving what it logs itself.
 */
#include "base/Log.h"
#include "base/Error.h"
#include "base/ScopeGuard.h"
#include <algorithm>
#include <cstdio>
#include <memory>
#include <mutex>
#include <vector>

namespace Quillmont::Base::Log {
namespace {

struct Member {
    int id;
    // Shared, so a Write that has copied the list can still call a sink that RemoveSink drops
    // meanwhile.
    std::shared_ptr<Sink> sink;
};

struct State {
    std::mutex mutex;
    std::vector<Member> sinks;
    int lastId = 0;
    bool console = true;
};

State& Shared() {
    static State& state = *new State; // never destroyed: whatever ends late may still log
    return state;
}

/// The sinks that are being called on this thread, the innermost first.
struct Calling {
    int sink;
    const Calling* outer;
};
thread_local const Calling* calling = nullptr;

bool IsCalling(int sink) {
    for (const Calling* at = calling; at; at = at->outer)
        if (at->sink == sink) return true;
    return false;
}

const char* Title(ELogLevel level) {
    switch (level) {
    case ELogLevel::Info:
        return "";
    case ELogLevel::Warning:
        return "WARNING: ";
    case ELogLevel::Error:
        return "ERROR: ";
    case ELogLevel::Exception:
        return "EXCEPTION: ";
    case ELogLevel::Assertion:
        return "ASSERTION: ";
    }
    return "";
}

} // namespace

void Write(LogEntry entry) {
    State& state = Shared();
    std::vector<Member> sinks;
    {
        const std::lock_guard lock(state.mutex);
        // Working from a copy lets a sink log, add or remove sinks without locking the mutex again
        // on the same thread.
        sinks = state.sinks;
        if (state.console)
            std::fprintf(stderr, "%s%s\n%s", Title(entry.level), entry.text.c_str(), entry.stack.c_str());
    }
    for (const Member& member : sinks) {
        if (IsCalling(member.id)) continue;
        // If sink 1 logs while it is called, the nested Write skips it but reaches sink 2, which
        // so gets the inner entry before the outer one.
        const Calling now{member.id, calling};
        const ScopedValue<const Calling*> scope(calling, &now);
        (*member.sink)(entry);
    }
}

void Info(std::string_view text) { Write({ELogLevel::Info, std::string(text), {}}); }
void Warning(std::string_view text) { Write({ELogLevel::Warning, std::string(text), {}}); }
void Error(std::string_view text) { Write({ELogLevel::Error, std::string(text), CurrentStackTrace()}); }

void Exception(const std::exception& error, std::string_view origin) {
    std::string text = error.what();
    if (!origin.empty()) text += " (" + std::string(origin) + ")";
    // Plain Error names the logging function here, so the class needs its qualifier. Other
    // exceptions are logged with an empty stack.
    const auto* own = dynamic_cast<const Base::Error*>(&error);
    Write({ELogLevel::Exception, std::move(text), own ? own->StackTrace() : std::string()});
}

int AddSink(Sink sink) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    // Ids start at 1 and are not given out again after a removal.
    state.sinks.push_back({++state.lastId, std::make_shared<Sink>(std::move(sink))});
    return state.lastId;
}

void RemoveSink(int id) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    std::erase_if(state.sinks, [id](const Member& member) { return member.id == id; });
}

void SetConsole(bool on) {
    const std::lock_guard lock(Shared().mutex);
    Shared().console = on;
}

} // namespace Quillmont::Base::Log

#include "base/Log.h"
#include "base/Error.h"
#include "base/ScopeGuard.h"
#include <algorithm>
#include <cstdio>
#include <mutex>
#include <vector>

namespace Quillmont::Base::Log {
namespace {

struct Member {
    int id;
    std::shared_ptr<Sink> sink;
};

struct State {
    std::mutex mutex;
    std::vector<Member> sinks;
    int lastId = 0;
    bool console = true;
};

State& Shared() {
    static State state;
    return state;
}

/// The sink that is being called on this thread: it does not hear what it logs itself.
thread_local int callingSink = 0;

const char* Title(ELogLevel level) {
    switch (level) {
    case ELogLevel::Info: return "";
    case ELogLevel::Warning: return "WARNING: ";
    case ELogLevel::Error: return "ERROR: ";
    case ELogLevel::Exception: return "EXCEPTION: ";
    case ELogLevel::Assertion: return "ASSERTION: ";
    }
    return "";
}

} // namespace

void Write(LogEntry entry) {
    State& state = Shared();
    std::vector<Member> sinks;
    {
        const std::lock_guard lock(state.mutex);
        sinks = state.sinks;
        if (state.console)
            std::fprintf(stderr, "%s%s\n%s", Title(entry.level), entry.text.c_str(), entry.stack.c_str());
    }
    for (const Member& member : sinks) {
        if (member.id == callingSink) continue;
        const ScopedValue calling(callingSink, member.id);
        (*member.sink)(entry);
    }
}

void Info(std::string_view text) { Write({ELogLevel::Info, std::string(text), {}}); }
void Warning(std::string_view text) { Write({ELogLevel::Warning, std::string(text), {}}); }
void Error(std::string_view text) { Write({ELogLevel::Error, std::string(text), CurrentStackTrace()}); }

void Exception(const std::exception& error, std::string_view origin) {
    std::string text = error.what();
    if (!origin.empty()) text += " (" + std::string(origin) + ")";
    const auto* own = dynamic_cast<const Base::Error*>(&error);
    Write({ELogLevel::Exception, std::move(text), own ? own->StackTrace() : std::string()});
}

int AddSink(Sink sink) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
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

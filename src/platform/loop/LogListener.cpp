/*
 * Brings log entries to one handler on the main thread, directly or by way of Loop::Post when
 * another thread logged them.
 */
#include "platform/loop/LogListener.h"
#include "base/ScopeGuard.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Platform {

struct LogListener::Ear {
    Base::Log::Sink hear;
    bool isHearing = false;

    void Hear(const Base::LogEntry& entry) {
        if (isHearing) return;
        // Set while the handler runs, so an entry it logs itself is turned away instead of calling
        // it again without end.
        const Base::ScopedValue hearing(isHearing, true);
        hear(entry);
    }
};

LogListener::LogListener(Base::Log::Sink hear) : _ear(std::make_shared<Ear>()) {
    _ear->hear = std::move(hear);
    _sink = Base::Log::AddSink([weak = std::weak_ptr(_ear)](const Base::LogEntry& entry) {
        const auto tell = [weak](const Base::LogEntry& told) {
            // A posted entry may outlast the listener; the weak pointer then finds nothing and the
            // entry is dropped.
            if (const auto ear = weak.lock()) ear->Hear(told);
        };
        if (Loop::IsMainThread()) tell(entry);
        else Loop::Post([tell, entry] { tell(entry); });
    });
}

LogListener::~LogListener() { Base::Log::RemoveSink(_sink); }

} // namespace Quillmont::Platform

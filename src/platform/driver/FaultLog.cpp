/*
 * Listens to the log and keeps the text and number of entries that are neither information nor
 * warnings, under a lock because workers log too.
 */
#include "platform/driver/FaultLog.h"
#include "base/Log.h"
#include <mutex>

namespace Quillmont::Platform {

/// A worker may be writing into it while its owner goes.
struct FaultLog::Book {
    std::mutex lock;
    std::vector<std::string> faults;
    int count = 0;
};

FaultLog::FaultLog() : _book(std::make_shared<Book>()) {
    _sink = Base::Log::AddSink([book = _book](const Base::LogEntry& entry) {
        if (entry.level == Base::ELogLevel::Info || entry.level == Base::ELogLevel::Warning) return;
        const std::lock_guard guard(book->lock);
        book->faults.push_back(entry.text);
        ++book->count;
    });
}

FaultLog::~FaultLog() { Base::Log::RemoveSink(_sink); }

int FaultLog::Count() const {
    const std::lock_guard guard(_book->lock);
    return _book->count;
}

std::vector<std::string> FaultLog::Take() {
    const std::lock_guard guard(_book->lock);
    // Hands over the texts and leaves an empty list; the count stays, so Count still covers the
    // whole life of the log.
    return std::exchange(_book->faults, {});
}

} // namespace Quillmont::Platform

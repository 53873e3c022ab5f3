#include "platform/driver/FaultLog.h"
#include "base/Log.h"

namespace Quillmont::Platform {

FaultLog::FaultLog() {
    _sink = Base::Log::AddSink([this](const Base::LogEntry& entry) {
        if (entry.level == Base::ELogLevel::Info || entry.level == Base::ELogLevel::Warning) return;
        const std::lock_guard guard(_lock);
        _faults.push_back(entry.text);
        ++_count;
    });
}

FaultLog::~FaultLog() { Base::Log::RemoveSink(_sink); }

int FaultLog::Count() const {
    const std::lock_guard guard(_lock);
    return _count;
}

std::vector<std::string> FaultLog::Take() {
    const std::lock_guard guard(_lock);
    return std::exchange(_faults, {});
}

} // namespace Quillmont::Platform

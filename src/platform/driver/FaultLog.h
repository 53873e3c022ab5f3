#pragma once
#include <mutex>
#include <string>
#include <vector>

namespace Quillmont::Platform {

/// Collects what is logged as a fault while it lives, also by workers.
class FaultLog {
public:
    FaultLog();
    ~FaultLog();
    FaultLog(const FaultLog&) = delete;
    FaultLog& operator=(const FaultLog&) = delete;

    int Count() const;
    /// All since the last time.
    std::vector<std::string> Take();

private:
    mutable std::mutex _lock;
    std::vector<std::string> _faults;
    int _count = 0;
    int _sink;
};

} // namespace Quillmont::Platform

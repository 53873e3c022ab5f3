#pragma once
#include <memory>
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
    struct Book;
    std::shared_ptr<Book> _book;
    int _sink;
};

} // namespace Quillmont::Platform

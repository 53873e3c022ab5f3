#pragma once
#include "base/Log.h"
#include <memory>

namespace Quillmont::Platform {

/// Hears the log on the main thread, for what touches the scene: at once what is logged there, in the next frame what
/// workers log. What it logs itself does not come back to it.
class LogListener {
public:
    explicit LogListener(Base::Log::Sink hear);
    LogListener(const LogListener&) = delete;
    LogListener& operator=(const LogListener&) = delete;
    ~LogListener();

private:
    struct Ear;
    std::shared_ptr<Ear> _ear;
    int _sink;
};

} // namespace Quillmont::Platform

#pragma once
#include <functional>

namespace Quillmont::Platform {

/// A few threads for what takes long: they load, decode and compute, and never touch the scene.
class Workers {
public:
    static void Run(std::function<void()> job);
    /// Waits until nothing runs or is queued any more.
    static void Finish();
};

} // namespace Quillmont::Platform

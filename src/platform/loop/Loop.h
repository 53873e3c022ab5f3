#pragma once
#include "base/Callback.h"
#include <functional>

namespace Quillmont::Platform {

/// The frame, in its one order: start callbacks, input, what workers posted, frame handlers, due routines, tweens,
/// animators with their clip events, timelines, late handlers, late tweens, layout, drawing, end-of-frame waits.
/// Every callback has its own error boundary: the log gets text, origin and stack, the next one runs.
class Loop {
public:
    /// Advances everything by one frame; the window's loop, the driver and tests call it.
    static void RunFrame(float seconds, bool draw = true);

    /// From any thread: runs on the main thread, once a frame, in the order posted, with the queue unlocked.
    static void Post(std::function<void()> action);
    /// Computes or loads on a worker; `done` runs on the main thread.
    static void RunWorker(std::function<void()> work, std::function<void()> done);

    static void Quit();
    static bool IsQuitting();
    static void SetTargetFrameRate(int framesPerSecond);

    /// Runs `body`; an error is logged with `origin`, and the answer is false.
    static bool Guard(const char* origin, const std::function<void()>& body);
};

} // namespace Quillmont::Platform

#pragma once
#include <functional>
#include <string_view>

namespace Quillmont::Platform {

/// The frame, in its one order: start callbacks, input, what workers posted, frame handlers, due routines, tweens,
/// animators with their clip events, timelines, late handlers, late tweens, layout, drawing, end-of-frame waits.
/// Every callback has its own error boundary: the log gets text, origin and stack, the next one runs.
class Loop {
public:
    /// Advances everything by one frame; the window's loop, the driver and tests call it.
    static void RunFrame(float seconds, bool draw = true);

    /// Canvases, layouts and rect callbacks, as at the end of the frame: afterwards sizes can be read.
    static void RunLayout();

    /// From any thread: runs on the main thread, once a frame, in the order posted, with the queue unlocked.
    static void Post(std::function<void()> action);
    static bool IsMainThread();
    /// Computes or loads on a worker; `done` runs on the main thread.
    static void RunWorker(std::function<void()> work, std::function<void()> done);

    /// Components hear OnQuit; whoever runs the frames ends after this one.
    static void Quit();
    static bool IsQuitting(); ///< true before anything is destroyed
    /// Minimised is paused: no frames run. The first step afterwards is short, whatever time has passed.
    static void SetPaused(bool paused);
    static bool IsPaused();
    static void SetFocused(bool focused);
    static void SetTargetFrameRate(int framesPerSecond);
    static int TargetFrameRate();

    struct FrameTimes {
        double update = 0, draw = 0; ///< seconds of real time
    };
    static FrameTimes LastFrame();

    /// As at the start of the program; for tests and the driver.
    static void Reset();

    /// Runs `body`; an error is logged with `origin`, and the answer is false.
    template<class Body>
    static bool Guard(std::string_view origin, Body&& body) {
        try {
            body();
            return true;
        } catch (...) {
            LogFault(origin);
            return false;
        }
    }
    /// Inside a catch block: logs the error in flight.
    static void LogFault(std::string_view origin);
};

} // namespace Quillmont::Platform

#pragma once
#include <functional>

namespace Quillmont::Platform {

/// A few threads for what takes long: they load, decode and compute, and never touch the scene.
class Workers {
public:
    static void Run(std::function<void()> job);
    /// Waits until nothing runs or is queued any more.
    static void Finish();
    static bool AreIdle();

    /// A frame waits so long for them, and answers what they hand over at once. Loading goes from one to the next many
    /// times: with one step a frame, most of the time would go into drawing the same screen. 0: it never waits.
    static void SetFrameShare(double seconds);
    static double FrameShare();
};

} // namespace Quillmont::Platform

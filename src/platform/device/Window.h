#pragma once
#include <memory>
#include <string>

namespace Quillmont::Platform {

/// The window with its OpenGL ES 3 context. It feeds Input, Screen and the loop's pauses.
class Window {
public:
    struct Options {
        std::string title = "Maple Grove";
        int width = 0, height = 0; ///< 0: shaped like a phone, as high as the display allows
        bool offscreen = false;    ///< without a display
    };
    explicit Window(const Options& options);
    ~Window();

    void PumpEvents();
    void Present();

    /// Frames until the loop quits.
    void Run();

private:
    struct Parts;
    std::shared_ptr<Parts> _parts;
};

} // namespace Quillmont::Platform

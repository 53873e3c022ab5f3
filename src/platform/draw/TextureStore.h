#pragma once
#include "platform/draw/RenderTexture.h"

namespace Quillmont::Platform {

/// The textures on the graphics card.
class TextureStore {
public:
    /// Brings it there when it is new or has changed. Leaves it, or another one, bound to the active unit.
    static unsigned Get(const Texture& texture);
    /// The frame buffer to draw into.
    static unsigned GetFrame(const RenderTexture& target);
    /// With several samples a pixel: makes the texture out of them.
    static void Resolve(const RenderTexture& target);
    static void CopyToWindow(const RenderTexture& source);

    /// The pixels that were never brought there, out of the texture; none when they were.
    static Pixels TakeNew(const Texture& texture);
    /// What it shows from now on. Without pixels it shows nothing, and takes no room.
    static void Renew(const Texture& texture, Pixels pixels);

    /// The mean of four pixels each; any thread.
    static Pixels Halve(const Pixels& whole);

    static void Forget(unsigned texture); ///< any thread
    static void FreeForgotten();

    /// What the graphics card holds of pictures, the largest first. Targets of cameras are not counted.
    struct Held {
        std::string name;
        std::size_t bytes = 0;
    };
    static std::vector<Held> List();

private:
    static void Fill(const Texture& texture);
    static void FillChanged(const Texture& texture);
    static void Create(const RenderTexture& target);
};

} // namespace Quillmont::Platform

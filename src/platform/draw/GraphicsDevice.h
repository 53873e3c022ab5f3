#pragma once
#include "platform/draw/Material.h"
#include "platform/draw/Mesh.h"
#include "platform/draw/RenderTexture.h"
#include <optional>

namespace Quillmont::Platform {

/// One channel of a texture as large as the target, in which the shape of a picture mask was drawn.
struct MaskChannel {
    const RenderTexture* texture = nullptr;
    int channel = 0;
    bool operator==(const MaskChannel&) const = default;
};

/// Everything that neighbouring triangles must share to be one draw call.
struct DrawState {
    const Texture* texture = nullptr;
    const MaterialValues* values = nullptr;    ///< of the material; null when it has none
    const MaterialValues* overrides = nullptr; ///< of one renderer
    int shader = 0;
    bool isReduced = false; ///< shows the texture much smaller than it is
    bool isOpaque = false;  ///< hides all below: nothing to blend
    MaskChannel mask;
    /// Draws opacity into this channel instead of colours; `isHole` takes it away.
    int shapeChannel = -1;
    bool isHole = false;
    bool operator==(const DrawState&) const = default;
};

/// The graphics card: the one place that speaks to it. Without a running device everything but drawing works, so that
/// scenes run without a display.
class GraphicsDevice {
public:
    /// With an OpenGL ES 3 context current on this thread, which stays the only one of the process. Offscreen, the
    /// screen is a texture of its own and follows Screen::Size.
    static void Start(bool offscreen);
    static bool IsRunning();
    static bool IsSoftware(); ///< draws without a graphics card
    /// What the driver tells about itself; empty while the device does not run.
    struct Card {
        std::string name, api;
        int maxTextureSize = 0;
        int shaderLevel = 0;                     ///< "3.20" is 320
        std::vector<std::string> textureFormats = {}; ///< packed ones that it can read
    };
    static Card GetCard();
    /// What was drawn last.
    static Pixels ReadScreen();

    struct Figures {
        int drawCalls = 0, triangles = 0, passes = 0;
    };
    /// Of the frame that was drawn last.
    static const Figures& LastFrame();
    static void BeginFrame(int samples); ///< a pixel of the screen
    static void EndFrame();

    /// Draws into `target` (null is the screen), into `area` of it in pixels.
    static void BeginPass(const RenderTexture* target, Rect area, std::optional<Color> clear);
    static void EndPass();
    /// For the draw calls that follow; positions are (x, y, w) of clip space.
    static void SetTriangles(std::span<const Vertex> vertices, std::span<const std::uint32_t> indices);
    static void Draw(const DrawState& state, std::size_t firstIndex, std::size_t count);
};

} // namespace Quillmont::Platform

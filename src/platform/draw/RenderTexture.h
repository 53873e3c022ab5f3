#pragma once
#include "base/Json.h"
#include "platform/draw/Texture.h"

namespace Quillmont::Platform {

/// A picture that cameras draw into. Everything that shows a texture can show it.
class RenderTexture final : public Texture {
public:
    static constexpr EAssetKind KIND = EAssetKind::RenderTexture;

    struct Buffers; ///< of the graphics card

    /// Sizes are cut to whole pixels, at least one; `samples` above 1 smooths edges.
    RenderTexture(std::string name, float width, float height, int samples = 1);
    ~RenderTexture() override;
    /// {"size": [1080, 1920], "samples": 2}
    static std::shared_ptr<RenderTexture> Parse(const std::string& name, const Base::Json& text, IAssetSource& assets);

    void Resize(float width, float height);
    int Samples() const { return _samples; }

    /// Frees the memory; cameras that draw into it draw nothing until `Resize`.
    void Release();
    bool IsReleased() const { return _released; }

    /// What was drawn last; slow, for tests and tools.
    Pixels Read() const;

private:
    friend class TextureStore;
    void Free() const;

    int _samples = 1;
    bool _released = false;
    mutable std::unique_ptr<Buffers> _buffers;
};

/// A whole texture in a rectangle; a negative width or height mirrors it.
struct PlacedTexture {
    std::shared_ptr<const Texture> texture;
    Rect place;
    /// Takes away what was drawn there instead of covering it.
    bool cuts = false;
};

/// Draws pictures into a texture without a camera, in a space that goes from (0, 0) to `space`.
void DrawInto(const RenderTexture& target, Vec2 space, Color background, std::span<const PlacedTexture> pictures);

} // namespace Quillmont::Platform

#pragma once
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

} // namespace Quillmont::Platform

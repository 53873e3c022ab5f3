#pragma once
#include "platform/draw/Texture.h"
#include "platform/ui/Graphic.h"

namespace Quillmont::Platform {

/// Fills its rectangle with a texture or a part of one, such as what a camera has drawn.
class RawImage final : public Graphic {
    COMPONENT(RawImage)
public:
    RawImage() : Graphic(true) {}

    const std::shared_ptr<const Texture>& GetTexture() const { return _texture; }
    void SetTexture(std::shared_ptr<const Texture> texture) { _texture = std::move(texture); } ///< none draws nothing
    /// The part that is shown, from 0 to 1; beyond that the texture repeats or its edge goes on.
    Rect UvRect() const { return _uvRect; }
    void SetUvRect(Rect part) { _uvRect = part; }

protected:
    void Draw(Painter& painter) override;

private:
    std::shared_ptr<const Texture> _texture;
    Rect _uvRect{0, 0, 1, 1};
    Mesh _mesh;
};

} // namespace Quillmont::Platform

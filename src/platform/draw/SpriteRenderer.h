#pragma once
#include "platform/draw/Renderer.h"
#include "platform/draw/Sprite.h"
#include <optional>

namespace Quillmont::Platform {

enum class ESpriteMode { Simple, Sliced, Tiled };

/// Shows a sprite in the world; without one it draws nothing.
class SpriteRenderer final : public Renderer, public ISpriteHolder {
    COMPONENT(SpriteRenderer)
public:
    const std::shared_ptr<const Sprite>& GetSprite() const override { return _sprite; }
    void SetSprite(std::shared_ptr<const Sprite> sprite) override;
    bool FlipX() const { return _flipX; }
    bool FlipY() const { return _flipY; }
    void SetFlip(bool x, bool y);

    ESpriteMode Mode() const { return _mode; }
    void SetMode(ESpriteMode mode);
    /// In world units; of a simple one always that of its sprite. 0 is legal and draws nothing.
    Vec2 Size() const;
    void SetSize(Vec2 size);

private:
    void Draw(Painter& painter) override;

    std::shared_ptr<const Sprite> _sprite;
    std::optional<Vec2> _size; ///< once it was set
    ESpriteMode _mode = ESpriteMode::Simple;
    bool _flipX = false, _flipY = false, _changed = true;
    bool _adds = false; ///< adds its light to what lies below
    Mesh _mesh;
};

/// The triangles of a sprite that fills `place`: whole, with borders that keep their size, or repeated. One picture
/// pixel is `scale` local units. Renderers in the world and images in canvases share it.
void AddSprite(Mesh& mesh, const Sprite& sprite, Rect place, ESpriteMode mode, float scale, PackedColor color);

} // namespace Quillmont::Platform

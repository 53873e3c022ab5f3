#include "platform/draw/SpriteRenderer.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Transform.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(SpriteRenderer, Renderer) {
    type.Field("sprite", &SpriteRenderer::_sprite)
        .Field("mode", &SpriteRenderer::_mode)
        .Field("size", &SpriteRenderer::_size)
        .Field("flipX", &SpriteRenderer::_flipX)
        .Field("flipY", &SpriteRenderer::_flipY)
        .Field("adds", &SpriteRenderer::_adds);
}

void SpriteRenderer::SetSprite(std::shared_ptr<const Sprite> sprite) {
    if (sprite == _sprite) return;
    _sprite = std::move(sprite);
    _changed = true;
}

void SpriteRenderer::SetFlip(bool x, bool y) {
    _flipX = x;
    _flipY = y;
}

void SpriteRenderer::SetMode(ESpriteMode mode) {
    if (mode == _mode) return;
    if (_mode == ESpriteMode::Simple && !_size) _size = Size();
    _mode = mode;
    _changed = true;
}

Vec2 SpriteRenderer::Size() const {
    if (_mode != ESpriteMode::Simple && _size) return *_size;
    return _sprite ? _sprite->Size() / Sprite::PIXELS_PER_UNIT : Vec2();
}

void SpriteRenderer::SetSize(Vec2 size) {
    if (_size == size) return;
    _size = size;
    _changed = true;
}

void SpriteRenderer::Draw(Painter& painter) {
    if (!_sprite || _sprite->IsUnloaded()) return;
    if (std::exchange(_changed, false)) {
        const Vec2 size = Size(), pivot = _sprite->Pivot();
        _mesh.Clear();
        AddSprite(_mesh, *_sprite, {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}, _mode,
                  1 / Sprite::PIXELS_PER_UNIT, _adds ? PackedColor::Adding({}) : PackedColor());
    }
    Matrix place = GetTransform().ToWorld();
    if (_flipX) place.x = -place.x;
    if (_flipY) place.y = -place.y;
    painter.Draw(_mesh, place, _sprite->GetTexture().get());
}

} // namespace Quillmont::Platform

/*
 * Draws a sprite or a plain rectangle from a mesh that is kept between draws. Setters that alter
 * the look set `_changed`, and `Draw` calls `Build` again only for that or for a new rectangle.
 * With a fill below 1 the whole picture is made first and then cut.
 */
#include "platform/ui/Image.h"
#include "platform/scene/FieldCodecs.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

// The smaller ratio wins, so neither side sticks out: a 50 by 50 shape in 200 by 100 is scaled by
// 2 and centred.
Rect Fit(Rect place, Vec2 shape) {
    if (shape.x <= 0 || shape.y <= 0) return place;
    const Vec2 size = shape * std::min(place.width / shape.x, place.height / shape.y);
    const Vec2 corner = place.Center() - size / 2;
    return {corner.x, corner.y, size.x, size.y};
}

} // namespace

DECLARE_COMPONENT(Image, Graphic) {
    type.Field("sprite", &Image::_sprite)
        .Field("mode", &Image::_mode)
        .Field("fill", &Image::_fill)
        .Field("fillWay", &Image::_fillWay)
        .Field("keepsShape", &Image::_keepsShape);
    type.Operation("SetNativeSize", &Image::SetNativeSize);
}

void Image::SetSprite(std::shared_ptr<const Sprite> sprite) {
    if (sprite == _sprite) return;
    _sprite = std::move(sprite);
    _changed = true;
    Layouts::Mark(Owner());
}

void Image::SetMode(ESpriteMode mode) {
    _mode = mode;
    _changed = true;
}

void Image::SetKeepsShape(bool keeps) {
    _keepsShape = keeps;
    _changed = true;
}

void Image::SetFill(float part) {
    part = std::clamp(part, 0.f, 1.f);
    if (part == _fill) return;
    _fill = part;
    _changed = true;
}

void Image::SetFillWay(EFill way) {
    _fillWay = way;
    _changed = true;
}

void Image::SetNativeSize() {
    if (_sprite) Owner().GetRect().SetSize(_sprite->Size());
}

/// One that stretches needs no more than its borders.
LayoutWish Image::Wish(EAxis axis) const {
    if (!_sprite) return {};
    const Borders& border = _sprite->Border();
    const Vec2 borders{border.left + border.right, border.bottom + border.top};
    return {0, LengthOf(_mode == ESpriteMode::Simple ? _sprite->Size() : borders, axis), -1};
}

void Image::Build(Rect place) {
    static Mesh whole;
    Mesh& mesh = _fill < 1 ? whole : _mesh;
    _mesh.Clear();
    mesh.Clear();
    if (!_sprite) {
        mesh.AddQuad(place, {0, 0, 1, 1}, {});
    } else {
        // `place` itself is replaced, so that the fill below is measured against the fitted
        // picture and not the whole rectangle.
        if (_keepsShape) place = Fit(place, _sprite->Size());
        AddSprite(mesh, *_sprite, place, _mode, 1, {});
    }
    if (_fill < 1) AddFilled(_mesh, whole, place, _fillWay, _fill);
}

void Image::Draw(Painter& painter) {
    // Returns before `_changed` is cleared, so a change made meanwhile still gets its mesh later.
    if (_sprite && _sprite->IsUnloaded()) return;
    const Rect place = LocalRect();
    // `exchange` stands first so that the flag is cleared even when the rectangle has changed too.
    if (std::exchange(_changed, false) || place != _drawnRect) {
        _drawnRect = place;
        Build(place);
    }
    painter.Draw(_mesh, GetTransform().ToWorld(), _sprite ? _sprite->GetTexture().get() : nullptr);
}

} // namespace Quillmont::Platform

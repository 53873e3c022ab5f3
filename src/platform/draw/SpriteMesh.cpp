/*
 * Lays a sprite into a rectangle as quads: one for the simple mode, otherwise a grid. Each axis is
 * cut by itself into strips that pair a stretch of the rectangle with a stretch of the texture,
 * and each row is then crossed with each column.
 */
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Platform {
namespace {

/// A piece of the picture along one axis and where it goes.
struct Strip {
    float from, to, uvFrom, uvTo;
};

class Strips {
public:
    const Strip* begin() const { return _strips.data(); }
    const Strip* end() const { return _strips.data() + _count; }
    void Add(float from, float to, float uvFrom, float uvTo) {
        // Strips without length are dropped, so a missing border adds no quads.
        if (to > from && _count < _strips.size()) _strips[_count++] = {from, to, uvFrom, uvTo};
    }

private:
    // Room for 128 tiles and a border at both ends.
    std::array<Strip, 130> _strips;
    std::size_t _count = 0;
};

constexpr float MOST_TILES = 128;

/// `pixels` long with borders `low` and `high`, drawn `length` long at `scale` units a pixel.
Strips Cut(ESpriteMode mode, float start, float length, float pixels, float low, float high, float scale, float uv,
           float uvLength) {
    Strips strips;
    const float end = start + length;
    // Too small for both borders: they shrink together.
    const float borders = (low + high) * scale;
    // Two borders of 20 on a length of 30 are scaled by 0.75 to 15 each, which leaves no middle.
    // Their part of the texture stays whole.
    const float fit = borders > length ? length / borders : 1;
    const float from = start + low * scale * fit, to = end - high * scale * fit;
    const float uvFrom = uv + low / pixels * uvLength, uvTo = uv + uvLength - high / pixels * uvLength;
    strips.Add(start, from, uv, uvFrom);
    const float tile = (pixels - low - high) * scale;
    // Beyond the limit, or when the borders leave no pixels for a tile, the middle is stretched
    // instead.
    if (mode == ESpriteMode::Tiled && tile > 0 && (to - from) / tile < MOST_TILES) {
        for (int i = 0; from + static_cast<float>(i) * tile < to; ++i) {
            const float at = from + static_cast<float>(i) * tile;
            // The last tile is cut, not squeezed: a middle of 250 with tiles of 100 ends in half a
            // tile that shows half of the texture's middle.
            const float part = std::min(1.f, (to - at) / tile);
            strips.Add(at, at + part * tile, uvFrom, uvFrom + part * (uvTo - uvFrom));
        }
    } else {
        strips.Add(from, to, uvFrom, uvTo);
    }
    strips.Add(to, end, uvTo, uv + uvLength);
    return strips;
}

} // namespace

// `scale` is the length of one pixel in the units of `place`. It sizes borders and tiles only; the
// simple mode ignores it.
void AddSprite(Mesh& mesh, const Sprite& sprite, Rect place, ESpriteMode mode, float scale, PackedColor color) {
    const Rect& uv = sprite.Uv();
    if (mode == ESpriteMode::Simple) {
        if (place.width > 0 && place.height > 0) mesh.AddQuad(place, uv, color);
        return;
    }
    const Borders& border = sprite.Border();
    const Vec2 pixels = sprite.Size();
    const Strips rows = Cut(mode, place.y, place.height, pixels.y, border.bottom, border.top, scale, uv.y, uv.height);
    const Strips columns = Cut(mode, place.x, place.width, pixels.x, border.left, border.right, scale, uv.x, uv.width);
    for (const Strip& row : rows)
        for (const Strip& column : columns)
            mesh.AddQuad({column.from, row.from, column.to - column.from, row.to - row.from},
                         {column.uvFrom, row.uvFrom, column.uvTo - column.uvFrom, row.uvTo - row.uvFrom}, color);
}

} // namespace Quillmont::Platform

#pragma once
#include "base/Json.h"
#include "platform/draw/Texture.h"
#include <functional>
#include <map>

namespace Quillmont::Platform {

/// Widths in pixels that keep their size when a picture is sliced.
struct Borders {
    float left = 0, bottom = 0, right = 0, top = 0;

    bool IsEmpty() const { return left == 0 && bottom == 0 && right == 0 && top == 0; }
    bool operator==(const Borders&) const = default;
};

/// A part of a texture with a pivot. 100 pixels are 1 world unit, and 1 pixel is 1 canvas unit.
class Sprite final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Sprite;
    static constexpr float PIXELS_PER_UNIT = 100;

    /// `area` in pixels of the texture, the pivot as a part of the size; both from the lower left.
    Sprite(std::string name, std::shared_ptr<const Texture> texture, Rect area, Vec2 pivot = {0.5f, 0.5f},
           Borders border = {});
    /// The whole texture.
    explicit Sprite(std::shared_ptr<const Texture> texture);

    const std::shared_ptr<const Texture>& GetTexture() const { return _texture; }
    const Rect& Area() const { return _area; }
    Vec2 Size() const { return _area.Size(); } ///< in pixels
    Vec2 Pivot() const { return _pivot; }
    const Borders& Border() const { return _border; }
    /// Parts of the texture; y grows upwards, so that the lower left of the picture is (x, y).
    const Rect& Uv() const { return _uv; }

private:
    std::shared_ptr<const Texture> _texture;
    Rect _area, _uv;
    Vec2 _pivot;
    Borders _border;
};

/// Sprites that share a few textures, as the baker packs them: a `.atlas.json` index beside its pages.
class Atlas final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Atlas;

    /// `loadPage` hands out the texture of a page by its file name. Throws when the index is broken.
    static std::shared_ptr<Atlas>
    Parse(const std::string& name, const Base::Json& index,
          const std::function<std::shared_ptr<const Texture>(const std::string&)>& loadPage);

    explicit Atlas(std::string name) : Asset(std::move(name)) {}

    void Add(std::shared_ptr<Sprite> sprite);
    /// Null when there is none.
    std::shared_ptr<Sprite> Find(std::string_view name) const;
    const std::vector<std::shared_ptr<Sprite>>& Sprites() const { return _sprites; }

private:
    std::vector<std::shared_ptr<Sprite>> _sprites;
    std::map<std::string, std::size_t, std::less<>> _places;
};

} // namespace Quillmont::Platform
